/*
 * Draws one opponent of the expedition and switches the controls below him by the state of his
 * battle: not yet fought, under way, won or lost. set has to come first. It stores number_, with
 * which update, draw and showArmy then ask the expedition.
 */
#include "battle/CtlExpeditionEnemyUI.h"

#include "battle/CtlExpeditionArmyUI.h"
#include "core/Chest.h"
#include "core/Format.h"
#include "core/Goods.h"
#include "storage/Database.h"
#include "ui/UIEngine.h"
#include "ui/Usable.h"

CtlExpeditionEnemyUI::CtlExpeditionEnemyUI(Parent parent) : Piece(parent, {0, 0, size.w, size.h}) {
  chest_.picture = chest::expedition.picture;
  chest_.face = colours::clear;
  resurrect_.picture = "iconGem";
}

void CtlExpeditionEnemyUI::set(size_t number, FieldView opponent) {
  number_ = number;
  player_.set(PlayerLine::read(opponent["playerInfo"]));
  units_.set(opponent["units"]);
}

void CtlExpeditionEnemyUI::update() {
  const Expedition& expedition = i.battle.expedition;
  const Expedition::Fought* battle = expedition.fought(number_);
  const bool isOn = battle && i.d.serverTime < battle->until, isLost = expedition.isLost(number_);
  // Neither under way nor lost means won: once serverTime reaches until, isLost decides.
  const bool isWon = battle && !isOn && !isLost;
  army_.show(!battle);
  battling_.show(isOn);
  if (isOn) {
    const Value left = battle->until - i.d.serverTime;
    // The bar grows with the time gone: with a quarter left it is three quarters full.
    battling_.set(Expedition::battleTime - left, Expedition::battleTime);
    battling_.label.set(getCountdownText(left));
  }
  stars_.show(isWon);
  if (isWon) stars_.set(battle->stars, 3);
  chest_.show(isWon);
  setUsable(chest_, expedition.hasChest(number_), "ChestIsEmpty");
  lost_.show(isLost);
  resurrect_.show(isLost);
  // What follows prices the resurrection, whose button is hidden unless the battle is lost.
  if (!isLost) return;
  const Value price = i.gemUsage.price("expeditionResurrect");
  resurrect_.setCaption(text("BtnResurrect") + ' ' + getPriceText(price, i.lng));
  setUsable(resurrect_, i.goods.lacking({{good::gem, price}}));
}

void CtlExpeditionEnemyUI::showArmy() {
  u.openOver<CtlExpeditionArmyUI>(i.battle.expedition.opponents()[static_cast<Value>(number_)].key());
}

void CtlExpeditionEnemyUI::draw(Canvas& canvas) {
  canvas.box({0, 0, box().w, box().h}, i.battle.expedition.fought(number_) ? look::chosen : look::row,
             look::round);
}
