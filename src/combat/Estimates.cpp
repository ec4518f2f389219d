/*
 * Works out what a battle is worth in honour, experience and loot for a number of stars, and what
 * spies see of a defender. The stars pick a row of kFactors, which scales the gains. Loot takes
 * one of two paths: a Robbery takes shares of what the opponent holds, while the other modes
 * derive it from the worth of an army. Only the caps in a robbery are drawn; the other results
 * repeat for the same input.
 */
#include "combat/Estimates.h"

#include "combat/Army.h"
#include "combat/LootLimits.h"
#include "combat/PublicPlayer.h"
#include "core/Band.h"
#include "core/ByLevel.h"

namespace {

float percent(FieldView number) { return static_cast<float>(number.GetNumber()) / 100; }

// By stars.
struct Factors {
  float honor, experience, loot;
};
// Even 0 stars leave some experience and loot, but no honour.
constexpr Factors kFactors[] = {{0, 0.3f, 0.1f}, {0.33f, 0.6f, 0.33f}, {0.67f, 0.8f, 0.67f}, {1, 1, 1}};
const Factors& factorsFor(int stars) { return kFactors[std::clamp(stars, 0, 3)]; }

// What a victory can bring at most: somewhat more or less than what it is expected to cost.
Value drawnCap(float expected, FieldView pvp, Random& random) {
  // For an expected 1000 and a randomRevenueMax of 50, about four draws in five give 900 to 1200;
  // the fifth can reach 1700.
  double least = 0.9;
  if (random.fraction() > 0.8)
    least += static_cast<double>(percent(pvp["randomRevenueMax"])) * random.fraction();
  return roundEven(static_cast<double>(expected) * (least + random.fraction() * 0.3));
}

// A share of what the opponent holds.
class Robbery {
 public:
  Robbery(const Raid& raid, bool isRevenge, float factor)
      : raid_(raid), opponent_(raid.opponent["playerInfo"]), isRevenge_(isRevenge), factor_(factor) {}

  BattleLoot::Lot lot(std::string_view good, std::string_view reduce, float part) const {
    Value held = std::max<Value>(0, opponent_[good]["curPoints"].GetNumber());
    // From 10000 held, with a factor of 1, a part of 0.2 and a reduction of 30, this takes 1400,
    // or 600 in a revenge.
    Value amount = std::min(held, roundEven(factor_ * (part * (static_cast<float>(held) * left(reduce)))));
    return {amount, shareOf(amount, held)};
  }
  static Value shareOf(Value amount, Value held) {
    return roundEven(safeDivide(static_cast<float>(amount), static_cast<float>(held)) * 100);
  }
  Value held(std::string_view good) const { return opponent_[good]["curPoints"].GetNumber(); }

 private:
  // What earlier robberies have left to take. In a revenge the server tells the part that is left, not the one
  // that is lost.
  float left(std::string_view reduce) const {
    FieldView reduced = opponent_[reduce];
    if (!reduced) return 1;
    return std::max(0.1f, isRevenge_ ? percent(reduced) : 1 - percent(reduced));
  }

  const Raid& raid_;
  FieldView opponent_;
  bool isRevenge_;
  float factor_;
};

}  // namespace

BattleHonor getBattleHonorInfo(FieldView gameSettings, const HonorOf& honor, int stars, bool isDouble) {
  FieldView pvp = gameSettings["pvpControl"];
  auto number = [&](std::string_view name) { return static_cast<float>(pvp[name].GetNumber()); };
  auto attacker = static_cast<float>(honor.attacker), defender = static_cast<float>(honor.defender);
  Value slow = pvp["slowHonorLimit"].GetNumber(), most = isDouble ? 60 : 30;
  float times = isDouble ? 2 : 1, difference = defender - attacker;

  bool isSlow = slow < honor.attacker;
  // Above slowHonorLimit the base is fixed; up to it, a victory brings less the more honour the
  // attacker has. With 1000 honour and a BWinDivisor of 100 the base is 21, and a defender 200
  // ahead adds 4 at an RWinDivisor of 50.
  float win = isSlow ? 12 : 31 - safeDivide(attacker, number("BWinDivisor"));
  float lose = isSlow ? -11 : -1 - safeDivide(attacker, number("BLoseDivisor"));
  win += safeDivide(difference, number("RWinDivisor"));
  lose += safeDivide(difference, number(honor.attacker < slow ? "RLoseDivisor1" : "RLoseDivisor2"));
  Value won = std::clamp<Value>(roundEven(factorsFor(stars).honor * (times * win)), 0, most);

  Value ceiling = byLevel(pvp, "maxHonor", honor.barrackLv).GetNumber();
  BattleHonor change;
  // At the ceiling of his barrack level the attacker gains nothing, yet `won` keeps its value for
  // the defender's loss below.
  change.attackWin = honor.attacker < ceiling ? won : 0;
  // A defeat costs at least 1 honour, even against a much stronger defender.
  change.attackLose = std::clamp<Value>(roundEven(times * lose), -most, -1);
  change.defenseWin = -change.attackLose;
  if (slow < honor.defender) {
    if (honor.defender >= ceiling) change.defenseWin = 0;
    change.defenseLose = won >= 2 ? -won : -1;
  } else {
    float part = safeDivide(defender, static_cast<float>(slow));
    // A defender at or under the limit loses in proportion: with 500 honour, a limit of 1000 and
    // an attackWin of 20 he loses 10. The loss is at least 1.
    change.defenseLose = std::min<Value>(-1, -roundEven(static_cast<float>(change.attackWin) * part));
  }
  return change;
}

