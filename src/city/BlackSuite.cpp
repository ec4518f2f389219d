/*
 * Trains spies and sends them out for loot. Training pays the cost and adds to the spies at home;
 * a march takes all of them, stores their worth in the record and starts the timer. When it is
 * due, checkMarch draws the luck, turns the worth into loot, files a report and pays. The drawing
 * and the reckoning are free functions that touch no stored data.
 */
#include "city/BlackSuite.h"

#include "city/City.h"
#include "core/Analytics.h"
#include "core/BattleReports.h"
#include "core/BuffManager.h"
#include "core/Deeds.h"
#include "core/Goods.h"
#include "core/StartOptions.h"
#include "core/Sync.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

BlackSuite::BlackSuite(DataEngine& i) : Building(i.city.find(kind::blackSuite)) {}

// --- Training

Cost BlackSuite::trainCost(Value spies) const {
  FieldView level = this->level(lv());
  // The bonus is applied to the price of one spy, and only then multiplied by their number. A
  // level without a number for the price gives an unknown cost, not a free one.
  auto price = [&](FieldView one, float factor) -> Cost::Price {
    if (!one.IsNumber()) return Cost::unknown;
    return safeMultiply(scaled(one.GetNumber(), factor), spies);
  };
  // Each spy also takes one spyRoom, so free room limits the number just as the goods do.
  return {{good::material, price(level["trainMaterial"], i_.bm.getKingSpyMaterialBuff())},
          {good::timeSand, price(level["trainTime"], i_.bm.getKingSpyTSBuff())},
          {good::spyRoom, spies}};
}

Refusal BlackSuite::whyNotTrain(Value spies) const {
  constexpr std::string_view kCant = "SpiesCantTrain";
  if (lv() < 1 || spies < 1) return {.reason = Refusal::missing, .key = kCant};
  if (record()["training"].b()) return {.reason = Refusal::upgrading, .key = kCant};
  Refusal why = i_.goods.lacking(trainCost(spies));
  // Only the key is replaced; the reason and the rest of the refusal from the goods stay.
  if (why) why.key = kCant;
  return why;
}

Refusal BlackSuite::train(Value spies) {
  if (Refusal why = whyNotTrain(spies)) return why;
  i_.goods.spend(trainCost(spies), "trainSpy", [&] {
    // The spies are added inside the spending, together with the payment, and are at home at once.
    change()["currentAmount"].IncNumber(spies);
    i_.sync.setBuilding();
  });
  i_.deeds.did(deed::trainSpies, spies);
  return {};
}

// --- The march

Refusal BlackSuite::whyNotMarch() const {
  if (kMarch.isRunning(record())) return {.reason = Refusal::upgrading, .key = "SpyMarchWait"};
  if (lv() < 1 || spies() < 1) return {.reason = Refusal::missing, .key = "SpyNeedMore"};
  return {};
}

Refusal BlackSuite::march() {
  if (Refusal why = whyNotMarch()) return why;
  FieldView level = this->level(lv());
  // Worth of one spy: his material plus three times his time sand. With 100 and 20 that is 160, so
  // ten spies carry 1600. The prices are taken without the king's bonus, so cheaper training does
  // not lower the loot.
  Value one = safeAdd(level["trainMaterial"].GetNumber(), safeMultiply(3, level["trainTime"].GetNumber()));
  Value seconds = i_.options.allowDebug ? 1 : scaled(duration, i_.bm.getKingSpyMarchTimeBuff());
  // Nothing is paid, but the record is changed through the same call as in training.
  i_.goods.spend({}, "spyMarch", [&] {
    Field record = change();
    // spies() reads currentAmount, so both values must be stored before it is set to 0.
    record["marchValue"] = safeMultiply(spies(), one);
    record["marchSpy"] = spies();
    record["currentAmount"] = 0;
    kMarch.start(i_, record, seconds);
  });
  return {};
}

