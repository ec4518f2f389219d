/*
 * Turns bonuses from many places in the player's data into numbers that can be added to 1 or
 * multiplied with a price. Most questions go through sum, which has percent look up each source,
 * and reduced makes a factor for prices and times out of that. Absences are reckoned apart, by
 * cutting time spans against each other. Values are computed afresh when asked for, except
 * cityBuff, which holds what the last updateCityBuff found. update has to run repeatedly, as it
 * writes the strategies' strength back into the data.
 */
#include "core/BuffManager.h"

#include "core/ByLevel.h"
#include "core/DeployPrice.h"
#include "core/Format.h"
#include "core/KingRecord.h"
#include "core/Membership.h"
#include "core/NationBonuses.h"
#include "core/Sync.h"
#include "engine/Platform.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

namespace {

// How much a running boost adds to what is made.
int boostFactor(std::string_view resource) {
  // A 2 means 200 percent on top, so three times the usual amount; a 1 doubles it.
  return resource == "timeSand" || resource == "civilizationRes" ? 2 : 1;
}

struct Span {
  Value from, to;
  // Whole units only: 119 seconds are one minute. A span that ends before it begins counts as 0.
  Value in(Value unit) const { return std::max<Value>(0, to - from) / unit; }
  // Spans that don't meet give one that ends before it begins, which `in` turns into 0.
  Span common(Span other) const { return {std::max(from, other.from), std::min(to, other.to)}; }
};

// The absence, and what the resource's boost adds for that part of it in which it ran.
Value boosted(FieldView db, std::string_view resource, Span away, Value unit) {
  Value doubleUntil = db["playerInfo"][resource]["doubleUntil"].GetNumber();
  // The boost is taken to run from the start of the absence. Away for 60 minutes with 20 of them
  // boosted, money gets 60 + 20 = 80, and civilisation resource 60 + 2 * 20 = 100.
  return away.in(unit) + boostFactor(resource) * away.common({away.from, doubleUntil}).in(unit);
}

// A policy adds its percentage of the time in which it was in force.
Value policyTime(FieldView db, std::string_view name, Span away) {
  FieldView policy = db["councils"]["current"]["policies"][name];
  Span force{policy["funcStart"].GetNumber(), policy["funcEnd"].GetNumber()};
  // An hour in force at 10 percent adds 6 minutes. The division drops the rest, so 5 minutes add
  // nothing.
  return safeMultiply(away.common(force).in(kMinute), policy["funcNum"].GetNumber()) / 100;
}

// These words begin the names of the king's bonuses, as in "civBuildingResBuff"; changing one here
// breaks that lookup.
std::string_view groupOf(const BuildingKind& kind) {
  switch (kind.category) {
    case BuildingKind::Category::resource:
      return "resource";
    case BuildingKind::Category::military:
      return "military";
    default:
      return "civ";
  }
}

Value addedBy(PerUnit<UnitBonus<Value>> source, std::string_view type, std::string_view attribute,
              Value value) {
  if (std::ranges::count(kUnitTypes, type) == 0) return 0;  // special units and generals
  // An attribute other than these two gets 0 percent and so no bonus.
  Value percent = attribute == "atk" ? source[type].atk : attribute == "health" ? source[type].health : 0;
  return roundEven(static_cast<double>(safeMultiply(value, percent)) / 100);
}

}  // namespace

// In percent, not as a fraction: sum divides by 100. A source that isn't in force gives 0.
float BuffManager::percent(const Source& source) const {
  FieldView db = i_.d.db, player = db["playerInfo"];
  auto name = source.name;
  switch (source.from) {
    case council: {
      FieldView policy = db["councils"]["current"]["policies"][name];
      return policy["status"] == 1 ? static_cast<float>(policy["funcNum"].GetNumber()) : 0;
    }
    case brotherhood: {
      FieldView buff = db["brotherhood"]["memberBuff"][name];
      Value ministryLv = db["buildings"]["foreignMinistryLv"].GetNumber();
      // Being a member isn't enough: the player's own ministry must have reached the level that
      // the boost asks for.
      if (!isPlayerInBrotherhood(i_) || buff["unlockForeignMinistryLv"] > ministryLv) return 0;
      // The factor is in hundredths of a percent: 250 at level 4 gives 1000 / 100 = 10 percent.
      return static_cast<float>(safeMultiply(buff["factor"].GetNumber(), buff["curLv"].GetNumber())) / 100;
    }
    case king:
      return static_cast<float>(player["policyBuff"][name].GetNumber());
    case boost: {
      // It still counts in the second after its end.
      Value left = player[name]["doubleUntil"].GetNumber() - i_.d.serverTime;
      return left <= -kSecond ? 0 : static_cast<float>(100 * boostFactor(name));
    }
    case item: {
      FieldView effect = db["gameSettings"]["itemControlV2"][name]["effect"];
      // A countdown of exactly 0 still counts, in keeping with what getPlayerItemV2Countdown
      // promises.
      return getPlayerItemV2Countdown(name) < 0 ? 0 : static_cast<float>(effect.GetNumber());
    }
  }
  return 0;
}

