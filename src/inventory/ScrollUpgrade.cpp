/*
 * Takes an upgrade from its price to its outcome. start() spends the copies and the money and
 * writes scroll, level and time into the one slot in the database. frame() watches that slot, and
 * once the time is up settle() frees it, draws and gives out the copies. The outcome then waits in
 * memory until it is saved, and a later frame() tells the player.
 */
#include "inventory/ScrollUpgrade.h"

#include "core/Analytics.h"
#include "core/Goods.h"
#include "core/ScrollKind.h"
#include "core/ScrollPrices.h"
#include "engine/Platform.h"
#include "storage/Database.h"

namespace {

constexpr int kCopies = 3;

struct Step {
  int factor;  // for the row's money and time
  float chance;
};
// The step for level 1 is the first, and the last leads from 4 to 5, so the length has to fit
// lastLevel. From level 3, a row with 100 money costs 900 and succeeds with a chance of 0.6.
constexpr Step kSteps[] = {{1, 1}, {4, 0.8f}, {9, 0.6f}, {16, 0.5f}};

const Step* stepFrom(int level) {
  return level < 1 || level > std::ssize(kSteps) ? nullptr : &kSteps[level - 1];
}

FieldView rowOf(const DataEngine& i, std::string_view scroll) {
  return i.d.db[scrollKindOf(scroll).table][scroll];
}

}  // namespace

Cost ScrollUpgrade::cost(const std::string& scroll, int level) const {
  const Step* step = stepFrom(level);
  FieldView money = rowOf(i_, scroll)["money"];
  Value price = step && money ? safeMultiply(money.GetNumber(), step->factor) : Cost::unknown;
  // The order matters: start() reports the money as the second lot.
  return {{copiesOf(scroll, level), scroll, kCopies}, {good::money, price}};
}

Value ScrollUpgrade::seconds(const std::string& scroll, int level) const {
  const Step* step = stepFrom(level);
  return step ? safeMultiply(rowOf(i_, scroll)["timeSand"].GetNumber(), step->factor) : 0;
}

float ScrollUpgrade::chance(int level) {
  const Step* step = stepFrom(level);
  return step ? step->chance : 0;
}

std::optional<ScrollUpgrade::Running> ScrollUpgrade::running() const {
  FieldView slot = i_.d.db["scrolls"];
  if (!kScrollUpgrade.isRunning(slot)) return {};
  return Running{slot["harvestScrollID"].str(), whole<int>(slot["fallbackScrollLv"].GetNumber())};
}

Refusal ScrollUpgrade::whyNotStart(const std::string& scroll, int level) const {
  // A running upgrade is the first reason given, whatever the level or the goods.
  if (running()) return {Refusal::upgrading};
  if (!stepFrom(level)) return {Refusal::lastLevel};
  return i_.goods.lacking(cost(scroll, level));
}

Refusal ScrollUpgrade::start(const std::string& scroll, int level) {
  if (Refusal why = whyNotStart(scroll, level)) return why;
  Value time = seconds(scroll, level);
  Cost price = cost(scroll, level);
  i_.goods.spend(price, "scrollUpgrade", [&] {
    Field slot = i_.d.db["scrolls"];
    slot["harvestScrollType"] = isCompound(scroll) ? "compoundScroll" : "scroll";
    slot["harvestScrollID"] = scroll;
    slot["harvestScrollLv"] = level + 1;
    // settle() gets this level back through running(), and works out from it both the chance and
    // the level of the copies.
    slot["fallbackScrollLv"] = level;
    kScrollUpgrade.start(i_, slot, time);
  });
  std::string event = "UpgradeScroll" + scroll;
  i_.analytics.event(event, "Upgrade", "money", price.lots()[1].amount);
  i_.analytics.event(event, "Upgrade", "harvestScrollLv", level + 1);
  i_.analytics.event(event, "Upgrade", "time", time);
  return {};
}

void ScrollUpgrade::frame() {
  if (outcome_ && outcome_->isSaved()) {
    // The exchange empties outcome_, so the player is told once.
    bool isGood = std::exchange(outcome_, {})->isGood;
    i_.shell.toast(i_.lng.getText(isGood ? "ScrollUpgradeSuccess" : "ScrollUpgradeFailed"),
                   isGood ? "green" : "red");
  }
  if (kScrollUpgrade.isDue(i_, i_.d.db["scrolls"])) settle();
}

void ScrollUpgrade::settle() {
  // Read before stop(), as running() has a value only while the work runs.
  Running upgrade = *running();
  kScrollUpgrade.stop(i_, i_.d.db["scrolls"]);
  auto& [scroll, level] = upgrade;
  if (!i_.d.db[scrollKindOf(scroll).section][scroll] || !stepFrom(level))
    return i_.platform.log.fail("卷轴升级 严重错误 " + scroll + " id不存在");
  bool isGood = static_cast<float>(i_.random.fraction()) <= chance(level);
  // From level 2, success gives one copy of level 3, and failure gives back three of level 2. The
  // money stays spent either way.
  i_.goods.inc(copiesOf(scroll, isGood ? level + 1 : level), scroll, isGood ? 1 : kCopies, "scrollUpgrade");
  // Asked for after the copies are given, so that the wait takes them in.
  outcome_ = {isGood, i_.d.savedSoFar()};
}