// The order of the draws matters: with the same random sequence, adding, dropping or moving one
// changes all that follow.
SpyLuck drawSpyLuck(Random& random, FieldView gameSettings) {
  auto within = [&](double from, double to) { return static_cast<float>(random.within(from, to)); };
  SpyLuck luck;
  for (float& share : luck.shares) share = within(0, 0.3);
  for (float& factor : luck.factors) factor = within(0.9, 3);
  // The setting is in percent: 250 allows a factor up to 2.5. At 40 the upper bound would fall
  // below the lower one, so it is raised to 0.6 and the factor is 0.6.
  double most = static_cast<double>(gameSettings["spyTSRatio"].GetNumber()) / 100;
  luck.factors[2] = within(0.6, std::max(0.6, most));
  luck.gems = within(1, 10);
  return luck;
}

SpyLoot spyLoot(Value marchValue, const SpyLuck& luck, Value mostTimeSand) {
  const auto& [money, civilizationRes, timeSand] = luck.shares;
  // With shares of 0.25, 0 and 0 the rest is 0.25, which makes them 0.5, 0.25 and 0.25. A worth of
  // 1000 with factors of 1 then gives 500 money, 25 civilisation resource and 75 time sand,
  // rounded down from 75.76.
  float rest = (1 - money - civilizationRes - timeSand) / 3;  // so that all shares add up to 1
  auto part = [&](size_t n, float worth) {
    return floorWhole(static_cast<float>(marchValue) * ((luck.shares[n] + rest) * luck.factors[n]) / worth);
  };
  // Time sand alone has a cap; what lies above it is not moved to the other goods.
  return {part(0, 1), part(1, 10), std::min(part(2, 3.3f), mostTimeSand), floorWhole(luck.gems)};
}

void BlackSuite::checkMarch() {
  // Safe to call at any time: without a march that is due it changes nothing.
  if (!kMarch.isDue(i_, record())) return;
  FieldView settings = i_.d.db["gameSettings"];
  SpyLoot loot = spyLoot(record()["marchValue"].GetNumber(), drawSpyLuck(i_.random, settings),
                         settings["spyTSMax"].GetNumber());
  // One moment serves as the report's time and, as text, as its urid.
  Value now = i_.d.serverTime;
  BSONObject report{{"mode", "spyMarch"},
                    {"oppLootMoney", loot.money},
                    {"oppLootMoneyWithReward", loot.money},
                    {"oppLootMaterial", 0},
                    {"oppLootMaterialWithReward", 0},
                    {"oppLootCivRes", loot.civilizationRes},
                    {"oppLootTimeSand", loot.timeSand},
                    {"oppLootGem", loot.gem},
                    {"lostSpy", record()["marchSpy"]},
                    {"validTimestamp", now},
                    {"urid", std::to_string(now)},
                    {"stars", 3},
                    {"expGained", 0},
                    {"handled", true},
                    {"defenderPlayerInfo", DataTree::obj()},
                    {"msg", "Your spy march has finished!"}};
  const std::vector<Lot> lots{{&good::money, "", loot.money},
                              {&good::timeSand, "", loot.timeSand},
                              {&good::civilizationRes, "", loot.civilizationRes},
                              {&good::gem, "", loot.gem}};
  // What finds no room is reckoned before the gain, against the stock as it was, and noted in the
  // report.
  noteLost(report, i_.goods.withoutRoom(lots));

  // Stopped before the payment, so a further call finds no march due and does not pay twice.
  kMarch.stop(i_, change());
  fileAttackReport(i_.d.db, report);
  i_.goods.gain(lots, "spyMarch", Goods::Telling::none);
  i_.badges.newAttackReport = true;
  i_.shell.toast(i_.lng.getText("SpyMarchFinished"), "gold");
  i_.analytics.event("gemFromSpy", "", "", loot.gem);
  i_.d.syncLocalDB();
}