float BuffManager::sum(std::initializer_list<Source> sources) const {
  float sum = 0;
  // Sources add up and don't multiply: 10 percent from the council and 100 from a boost make 1.1.
  for (const Source& source : sources) sum += percent(source) / 100;
  return sum;
}

Value BuffManager::getPlayerItemV2Countdown(std::string_view name) const {
  return i_.d.db["playerInfo"]["advancedBuff"][name].GetNumber() - i_.d.serverTime;
}

std::string BuffManager::getProductBuffInfo(float productBuff) const {
  return i_.lng.getText("BoostInTotal") + ' ' + getPartText(productBuff, i_.lng);
}

std::string BuffManager::getPolicyBuffInfo(float policyBuff) const {
  // The fraction is a float, so 100 times it may miss the whole percent by a little; rounding
  // brings it back.
  return i_.lng.getText("SCBoost") + ' ' + getSignedPercentText(roundEven(policyBuff * 100), i_.lng);
}

// His policies add up: a few equal ones would make work free and immediate.
float BuffManager::reduced(std::string_view kingsBuff, float byItems) const {
  constexpr float kMostByKing = 0.75f;
  // The cap holds for the king alone, before items come off: 90 percent from him and 10 from an
  // item leave 1 - 0.75 - 0.10 = 0.15. Items can therefore bring the factor down to 0.
  return std::max(0.f, 1 - std::min(kMostByKing, sum({{king, kingsBuff}})) - byItems);
}

float BuffManager::getKingBuildingResBuff(const BuildingKind& kind) const {
  // Source holds only a view of the name; the temporary string lives until the call returns, which
  // is long enough.
  return reduced(std::string(groupOf(kind)) + "BuildingResBuff");
}

float BuffManager::getKingBuildingTimeBuff(const BuildingKind& kind) const {
  // The item shortens the time only; getKingBuildingResBuff leaves it out.
  return reduced(std::string(groupOf(kind)) + "BuildingTimeBuff", sum({{item, "ReduceBuildingTime"}}));
}

float BuffManager::reducedBy(const std::string& name) const {
  return reducedByItem(i_.d.db, i_.d.db["gameSettings"], name, i_.d.serverTime);
}

float BuffManager::getTSTrainBuff() const {
  float policy16 = sum({{council, "policy16"}});
  // policy16 takes the place of policy2 and is not added to it, even if it is the smaller one.
  float policy = policy16 > 0 ? policy16 : sum({{council, "policy2"}});
  // With 30 percent from the policy and 25 from the king the factor is 0.7. No cap applies here,
  // so it can reach 0.
  return std::max(0.f, 1 - std::max(policy, sum({{king, "trainTSBuff"}})));
}

Value BuffManager::getTSTrainFinal(Value cost) const {
  float factor = getTSTrainBuff();
  // Only a factor of 0 makes training free; otherwise a small cost can't be rounded away and stays
  // at least 1.
  return factor == 0 || cost == 0 ? 0 : std::max<Value>(1, scaled(cost, factor));
}

// --- Absences

Value BuffManager::getMoneyOfflineMinutes(Value offline, Value online) const {
  Span away{offline, online};
  // Boost and policy each extend the plain absence, not one another.
  return boosted(i_.d.db, "money", away, kMinute) + policyTime(i_.d.db, "policy12", away);
}

Value BuffManager::getMaterialOfflineMinutes(Value offline, Value online) const {
  Span away{offline, online};
  return boosted(i_.d.db, "material", away, kMinute) + policyTime(i_.d.db, "policy10", away);
}

Value BuffManager::getCivResOfflineMinutes(Value offline, Value online) const {
  return boosted(i_.d.db, "civilizationRes", {offline, online}, kMinute);
}

Value BuffManager::getTimeSandOfflineSeconds(Value offline, Value online) const {
  // Seconds here and minutes in the three above have to agree with `unit` of the kinds that name
  // these methods in BuildingKind.cpp.
  return boosted(i_.d.db, "timeSand", {offline, online}, kSecond);
}

