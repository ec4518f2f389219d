/*
 * Shows the king's chests as a list of slots and turns a press on one into preparing it, opening
 * it, or asking to open it early for gems. The panel works out how many slots there are and binds
 * each to a position. A slot keeps only that position and reads the rest from KingChests whenever
 * it updates, so the rules stay there and nothing here needs saving.
 */
#include "king/CtlKingChestUI.h"

#include "city/Building.h"
#include "core/Format.h"
#include "core/GemPrices.h"
#include "storage/Database.h"
#include "ui/Usable.h"

CtlKingChestUI::CtlKingChestUI(UIEngine& engine) : Panel(engine, "KingChest"_t) {
  i.king.chests.opened.connect([this] {
    if (shown()) u.unsetPopupUI();
  });
}

void CtlKingChestUI::update() {
  // Looking at the panel counts as having seen the news, so both badges go out on each update.
  i.badges.newChestAdded = i.badges.isChestReadyToOpen = false;
  shop_.show(u.has(panelKey<CtlShopUI>()));
  const KingChests& chests = i.king.chests;
  Slots slots = chests.slots();
  // Chests can outnumber the open slots, so the larger number counts: 3 open, 4 chests and 2
  // levels to come make 6 slots.
  int count = std::max(toInt(slots.open), chests.list().Count()) + toInt(slots.next.size());
  if (slots_.count() != count) slots_.fill(count, [](CtlKingChestSlot& slot, int n) { slot.bind(n); });
}

// The chests come first, then free slots, and then those that are still closed.
void CtlKingChestSlot::update() {
  const KingChests& chests = i.king.chests;
  Slots slots = chests.slots();
  // With 2 chests and 4 open slots, index 1 has free -1 and is a chest, index 3 has free 1 and
  // closed -1 and is free, and index 5 has closed 1 and shows the second entry of next.
  const int count = chests.list().Count(), free = index_ - count,
            closed = index_ - std::max(toInt(slots.open), count);
  const bool isChest = free < 0;
  for (Node* part : std::initializer_list<Node*>{&act_, &chest_, &left_, &time_, &cover_})
    part->show(isChest);
  vip_.show(isChest && chests.list()[index_]["type"] == "vipChest");
  way_.show(!isChest && closed < 0);
  lock_.show(closed >= 0);
  if (isChest) return updateChest();
  if (closed < 0) {
    auto ways = chests.waysToMore();
    way_.set(text(free < toInt(ways.size()) ? ways[static_cast<size_t>(free)] : "ChestSlotFree"));
  } else if (closed < toInt(slots.next.size())) {
    lock_.opensAt(slots.next[static_cast<size_t>(closed)]);
  }
}

void CtlKingChestSlot::updateChest() {
  const KingChests& chests = i.king.chests;
  const Value until = chests.preparingUntil();
  const bool isReady = chests.isReady(index_), isPreparing = chests.isPreparing(index_);
  chest_.set(chests.list()[index_]["type"].str());
  act_.picture = isPreparing ? "iconGem" : "";
  if (isPreparing)
    act_.setCaption(text("Open") + ' ' + getNumberText(calcTimeToGem(i, until - i.d.serverTime), i.lng));
  else
    act_.setCaption(isReady ? "Open"_t : "Prepare"_t);
  // whyWait() refuses as long as any chest is being prepared, this one included, so the one in
  // preparation gets an empty refusal to keep its gem button usable.
  setUsable(act_, isPreparing ? Refusal() : chests.whyWait());
  // Chests that are ready are covered too, since open() also refuses while another is being
  // prepared.
  cover_.show(until > 0 && !isPreparing);
  wait_.until(until);
  chest_.grey = cover_.on();
  left_.show(isPreparing);
  left_.until(until);
  time_.show(!isPreparing && !isReady);
  time_.set(getDurationText(chests.list()[index_]["openTime"].GetNumber(), i.lng));
}

void CtlKingChestSlot::press() {
  KingChests& chests = i.king.chests;
  if (chests.isPreparing(index_))
    chests.gemRequestOpen(index_);
  else if (chests.isReady(index_))
    chests.open(index_);
  else
    chests.prepare(index_);
}

void CtlKingChestSlot::draw(Canvas& canvas) {
  Size all = box().size();
  const KingChests& chests = i.king.chests;
  const bool isChest = index_ < chests.list().Count();
  Colour ground = !isChest ? look::row : chests.isSpecial(index_) ? look::quality[5] : look::quality[4];
  canvas.box({0, 0, all.w, all.h}, ground, look::round);
  canvas.frame({0, 0, all.w, all.h}, ground.towards(look::ink, 0.2f), 2, look::round);
}
