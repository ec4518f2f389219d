/*
 * Prices an attack, takes its cost after the battle, sells missing stamina for gems and gives out
 * the day's chests. The state of the day lies in pvpData and is reached through kToday, so that
 * claims of an earlier day do not count. addStaminaPurchase() describes the purchase, and
 * gemRequestBuyStamina() asks for it with the amount missing at that moment.
 */
#include "battle/Stamina.h"

#include "core/GemPrices.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "core/Loot.h"
#include "core/Period.h"
#include "core/Sync.h"
#include "storage/Database.h"

namespace {

constexpr Period kToday{.until = "nextReset",
                        .fresh = R"({"usedStamina":0,"s1Rewarded":false,"s2Rewarded":false,
    "s3Rewarded":false,"s4Rewarded":false,"s5Rewarded":false,"s6Rewarded":false,"s7Rewarded":false,
    "s8Rewarded":false,"s9Rewarded":false})"};

FieldView settingsOf(const DataEngine& i) { return FieldView(i.d.db)["gameSettings"]["pvpControl"]; }

// Of the ordinary bar: what an item adds to it is not for sale.
Value missing(const DataEngine& i) {
  // With a maximum of 100, 30 held leaves 70 to buy. 130 held gives 0 and not -30.
  return std::max<Value>(0, settingsOf(i)["maxStamina"].GetNumber() - i.goods.held(good::stamina));
}

}  // namespace

Value getPvPStaminaCost(const DataEngine& i) {
  FieldView until = FieldView(i.d.db)["playerInfo"]["advancedBuff"]["StaminaUnlimited"];
  // The last moment of StaminaUnlimited is still free.
  return i.d.serverTime <= until.GetNumber() ? 0 : settingsOf(i)["battleCost"].GetNumber();
}

Cost attackStamina(const DataEngine& i) { return {{good::stamina, getPvPStaminaCost(i)}}; }

void payAttack(DataEngine& i, const Cost& price) {
  // Entered before the spending, so that pvpData belongs to today by then.
  kToday.enter(i.d.db["playerInfo"]["pvpData"], i.d.serverTime);
  Cost left;
  // Each lot is cut to what is held, so that a shortage does not stop the payment: of a price of
  // 10 with 7 held, 7 are taken.
  for (const Lot& lot : price.lots())
    left.add({*lot.good, lot.id, std::clamp<Value>(i.goods.held(*lot.good, lot.id), 0, lot.amount)});
  i.goods.spend(left, "attack");
}

void gemRequestBuyStamina(DataEngine& i) {
  i.gemUsage.gemRequest("buyStamina", "RefillConfirm", {{"add", missing(i)}});
}

void addStaminaPurchase(DataEngine& i) {
  i.gemUsage.add({.mode = "buyStamina",
                  .valid =
                      [&i](FieldView info) {
                        // The amount comes from the request and not from the bar, so that check,
                        // price and effect use the same number. With a full bar it is 0, and there
                        // is nothing to buy.
                        const Value add = info["add"].GetNumber();
                        return add > 0 && i.goods.isWorthPaying({&good::stamina, "", add});
                      },
                  .price =
                      [&i](FieldView info) {
                        // The price is reckoned as time first: at 5 minutes for each point, 20
                        // points are 100 minutes, and these are turned into gems.
                        Value minutes = safeMultiply(info["add"].GetNumber(),
                                                     settingsOf(i)["staminaMinPrice"].GetNumber());
                        return calcTimeToGem(i, safeMultiply(minutes, kMinute));
                      },
                  .effect = [&i](FieldView info) { i.goods.incStamina(info["add"].GetNumber()); },
                  .event = [](FieldView) { return GemPurchase::Event{"buyStamina"}; }});
}

int readyPvPReward(const DataEngine& i) {
  FieldView today = kToday.read(FieldView(i.d.db)["playerInfo"]["pvpData"], i.d.serverTime);
  // The lowest unclaimed stage wins, and the first one out of reach ends the search, so the limits
  // have to rise. With limits of 10, 20 and 30 and 25 used, stage 2 is ready once stage 1 is
  // claimed; after that it is 0.
  for (int n = 1; n <= 9; ++n) {
    std::string stage = "s" + std::to_string(n);
    FieldView least = settingsOf(i)[stage + "RewardMin"];
    if (!today || !least || today["usedStamina"] < least.GetNumber()) return 0;
    if (!today[stage + "Rewarded"].b()) return n;
  }
  return 0;
}

void claimPvPReward(DataEngine& i) {
  int stage = readyPvPReward(i);
  if (stage == 0) return;
  // Marked before the chest is opened, so that the same stage is not found ready again; another
  // call takes the next one.
  i.d.db["playerInfo"]["pvpData"]["s" + std::to_string(stage) + "Rewarded"] = true;
  i.sync.setPVPData();
  i.goods.grant(i.loot().open(chest::stamina), "pvpReward", Goods::Telling::popup, chest::stamina.picture);
}
