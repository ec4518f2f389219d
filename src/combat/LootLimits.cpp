/*
 * Makes loot shrink the more a player has already gained today, and keeps his win rate. The
 * functions that add to the statistics count loot under dailyResourceControl; reduceToday() reads
 * that count back and turns it into a factor. Time sand differs: its limits come straight from the
 * settings and the gained amount from the caller.
 */
#include "combat/LootLimits.h"

#include "core/ByLevel.h"

namespace {

// Only the counters start here; the limits that stand beside them are merged in by addLoot().
constexpr Period kToday{.until = "nextRefresh", .fresh = R"({"moneyProduction":0,"materialProduction":0,
    "civResProduction":0,"timeSandProduction":0,"moneyLoot":0,"materialLoot":0,"civResLoot":0,"timeSandLoot":0})"};

constexpr std::string_view kControl = "dailyResourceControl";
constexpr Value kUnknownWinRate = 65;
constexpr int kBattlesNeeded = 10, kBattlesKept = 15;

float between(float from, float to, Value low, Value number, Value high) {
  // Gives `from` at `low` and `to` at `high`. reduce() calls it only with loot inside a range, so
  // `high` is above `low` and the divisor is not 0.
  return from - (from - to) * (static_cast<float>(number - low) / static_cast<float>(high - low));
}

// `name` is that of the limits: "money", "material" or "ts".
float reduce(FieldView limits, std::string_view name, Value loot) {
  auto number = [&](std::string_view what) { return limits[std::string(name).append(what)].GetNumber(); };
  auto ratio = [&](std::string_view what) { return clamp01(static_cast<float>(number(what)) / 100); };
  Value limit = number("Limit"), supress = number("Supress"), most = number("Max");
  if (loot < limit) return 1;
  // With Limit 1000, Supress 2000, Max 3000 and ratios of 60 and 20 percent, loot of 1500 gives
  // 0.8, 2500 gives 0.4, and 3000 or more gives 0.2.
  if (loot < supress) return between(1, ratio("SupressRatio"), limit, loot, supress);
  if (loot < most) return between(ratio("SupressRatio"), ratio("MaxRatio"), supress, loot, most);
  return ratio("MaxRatio");
}

// Today's limits of a player, who got them with his first loot.
float reduceToday(FieldView playerInfo, Value now, std::string_view name) {
  FieldView control = kToday.read(playerInfo[kControl], now);
  return control ? reduce(control, name, control[std::string(name) + "Loot"].GetNumber()) : 1;
}

void addLoot(Field playerInfo, FieldView gameSettings, Value now, std::string_view field, Value amount) {
  playerInfo.AddField(kControl, DataTree::obj());
  Field control = playerInfo[kControl];
  // Renewing comes before counting, so that the amount falls into the current period. The limits
  // are merged in only then, so a palace raised meanwhile does not change them until the next
  // renewal.
  if (kToday.renew(control, now))
    control.Merge(byPalace(gameSettings["resControlv2"], playerInfo["palaceLv"].GetNumber()));
  control[field].IncNumber(amount);
}

}  // namespace

float getMoneyReduce(FieldView playerInfo, Value now) { return reduceToday(playerInfo, now, "money"); }
float getMaterialReduce(FieldView playerInfo, Value now) { return reduceToday(playerInfo, now, "material"); }

float getTimeSandReduce(FieldView gameSettings, Value gained) {
  FieldView limits = gameSettings["resControlv2"];
  return limits["tsMax"] ? reduce(limits, "ts", gained) : 1;
}
Value getTimeSandGained(FieldView playerInfo, Value now) {
  return kToday.read(playerInfo[kControl], now)["timeSandLoot"].GetNumber();
}

void addLootMoneyStat(Field playerInfo, FieldView gameSettings, Value now, Value amount) {
  addLoot(playerInfo, gameSettings, now, "moneyLoot", amount);
}
void addLootMaterialStat(Field playerInfo, FieldView gameSettings, Value now, Value amount) {
  addLoot(playerInfo, gameSettings, now, "materialLoot", amount);
}
void addLootTimeSandStat(Field playerInfo, FieldView gameSettings, Value now, Value amount) {
  addLoot(playerInfo, gameSettings, now, "timeSandLoot", amount);
}

Value getWinRate(FieldView playerInfo) {
  FieldView battles = playerInfo["rateBattles"];
  // Nine battles, all won, still give 65; 12 battles with 9 won give 75.
  if (battles.Count() < kBattlesNeeded) return kUnknownWinRate;
  auto won = std::ranges::count_if(battles, [](FieldView battle) { return battle == "win"; });
  return roundEven(static_cast<float>(won) / static_cast<float>(battles.Count()) * 100);
}

void addRateBattleResult(Field playerInfo, Value stars) {
  playerInfo.AddField("rateBattles", DataTree::arr());
  Field battles = playerInfo["rateBattles"];
  battles.Add(stars < 1 ? "lose" : "win");
  while (battles.Count() > kBattlesKept) battles.RemoveAt(0);
  // Computed after the trimming, so that the rate covers only the 15 latest battles.
  playerInfo["winRate"] = getWinRate(playerInfo);
}