Value getBattleExpInfo(FieldView gameSettings, const BattleMode& mode, int stars) {
  float experience = factorsFor(stars).experience *
                     static_cast<float>(gameSettings["pvpControl"]["expPerBattle"].GetNumber());
  if (!mode.experience.empty()) experience *= percent(gameSettings["constControl"][mode.experience]);
  return roundEven(experience);
}

BattleLoot getBattleLootInfo(const Raid& raid, const BattleMode& mode, int stars, Random& random) {
  BattleLoot loot;
  if (mode.loot == BattleMode::none) return loot;
  FieldView settings = raid.gameSettings, pvp = settings["pvpControl"], own = raid.attacker["playerInfo"];
  float factor = factorsFor(stars).loot;
  float moneyReduce = getMoneyReduce(own, raid.now), materialReduce = getMaterialReduce(own, raid.now);
  auto worth = static_cast<float>(calcArmyValue(raid.attacker["units"]));
  // An army worth 100000, at 10 and 50 percent, gives 5000. Both the caps of a robbery and the
  // ownArmy loot start from this.
  float expected = worth * percent(pvp["assumeLost"]) * percent(pvp["rawRevenueMax"]);
  int stage = getHonorStageNr(settings, raid.attacker["battles"]["gloryMedals"].GetNumber());
  FieldView honorStage = byLevel(settings["honorControl"], "", stage);
  loot.resHonorReward = stars > 0 ? honorStage["reward"].GetNumber() : 0;

  if (mode.loot == BattleMode::share) {
    const bool isRevenge = mode.name == battle::target.name;
    Robbery robbery(raid, isRevenge, factor);
    Value lv = palaceLvOf(raid.opponent);
    float part = percent(byPalace(settings["resRobPercent"], lv));
    // War adds to the share instead of multiplying it: 20 percent and a bonus of 5 make 25. A
    // revenge goes without.
    if (raid.isNationWar && !isRevenge)
      part += percent(byLevel(settings["worldWarSettings"], "nationWarBonus", std::max<Value>(1, lv)));
    auto limited = [&](std::string_view good, std::string_view reduce, float today) {
      BattleLoot::Lot lot = robbery.lot(good, reduce, today * part);
      // The cap is drawn anew for each good, so those of money and material can differ. The
      // percent is computed again because the amount may have shrunk.
      lot.amount = std::min({lot.amount, honorStage["limit"].GetNumber(), drawnCap(expected, pvp, random)});
      lot.percent = Robbery::shareOf(lot.amount, robbery.held(good));
      return lot;
    };
    loot.money = limited("money", "moneyLootReduce", moneyReduce);
    loot.material = limited("material", "materialLootReduce", materialReduce);
    // Not bound by the stage limit, the drawn cap or today's loot.
    loot.civRes =
        robbery.lot("civilizationRes", "civResLootReduce", percent(byPalace(settings["civRobPercent"], lv)));
    return loot;
  }

  Value base = 0;
  if (mode.loot == BattleMode::theirArmy) {
    float value = static_cast<float>(calcArmyValue(raid.opponent["units"])) * 0.33f * 1.75f *
                  percent(settings["constControl"]["AI_RES_TIMES"]);
    base = floorWhole(std::max(3000.f, value));
    // At the least value of 3000 this makes 267 for three stars.
    loot.civRes.amount = roundEven(factor * static_cast<float>(floorWhole(std::max(3000.f, value) * 0.089f)));
  } else {
    base = truncWhole(static_cast<double>(percent(pvp["broBattleBonus"])) * std::nearbyint(expected));
  }
  // The percent of each lot stays 0 on this path, since the amounts are not shares of the
  // opponent's stock.
  loot.money.amount = roundEven(moneyReduce * (factor * static_cast<float>(base)));
  loot.material.amount = roundEven(materialReduce * (factor * static_cast<float>(base)));
  return loot;
}

int getHonorStageNr(FieldView gameSettings, Value honor) {
  return std::max(1, bandOf(gameSettings["honorControl"], "", "min", honor));
}
int getHonorGroupNr(FieldView gameSettings, Value honor) {
  return std::max(1, bandOf(gameSettings["honorControl"], "group", "min", honor));
}

double readyPart(FieldView playerInfo) {
  // A militaryReduce of 25 leaves 0.75; the bounds keep at least a tenth and at most the whole.
  return std::clamp(1 - static_cast<double>(playerInfo["militaryReduce"].GetNumber()) / 100, 0.1, 1.0);
}

std::vector<SeenUnits> getBattleUnitsInfo(FieldView opponent) {
  std::vector<SeenUnits> all;
  double ready = readyPart(opponent["playerInfo"]);
  auto see = [&](std::string type, FieldView unit, bool isBorrowed) {
    all.push_back({.type = std::move(type),
                   .isBorrowed = isBorrowed,
                   .own = roundEven(ready * static_cast<double>(unit["own"].GetNumber())),
                   .unitPhase = unit["unitPhase"].GetNumber(),
                   .star = unit["star"].GetNumber(),
                   .health = unit["health"].GetNumber(),
                   .atk = unit["atk"].GetNumber()});
  };
  FieldView units = opponent["units"];
  for (std::string_view type : kUnitTypes) see(std::string(type), units[type], false);
  // The borrowed legion is listed only if its data has `own`, whereas each type above gets an
  // entry in any case.
  if (FieldView borrowed = units["broArmy"]; borrowed["own"]) see(borrowed["unitType"].str(), borrowed, true);
  return all;
}
