/*
 * Runs a page with a row of slots and, below it, the list of advantages that can fill them.
 * Pressing an open slot calls changeSlot, which remembers it in changing_; the next choice in the
 * list, or the button on an entry, goes to fillSlot and ends the waiting. While no slot waits, a
 * choice narrows the slot row and opens the upgrade pane instead. The entries ask the page for the
 * waiting slot and the rules whenever they update.
 */
#include "king/CtlKingAdvantageUI.h"

#include "core/GemUsage.h"
#include "king/AdvantageTexts.h"

// --- Slots

CtlKingSlotItem::CtlKingSlotItem(Parent parent, CtlKingAdvantageUI& page)
    : Button(parent, {}, {}, {0, 0, size.w, size.h}), page_(page) {
  label.setStyle(look::centred(look::in(look::ink, look::small)));
}

void CtlKingSlotItem::bind(Value slot) {
  slot_ = slot;
  action = [this, slot] { page_.changeSlot(slot); };
  lock_.open();
  update();
}

void CtlKingSlotItem::bindLocked(const SlotLevel& level) {
  // Without a slot number, update and drawOver treat the entry as not open.
  slot_ = {};
  lock_.opensAt(level);
  update();
}

void CtlKingSlotItem::bindForSale() {
  slot_ = {};
  KingSlots& slots = page_.rules();
  lock_.costs(slots.price(page_.kind), [this, &slots] { slots.gemRequestSlot(page_.kind); });
  update();
}

void CtlKingSlotItem::update() {
  const std::string id = slot_ ? page_.rules().at(page_.kind, *slot_) : "";
  const int quality = id.empty() ? 0 : page_.advantage(id).quality();
  face = look::quality[static_cast<size_t>(quality)];
  free_.name = slot_ && id.empty() ? "KingSlot" : "";
  // Two empty optionals are equal, so slot_ must be tested first. Otherwise locked slots would
  // count as waiting whenever no slot is being changed.
  const bool isWaiting = slot_ && page_.changingSlot() == slot_;  // another press ends that
  picture = isWaiting ? "" : id;
  setCaption(isWaiting ? "No"_t : slot_ && id.empty() ? "ClickChangeHint"_t : "");
}

void CtlKingSlotItem::drawOver(Canvas& canvas) {
  if (slot_ && page_.changingSlot() == slot_)
    canvas.frame({0, 0, box().w, box().h}, look::accent, 5, look::round);
}

// --- Advantages

CtlKingAdvantageItem::CtlKingAdvantageItem(Parent parent, CtlKingAdvantageUI& page)
    : Choice(parent, size), page_(page) {
  choose_.action = [this] { page_.fillSlot(id()); };
}

void CtlKingAdvantageItem::update() {
  if (id().empty()) return;
  const Advantage advantage = page_.advantage(id());
  const DataEngine& i = page_.engine();
  quality_ = advantage.quality();
  icon_.set(id());
  name_.set(Words::key(id() + "Name"));
  // Five stars make a round: level 5 shows five, level 6 starts again with one, and level 25 shows
  // five.
  stars_.set((advantage.level(attribute::main) - 1) % 5 + 1, 5);
  main_.set(getKingBuffText(i, advantage.buff(attribute::main)));
  attached_.set(getKingAttachedText(i, advantage));
  extra_.show(!advantage.buff(attribute::attached).name.empty());
  extra_.set(advantage.level(attribute::attached), attribute::attached.lastLevel);

  const std::optional<Value>& slot = page_.changingSlot();
  // An advantage that already stands in the waiting slot gets no button.
  const bool canChoose = slot && page_.rules().at(page_.kind, *slot) != id();
  const bool isRunning = !slot && advantage.running();
  choose_.show(canChoose);
  left_.show(isRunning);
  left_.until(advantage.until());
  main_.show(!isRunning);
  // The button takes the right part of the lower half, so the main text moves to the narrow place
  // beside it and the attached text gives way.
  main_.place(canChoose ? short_ : below_.row(0, 2, 2));
  attached_.show(!isRunning && !canChoose);
}

void CtlKingAdvantageItem::draw(Canvas& canvas) {
  Size all = box().size();
  canvas.box({0, 0, all.w, all.h}, chosen ? look::chosen : isDown() ? look::edge : look::row, look::round);
  canvas.box(icon_.box(), look::quality[static_cast<size_t>(quality_)], look::round);
  canvas.frame(icon_.box(), look::edge, 1, look::round);
}

void CtlKingAdvantageItem::finishNow() {
  const Advantage advantage = page_.advantage(id());
  // The upgrade is looked up at the press, so nothing is requested if it has ended since the last
  // update.
  if (const Attribute* running = advantage.running())
    page_.engine().gemUsage.gemRequest(
        "finishAdvantage", "GemRequestUpgrade",
        {{"type", page_.kind.name}, {"advantageID", id()}, {"attrType", running->name}});
}

// --- The page

CtlKingAdvantageUI::CtlKingAdvantageUI(Parent parent, const KingKind& itsKind)
    : Piece(parent, Place::inside()), kind(itsKind) {
  slots_.make = [this](Node& list) -> CtlKingSlotItem& { return list.makeHidden<CtlKingSlotItem>(*this); };
  slots_.keepsPlace = true;
  advantages_.make = [this](Node& list) -> CtlKingAdvantageItem& {
    return list.makeHidden<CtlKingAdvantageItem>(*this);
  };
  advantages_.chosen = [this](const std::string& id) {
    // An empty id only clears the choice. Without that test, going from one waiting slot straight
    // to another could put nothing into the first, as changeSlot clears the choice while changing_
    // is still set.
    if (changing_ && !id.empty()) return fillSlot(id);
    slots_.place(id.empty() ? slotsWide_ : slotsNarrow_);
    upgrade_.choose(id);
  };
  // The rows are created through make, so this comes after the callbacks are set.
  advantages_.set({kind.advantages.begin(), kind.advantages.end()});
}

void CtlKingAdvantageUI::onShown() {
  changing_ = {};
  advantages_.choose("");
}

void CtlKingAdvantageUI::update() {
  std::tuple now{rules().open(kind), rules().next(kind), rules().price(kind)};
  // The rows are filled anew only when the open slots, the locked ones or the price differ from
  // what is shown.
  if (slotsShown_ == now) return;
  slotsShown_ = now;
  const auto& [open, next, price] = slotsShown_;
  slots_.fill([&](auto& rows) {
    for (Value slot = 0; slot < open; ++slot) rows.add([slot](CtlKingSlotItem& row) { row.bind(slot); });
    rows.each(next, [](CtlKingSlotItem& row, const SlotLevel& level) { row.bindLocked(level); });
    if (price != Cost::unknown) rows.add([](CtlKingSlotItem& row) { row.bindForSale(); });
  });
}

void CtlKingAdvantageUI::changeSlot(Value slot) {
  // Read before changing_ is written below; an empty changing_ equals no slot, not even slot 0.
  const bool isOver = changing_ == slot;
  advantages_.choose("");
  changing_ = isOver ? std::nullopt : std::optional(slot);
}

void CtlKingAdvantageUI::fillSlot(const std::string& advantage) {
  // changing_ is emptied before the choice is cleared, so the page is out of its waiting state by
  // then. With no slot waiting, nothing is put anywhere.
  if (auto slot = std::exchange(changing_, {})) i.king.slots.put(kind, *slot, advantage);
  advantages_.choose("");
}
