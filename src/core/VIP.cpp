/*
 * Derives the VIP level from the player's points and the settings, and from that level the perks,
 * the progress and the free bets. Only useVIPBet writes, and what it stores is the number of bets
 * left.
 */
#include "core/VIP.h"

#include "core/Band.h"
#include "core/ByLevel.h"
#include "core/Period.h"

namespace {

constexpr Period kBets{.until = "vipNextRefresh", .fresh = "{}"};

Value pointsOf(FieldView db) { return db["playerInfo"]["vip"]["currentPoints"].GetNumber(); }
Value pointsFor(FieldView db, int level) { return getVIPPerk(db, "points", level).GetNumber(); }

}  // namespace

int getVIPLevelByPoints(FieldView vip, Value points) {
  return std::clamp(bandOf(vip, "v", "points", points), 1, kMostVIP);
}

int getVIPLevel(FieldView db) { return getVIPLevelByPoints(db["gameSettings"]["vip"], pointsOf(db)); }

Value getVIPPointsToLevel(FieldView db, int targetLv) {
  return targetLv > kMostVIP ? 0 : std::max<Value>(0, pointsFor(db, targetLv) - pointsOf(db));
}

float getVIPProcess(FieldView db) {
  const int level = getVIPLevel(db);
  if (level == kMostVIP) return 1;
  // With 150 points between a level at 100 and the next at 300, this gives 50 / 200 = 0.25. The
  // highest level has returned before, as there is no next one to measure against.
  const Value from = pointsFor(db, level), to = pointsFor(db, level + 1);
  return clamp01(safeDivide(static_cast<float>(pointsOf(db) - from), static_cast<float>(to - from)));
}

FieldView getVIPPerk(FieldView db, std::string_view perk, int level) {
  return byLevel(db["gameSettings"]["vip"], "v", level)[perk];
}

FieldView getVIPPerk(FieldView db, std::string_view perk) { return getVIPPerk(db, perk, getVIPLevel(db)); }

Value getVIPBetLeft(FieldView db, Value now) {
  FieldView today = kBets.read(db["playerInfo"]["vip"], now);
  // Until a first bet is entered, the perk's full number counts: with 3 free bets, the first use
  // stores 2.
  return today ? today["vipBetLeft"].GetNumber() : getVIPPerk(db, vipPerk::vipBet).GetNumber();
}

bool useVIPBet(Field db, Value now) {
  const Value left = getVIPBetLeft(db, now);
  if (left < 1) return false;
  kBets.enter(db["playerInfo"]["vip"], now)["vipBetLeft"] = left - 1;
  return true;
}
