#include "battle/CtlExpeditionUI.h"

#include "battle/CtlExpeditionTrainUI.h"
#include "core/Goods.h"
#include "storage/Database.h"
#include "ui/Format.h"
#include "ui/Usable.h"

// --- Units

ArmyRow::ArmyRow(Parent parent, Place place, int columns) : Piece(parent, place), columns_(columns) {
  for (IconAmount*& type : types_) type = &make<IconAmount>();
}

void ArmyRow::set(FieldView units, FieldView own) {
  const int rows = static_cast<int>(kUnitTypes.size()) / columns_;
  int n = 0;
  for (std::string_view type : kUnitTypes) {
    const Unit* unit = findUnit(type, units[type]["unitPhase"].GetNumber());
    IconAmount& shown = *types_[type];
    shown.show(unit);
    if (!unit) continue;
    shown.icon.set(unit->name);
    shown.set(own[type]["own"].GetNumber());
    shown.place(Place::inside().row(n / columns_, rows, 2).column(n % columns_, columns_, 4));
    ++n;
  }
}

// --- An opponent

CtlExpeditionEnemyUI::CtlExpeditionEnemyUI(Parent parent) : Piece(parent, {0, 0, size.w, size.h}) {
  chest_.picture = "TreasureChest";
  chest_.face = colours::clear;
  resurrect_.picture = "iconGem";
}

void CtlExpeditionEnemyUI::set(size_t number, FieldView opponent) {
  number_ = number;
  player_.set(PlayerLine::read(opponent["playerInfo"]));
  units_.set(opponent["units"], opponent["units"]);
}

void CtlExpeditionEnemyUI::update() {
  const Expedition& expedition = i.battle.expedition;
  const Expedition::Fought* battle = expedition.fought(number_);
  const bool isOn = battle && i.d.serverTime < battle->until, isLost = expedition.isLost(number_);
  const bool isWon = battle && !isOn && !isLost;
  battling_.show(isOn);
  if (isOn) battling_.set(Expedition::battleTime - (battle->until - i.d.serverTime), Expedition::battleTime);
  stars_.show(isWon);
  if (isWon) stars_.set(battle->stars, 3);
  chest_.show(isWon);
  setUsable(chest_, expedition.hasChest(number_));
  lost_.show(isLost);
  resurrect_.show(isLost);
  if (!isLost) return;
  const Value price = i.gemUsage.price("expeditionResurrect");
  resurrect_.setCaption(price == Cost::unknown ? "?" : getNumberText(price));
  setUsable(resurrect_, i.goods.lacking({{good::gem, price}}));
}

void CtlExpeditionEnemyUI::draw(Canvas& canvas) {
  canvas.box({0, 0, size.w, size.h}, i.battle.expedition.fought(number_) ? look::chosen : look::row,
             look::round);
}

// --- The panel

CtlExpeditionUI::CtlExpeditionUI(UIEngine& engine) : Panel(engine, "Expedition"_t) {
  enemies_.whenEmpty.set("matchNotFound"_t);
}

void CtlExpeditionUI::onShown() {
  i.battle.expedition.prepare();
  size_t number = 0;
  enemies_.fill(i.battle.expedition.opponents(),
                [&](CtlExpeditionEnemyUI& enemy, FieldView opponent) { enemy.set(number++, opponent); });
}

void CtlExpeditionUI::update() {
  const Expedition& expedition = i.battle.expedition;
  const bool isPreparing = expedition.status() == Expedition::preparing;
  left_.set(i.d.db["units"], expedition.army());
  train_.show(isPreparing);
  attack_.show(isPreparing);
  setUsable(attack_, expedition.whyNotStart());
}

void CtlExpeditionUI::train() { u.openOver<CtlExpeditionTrainUI>(); }

void CtlExpeditionUI::attack() {
  if (Refusal why = i.battle.expedition.startBattle()) u.toast(why.text(i.lng), "red");
}

bool CtlExpeditionUI::onBack() {
  if (i.battle.expedition.status() == Expedition::preparing) return false;
  if (!std::exchange(isAsking_, true)) start(quit());
  return true;
}

Routine CtlExpeditionUI::quit() {
  bool sure = co_await u.confirm(text("QuitExpeditionHint"));
  isAsking_ = false;
  if (!sure) co_return;
  i.battle.expedition.confirmQuit();
  u.unsetPopupUI();
}