// --- Strategies

float BuffManager::getStrategyBroBuff(std::string_view strategy) const {
  if (const Strategy* found = findStrategy(strategy)) return sum({{brotherhood, found->brotherhoodBuff}});
  i_.platform.log.fail("getStrategyBroBuff unknown strategyIndex " + std::string(strategy));
  return 0;
}

void BuffManager::update() {
  for (const Strategy& row : kStrategies) {
    Field strategy = i_.d.db["strategies"][row.name];
    if (!strategy["raw"]) continue;
    // Starts from "raw", not from the last strength, so that repeated runs don't pile up: 200 with
    // 15 percent is 230 each time.
    Value strength = scaled(strategy["raw"].GetNumber(), 1 + sum({{brotherhood, row.brotherhoodBuff}}));
    // Without this the server would be told at every run, even if nothing had changed.
    if (strategy["strength"] == strength) continue;
    strategy["strength"] = strength;
    i_.sync.setStrategy();  // the server fights with it
  }
}

// --- The army

Value BuffManager::worldWarBuff() const {
  return isPlayerInBrotherhood(i_) ? seatBonus(i_.d.db["councils"], getUBID(i_)) : 0;
}

float BuffManager::getWorldWarBuff() const { return overCities(worldWarBuff()); }
float BuffManager::getWorldWarMatchBuff() const { return overPlayers(worldWarBuff()); }

// Changes the army in place, so it may run only once on the same one: with 10 percent, 100 becomes
// 110, and a second run would make 121.
void BuffManager::updateUnitAttack(Field army) const {
  float buff = getWorldWarBuff();
  if (buff == 0) return;
  for (std::string_view type : kUnitTypes) {
    Field unit = army["units"][type];
    if (unit["atk"]) unit["atk"] = scaled(unit["atk"].GetNumber(), 1 + buff);
  }
}

PerUnit<UnitBonus<Value>> BuffManager::kingBuff() const { return kingUnitBuff(i_.d.db); }

Value BuffManager::getUnitBuff(std::string_view type, std::string_view attribute, Value value) const {
  // Both parts are taken from the bare value: 1000 with 10 percent from cities and 5 from the king
  // adds 100 + 50 = 150.
  return safeAdd(addedBy(cityBuff, type, attribute, value), getKingUnitBuff(type, attribute, value));
}

Value BuffManager::getKingUnitBuff(std::string_view type, std::string_view attribute, Value value) const {
  return addedBy(kingBuff(), type, attribute, value);
}

AttackerBonuses BuffManager::attackerBonuses() const {
  return {.council = getWorldWarMatchBuff(), .cities = cityBuff, .king = kingBuff()};
}

// --- Cities

void BuffManager::updateCityBuff(FieldView cityData, FieldView cityXSON) {
  std::vector<std::string> occupied;
  for (FieldView id : i_.d.db["citiesCache"]["occupied"]) occupied.push_back(id.str());
  // Replaces the whole result, so a lost city stops counting only when this runs again.
  cityBuff = cityBonuses(occupied, cityData, cityXSON, i_.d.db["gameSettings"]);
}

std::string BuffManager::getCityBuffDesc(std::string_view id, FieldView cityData, FieldView cityXSON) const {
  FieldView city = cityData[id], now = cityXSON[id], settings = i_.d.db["gameSettings"];
  if (!now) return "";
  std::string text;
  // "buf" counts from 1 and holds unit type and attribute in one number: 4 gives bonus 3, which is
  // type 1 and, being odd, "atk". 0 means no bonus. The range up to 12 needs six entries in
  // kUnitTypes.
  if (Value bonus = city["buf"].GetNumber() - 1; bonus >= 0 && bonus < 12) {
    FieldView base = byLevel(settings["worldDominationControl"], "st", city["st"].GetNumber());
    text = i_.lng.getText(kUnitTypes[static_cast<size_t>(bonus / 2)]) + ' ' +
           i_.lng.getText(bonus % 2 == 0 ? "health" : "atk") + ' ' +
           getSignedPercentText(base.GetNumber() + cityLevelPart(now, settings), i_.lng);
  }
  if (FieldView worldWar = settings["worldWarSettings"]; worldWar["specialCityList"].HasField(id))
    text += " | " + getRedText('+' + std::to_string(worldWar["specialCityScore"].GetNumber()) + ' ' +
                               i_.lng.getText("Points"));
  return text;
}
