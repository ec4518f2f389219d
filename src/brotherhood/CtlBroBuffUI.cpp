/*
 * Lists the brotherhood's buffs and lets each row raise its own. A row keeps just the buff's index
 * and builds a BroBuff from it at each update(), so level, price and lock follow the current data.
 */
#include "brotherhood/CtlBroBuffUI.h"

#include "ui/Usable.h"

void CtlBroBuffItem::bind(const BroBuff& buff) {
  index_ = buff.index;
  name_.set(Words::key("BroBuff" + index_ + "Name"));
  desc_.set(Words::key("BroBuff" + index_ + "Desc"));
  update();
}

void CtlBroBuffItem::update() {
  BroBuff buff(i, index_);
  boost_.set(getSignedPercentText(buff.percent(), i.lng));
  level_.set(buff.level(), buff.maxLevel());
  level_.label.set("Lv. " + std::to_string(buff.level()) + "/Lv. " + std::to_string(buff.maxLevel()));
  bool isMax = buff.isMaxLevel();
  max_.show(isMax);
  price_.show(!isMax);
  // A locked buff below its highest level still shows its price, but no button.
  upgrade_.show(!isMax && buff.isUnlocked());
  price_.set(buff.cost());
  // A missing right is told before missing goods: the price is checked only if whyNot() has no
  // objection.
  Refusal why = i.brotherhood.whyNot(bro::upgradeBuff);
  setUsable(upgrade_, why ? why : i.goods.lacking(buff.cost()));
  lock_.show(!buff.isUnlocked());
  if (!buff.isUnlocked()) lock_.says(text("BroBuffUnlockHint", buff.ministryLevel()));
}

CtlBroBuffUI::CtlBroBuffUI(UIEngine& engine) : MemberPanel(engine, "BtnBroBuff"_t) {
  buffs_.keepsPlace = true;
  buffs_.whenEmpty.set("NoBro"_t);
  i.brotherhood.changed.connect([this] { fill(); });
}

void CtlBroBuffUI::fill() {
  buffs_.fill(i.brotherhood.buffs(), [](CtlBroBuffItem& row, const BroBuff& buff) { row.bind(buff); });
}
