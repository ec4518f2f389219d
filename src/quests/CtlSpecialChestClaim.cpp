/*
 * Runs the special chest through three phases: a countdown, the tapping and a pause before the
 * panel closes. onShown sets all three clocks, and onFrame runs down one at a time, so a phase
 * begins once the one before it is at zero. Each click in the second phase grants one reward.
 */
#include "quests/CtlSpecialChestClaim.h"

#include "core/Goods.h"
#include "king/KingRules.h"
#include "storage/Database.h"

namespace {

constexpr float kWait = 2.99f;  // before and after: 3, 2, 1

std::string whole(float seconds) { return std::to_string(static_cast<int>(std::ceil(seconds))); }

}  // namespace

CtlSpecialChestClaim::CtlSpecialChestClaim(UIEngine& engine) : Panel(engine, {}, {720, 460}) {
  spark_.pressed = [this] { click(); };
}

void CtlSpecialChestClaim::onShown() {
  FieldView settings = i.d.db["gameSettings"]["dailyChestControl"]["specialChest"];
  prepareCountdown_ = cdCountdown_ = kWait;
  // Just under the full number, so that rounding up shows it for about a second: 10 becomes 9.99
  // and reads "10".
  clickCountdown_ = static_cast<float>(settings["lastSeconds"].GetNumber()) - 0.01f;
  lastSeconds_ = whole(clickCountdown_);
  isOpen_ = false;
  rewards_ = {};
}

void CtlSpecialChestClaim::onFrame(float dt) {
  if (prepareCountdown_ > 0) {
    prepareCountdown_ -= dt;
    timeIndicator_.set(whole(std::max(0.f, prepareCountdown_)));
  } else if (clickCountdown_ > 0) {
    // The exchange lets beginTapping run once for each showing, on the first frame of the tapping.
    if (!std::exchange(isOpen_, true)) rewards_ = i.king.chests.beginTapping(chestID_);
    clickCountdown_ -= dt;
    std::string left = whole(std::max(0.f, clickCountdown_));
    // "GO !!!" replaces the first number: with 10 seconds it stands until 9 are left.
    timeIndicator_.set(left == lastSeconds_ ? "GO !!!" : left);
  } else {
    cdCountdown_ -= dt;
    if (cdCountdown_ < 0) u.unsetPopupUI();
  }
  chest_.set(isOpen_ ? "specialChestOpen" : "specialChest");
  spark_.allowClick = prepareCountdown_ <= 0 && clickCountdown_ > 0;
}

void CtlSpecialChestClaim::click() {
  if (rewards_.Count() == 0) return;
  i.goods.grant(rewards_[0], "specialChest", Goods::Telling::toasts);
  // Takes out what was just granted, so the next click gets the next reward.
  rewards_.RemoveAt(0);
}
