/*
 * Brings the bar, its label, the rate of return and the chest's button up to date whenever
 * update() runs.
 */
#include "battle/StaminaUI.h"

#include "core/Chest.h"
#include "core/Goods.h"
#include "storage/Database.h"
#include "ui/Usable.h"

StaminaUI::StaminaUI(Parent parent, Place place) : Piece(parent, place) {
  reward_.picture = chest::stamina.picture;
}

void StaminaUI::update() {
  Value held = i.goods.held(good::stamina), most = i.goods.getStaminaMax();
  left_.set(held, most);
  left_.label.set(std::to_string(held) + " / " + std::to_string(most));
  Value minutes = i.d.db["gameSettings"]["pvpControl"]["staminaRecMin"].GetNumber();
  returns_.set("+1 / " + std::to_string(minutes) + text("Min"));
  // The same test drives the shaking, so the chest shakes only while it can be claimed.
  setUsable(reward_, readyPvPReward(i) > 0, "NotDoneYet");
}
