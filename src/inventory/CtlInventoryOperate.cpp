/*
 * Fills the tabs with which the chosen scroll or item of a stock is activated, upgraded, crafted
 * or sold. The pages work on the id that choose() sets, and their updates do nothing while it is
 * empty. Each update asks the stock or the rules anew what is possible and sets texts and buttons
 * by the answer; a press hands the order on to them. Upgrading and crafting have pages only in the
 * player's own stock.
 */
#include "inventory/CtlInventoryOperate.h"

#include "core/ArmyBuffs.h"
#include "core/Format.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "core/ScrollKind.h"
#include "core/ScrollPower.h"
#include "inventory/Activation.h"
#include "inventory/InventoryRules.h"
#include "storage/Database.h"
#include "ui/Usable.h"

// --- Activation

void CtlInventoryActivate::update() {
  if (id.empty()) return;
  FieldView scroll = stock.records()[scrollKindOf(id).section][id];
  // One refusal steers the page: lastLevel swaps the facts for the note that it is maxed, missing
  // offers to buy, and what it lacks is checked against the room in the store.
  Refusal why = stock.whyNotActivate(id);
  bool isRunning = kActivation.isRunning(scroll), isMaxed = why.reason == Refusal::lastLevel;
  cost_.set(stock.activationCost(id));
  facts_.show(!isMaxed);
  gain_.bonus.set(bonus());
  gain_.time.show(stock.isOwn() && !isRunning);
  gain_.time.set(getDurationText(activationTime(i, id) / kSecond, i.lng));
  const std::string desc = id + "Desc";
  desc_.show(i.lng.hasText(desc));
  if (desc_.on()) desc_.set(Words::key(desc));
  cost_.show(!isRunning);
  maxed_.show(isMaxed);
  left_.show(isRunning);
  left_.until(scroll[kActivation.until].GetNumber());
  activate_.show(!isRunning && !isMaxed);
  setUsable(activate_, why);
  buy_.show(!isRunning && stock.isOwn() && why.reason == Refusal::missing);
  setUsable(buy_, i.goods.hasRoomFor(why.lacks), "StoreTooSmall");
  // Comes after buy_ is settled: with it the two share the row, alone the button takes all of it.
  activate_.place(buy_.on() ? act.column(0, 2) : act);
}

std::string CtlInventoryActivate::bonus() const {
  const ScrollKind& kind = scrollKindOf(id);
  FieldView row = i.d.db[kind.table][id];
  int quality = scrollPowerToQuality(stock.records()[kind.section][id]["power"].GetNumber());
  std::string all;
  for (const UnitAttribute& attribute : kUnitAttributes) {
    // A row that gives 3 to an attribute tells 6 at quality 2. The gain at the end uses the same
    // quality, as the power doesn't rise before.
    Value amount = safeMultiply(row[attribute.name].GetNumber(), quality);
    if (amount == 0 || !i.lng.hasText(attribute.title())) continue;  // what has no name isn't told
    if (!all.empty()) all += '\n';
    all += text(attribute.title()) + ' ' + getSignedNumberText(amount, i.lng);
  }
  return all;
}

void CtlInventoryActivate::activate() {
  // Another owner tells by himself when it is done.
  if (!u.refused(stock.activate(id)) && stock.isOwn()) u.toast(text("ScrollActivating"), "green");
}

void CtlInventoryActivate::buy() {
  // What is missing is worked out at the press, so the request fits the goods held now and not
  // those of the last update.
  i.gemUsage.gemRequest("buyScrollMaterial", "GemRequestBuyItem",
                        {{"lots", written(i.goods.missing(stock.activationCost(id)))}});
}

void CtlInventoryActivate::finish() {
  i.gemUsage.gemRequest("finishScrollActivate", "GemRequestUpgrade", {{"scrollIndex", id}});
}

// --- Upgrade

void CtlInventoryUpgrade::update() {
  if (id.empty()) return;
  const ScrollUpgrade& rules = i.inventory.upgrade;
  level_.set(id);
  // Read after set, since the level belongs to the scroll just given.
  int level = level_.level();
  auto running = rules.running();
  bool isThis = running && running->scroll == id && running->level == level;
  // A chance of 0 marks the last level. One upgrade runs at a time, so the page shows the
  // countdown if it is this one, a way to it if it is another, and otherwise the start with its
  // cost and time.
  bool isLast = rules.chance(level) == 0, isOpen = !isLast && (!running || isThis);
  left_.show(isThis);
  left_.until(i.d.db["scrolls"][kScrollUpgrade.until].GetNumber());
  upgrade_.show(isOpen && !isThis);
  check_.show(running && !isThis);
  setUsable(upgrade_, rules.whyNotStart(id, level));
  chance_.show(isOpen);
  for (Node* fact : std::initializer_list<Node*>{&cost_, &time_}) fact->show(isOpen && !isThis);
  cost_.set(rules.cost(id, level));
  time_.set(getDurationText(rules.seconds(id, level), i.lng));
  // The chance is a fraction: 0.35 is shown as 35 percent.
  chance_.set(text("SuccessRate") + ' ' + getPercentText(roundEven(rules.chance(level) * 100), i.lng));
}

