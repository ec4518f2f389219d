/*
 * Answers questions about one city from its record, the game's settings and the player's data, and
 * changes none of them. The distance feeds the price in time sand, and the attack window feeds the
 * test whether there is a war. whyNotDeploy puts these together and names the first obstacle it
 * meets, while getCityDeployCost lists what a deployment takes away. NationRules::deploy uses
 * both, the check before the cost.
 */
#include "nation/Deployment.h"

#include "battle/BattleRules.h"
#include "core/BuffManager.h"
#include "core/Cities.h"
#include "core/CitySettings.h"
#include "core/DeployPrice.h"
#include "core/Goods.h"
#include "core/Membership.h"
#include "storage/Database.h"

std::optional<Value> getCityDeployDistance(const DataEngine& i, std::string_view city) {
  return getCityDistance(i.d.db, i.cities.cityData[city]);
}

namespace {

// A city whose distance is unknown is priced as if it lay at distance 0. The factor is 1 for the
// raw price, and getWWTSBuff for the one that whyNotDeploy holds against the player's time sand.
Value priceOf(const DataEngine& i, std::string_view city, float factor) {
  Value ratio = i.d.db["gameSettings"]["wwTSRatio"].GetNumber();
  return deployTimeSand(getCityDeployDistance(i, city).value_or(0), ratio, factor);
}

FieldView ofCity(const DataEngine& i, std::string_view city, std::string_view ofStar,
                 std::string_view ofSpecial = {}) {
  return citySetting(i.d.db["gameSettings"], city, i.cities.cityData[city], ofStar, ofSpecial);
}

}  // namespace

Value getCityDeployRawTS(const DataEngine& i, std::string_view city) { return priceOf(i, city, 1); }
Value getCityDeployTS(const DataEngine& i, std::string_view city) {
  return priceOf(i, city, i.bm.getWWTSBuff());
}

Value getCityMaxOwner(const DataEngine& i, std::string_view city) {
  constexpr Value kWithoutSettings = 3;
  return ofCity(i, city, "MaxOwner", "specialMaxOwner").GetNumber(kWithoutSettings);
}

FieldView getCityDefense(const DataEngine& i, std::string_view city) { return ofCity(i, city, "Defense"); }

Value getCityAttackWindowMilli(const DataEngine& i, std::string_view city) {
  // The setting counts seconds: 600 becomes 600000, which can be added to server times.
  return safeMultiply(ofCity(i, city, "AttackWindow", "specialCityAttackWindow").GetNumber(), kSecond);
}

bool isCityAtWar(const DataEngine& i, std::string_view city) {
  FieldView record = i.cities.cityXSON()[city];
  Value begin = record["pu2"].GetNumber(), length = getCityAttackWindowMilli(i, city);
  // Without a record, or with a window of 0, there is no war. A begin of 1000000 and a window of
  // 600000 make it last until 1600000.
  return record && length > 0 && begin <= i.d.serverTime && i.d.serverTime <= begin + length;
}

bool isCityOwner(const DataEngine& i, std::string_view city) {
  FieldView owners = i.cities.cityXSON()[city]["ownerList3"];
  return std::ranges::any_of(owners, [&](FieldView owner) { return owner == i.d.uuid; });
}

bool isCityDefended(const DataEngine& i, std::string_view city) {
  // While armies fight here, the first of them tells the brotherhood; otherwise the city's own
  // record does.
  FieldView record = i.cities.cityXSON()[city], armies = record["battling"],
            ubid = (armies.Count() > 0 ? armies[0] : record)["ubid"];
  if (!ubid) return isCityOwner(i, city);  // not every server tells it
  return isPlayerInBrotherhood(i) && ubid == getUBID(i);
}

int getCityDeployRank(const DataEngine& i, std::string_view city) {
  FieldView scores = i.cities.cityXSON()[city]["battleScore"], own = scores[i.d.uuid];
  if (!own) return 0;
  // Equal scores share a place, as just the higher ones are counted: 50, 50 and 30 give the ranks
  // 1, 1 and 3.
  return 1 + static_cast<int>(std::ranges::count_if(
                 scores, [&](FieldView other) { return other["score"] > own["score"].GetNumber(); }));
}

Cost getCityDeployCost(const DataEngine& i, std::string_view city, const PerUnit<Value>& troops,
                       Value illusions) {
  BSONObject units = BSONObject::obj();
  for (size_t type = 0; type < kUnitTypes.size(); ++type)
    units[kUnitTypes[type]] = BSONObject{{"own", troops[type]}};
  FieldView db = i.d.db;
  Cost cost;
  for (const Lot& lot :
       deployPrice(db, db["gameSettings"], i.cities.cityData[city], units, illusions, i.d.serverTime))
    cost.add({*lot.good, lot.id, lot.amount});
  return cost;
}

Value getWWIllusionPrice(const DataEngine& i, const PerUnit<Value>& troops) {
  if (std::ranges::all_of(troops, [](Value number) { return number <= 0; })) return 0;
  // The whole cost is worked out for one illusion, then its gem lot is picked out. Without such a
  // lot the price is 0.
  Cost cost = getCityDeployCost(i, "", troops, 1);
  auto gems = std::ranges::find(cost.lots(), &good::gem, &Lot::good);
  return gems == cost.lots().end() ? 0 : gems->amount;
}

Refusal whyNotDeploy(const DataEngine& i, std::string_view city) {
  // The order decides which reason the player is told when several hold; time sand comes last.
  if (Value palaceLv = missingPalaceLv(i.d.db, i.d.db["gameSettings"]); palaceLv > 0)
    return {.reason = Refusal::locked, .key = "WWNeedPalace", .value = std::to_string(palaceLv)};
  if (!isCityAtWar(i, city)) return {.reason = Refusal::locked, .key = "AttackTimeMissed"};
  if (!isPlayerInBrotherhood(i)) return {.reason = Refusal::locked, .key = "AllianceMemberOnly"};
  if (Refusal why = i.battle.attacks.whyNotMarch()) return why;
  // With a price of 500 and 420 in hand he lacks 80. At 0 or less he has enough.
  Value lacks = getCityDeployTS(i, city) - i.d.db["playerInfo"]["timeSand"]["curPoints"].GetNumber();
  if (lacks > 0)
    return {.reason = Refusal::missing,
            .lacks = {{.good = &good::timeSand, .amount = lacks}},
            .key = "DeployPlayerTSHint"};
  return {};
}