std::string CtlInventoryUpgrade::notice() const {
  auto running = i.inventory.upgrade.running();
  // The same scroll at another level counts as occupied too, just as in update.
  if (running && (running->scroll != id || running->level != level_.level())) {
    std::string name = getGreenText(i.goods.getShowName(stock.held(running->scroll, running->level)));
    return text("UpgradeOccupiedHint", name, running->level);
  }
  return text(ScrollUpgrade::chance(level_.level()) == 0 ? "UpgradeMaxHint" : "ScrollUpgradeHint");
}

void CtlInventoryUpgrade::upgrade() { u.refused(i.inventory.upgrade.start(id, level_.level())); }

void CtlInventoryUpgrade::checkUpgrading() {
  auto running = i.inventory.upgrade.running();
  // It may have ended since the button was last shown.
  if (!running) return;
  // The order counts: first the running scroll is chosen, then the levels are set for it, and only
  // then can its level be picked.
  wanted(running->scroll);
  level_.set(id);
  level_.choose(running->level);
}

void CtlInventoryUpgrade::finish() { i.gemUsage.gemRequest("finishScrollUpgrading", "GemRequestUpgrade"); }

// --- Crafting

void CtlInventoryCraft::update() {
  if (id.empty()) return;
  const Cost cost = i.inventory.craftingCost(id);
  cost_.set(cost);
  setUsable(craft_, i.goods.lacking(cost));
}

void CtlInventoryCraft::craft() {
  // What comes back is a refusal, so an empty one means success. Its reason isn't told, only that
  // it failed.
  bool isDone = !i.inventory.craft(id);
  u.toast(text(isDone ? "ScrollCraftSuccess" : "ScrollCraftFailed"), isDone ? "green" : "red");
}

// --- Selling

void CtlInventorySell::update() {
  if (id.empty()) return;
  const bool isItem = stock.held(id).good == &good::item;
  hint_.show(isItem);
  level_.show(!isItem);
  level_.set(id);
  const Value most = stock.sellable(id, level()), price = stock.sellPrice(id, level());
  count_.setRoom(most);
  count_.setInteractable(most > 0);  // also for who may not sell: he sees what it would bring
  const Refusal why = stock.whyNotSell();
  price_.set(safeMultiply(count_.amount(), price));
  // A refusal by the stock goes first. An empty one stands if an amount is chosen and has a price,
  // which leaves the button usable; with 0 of either, a missing one is put in its place to block
  // it.
  setUsable(sell_, why || (count_.amount() > 0 && price > 0) ? why : Refusal{Refusal::missing});
}

void CtlInventorySell::sell() {
  u.refused(stock.sell(id, level(), count_.amount()));
  // Back to none after a refusal as well, so each sale needs a new choice.
  count_.setAmount(0);
}

// --- All of it

CtlInventoryOperate::CtlInventoryOperate(Parent parent, Stock& stock, Place place) : Piece(parent, place) {
  tabs_.page("BtnActivate"_t).make<CtlInventoryActivate>(stock, id_);
  if (stock.isOwn()) {
    tabs_.page("BtnUpgrade"_t).make<CtlInventoryUpgrade>(stock, id_).wanted =
        [this](const std::string& scroll) {
          // choose() brings the first tab forward for another scroll, so the upgrade tab is chosen
          // only after the scroll.
          wanted(scroll);
          tabs_.choose("BtnUpgrade");
        };
    tabs_.page("BtnCraft"_t).make<CtlInventoryCraft>(stock, id_);
  }
  tabs_.page("BtnSell"_t).make<CtlInventorySell>(stock, id_);
}

void CtlInventoryOperate::choose(const std::string& scroll) {
  // Choosing the same one again leaves the open page as it is.
  if (scroll != id_) tabs_.choose(size_t{0});
  id_ = scroll;
  // Another owner's stock has no crafting page, so its tab is asked for only where it exists.
  if (tabs_.has("BtnCraft")) tabs_.tab("BtnCraft").show(isCompound(scroll));
}
