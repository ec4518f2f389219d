// Finds opponents for those who want to attack somebody.
#include "combat/Army.h"
#include "combat/Offer.h"
#include "server/Brotherhoods.h"
#include "server/Call.h"
#include "server/Examples.h"
#include "server/Features.h"
#include "server/MadeOpponents.h"
#include "server/Mail.h"
#include "server/Offers.h"
#include "server/Wanted.h"

namespace {

// At most two players are newly sought out for a request; made opponents fill the answer up to
// five.
constexpr int kPlayers = 2, kOpponents = 5;

// Players whose armies are worth half to one and a half times the asker's. Nobody attacks his own brotherhood.
bool isMatch(Call& call, const std::string& uuid, Value worth, std::string_view ubid) {
  Realm& realm = call.realm;
  if (uuid == call.uuid || offers::isShielded(realm, uuid) || offers::isHeld(realm, uuid, call.uuid) ||
      !hearsOfAttacks(realm, uuid) || (!ubid.empty() && brotherhoods::of(realm, uuid) == ubid))
    return false;
  // Asked last, because it is the slow question. For a worth of 10,000 the range is 5,000 to
  // 15,000. An asker worth 0 or 1 has the lower limit 0, so theirs > 0 is needed to keep out
  // players without an army.
  const Value theirs = offers::armyWorth(realm, uuid);
  return theirs > 0 && theirs >= worth / 2 && theirs <= worth + worth / 2;
}

// The nearest in honour, and those whom he has already: the last answer may have been lost. What somebody's army is
// worth by now takes long to find out, so nobody else is looked at.
std::vector<std::string> findPlayers(Call& call, FieldView asker) {
  Realm& realm = call.realm;
  settleExamples(realm);
  auto honorOf = [](FieldView player) { return player["battles"]["gloryMedals"].GetNumber(); };
  std::vector<std::pair<Value, std::string>> all;
  for (const std::string& uuid : realm.players.all())
    all.emplace_back(std::abs(honorOf(realm.store.read(record::player, uuid)) - honorOf(asker)), uuid);
  // Distance counts in both directions: for an asker with 300, players with 280 and 320 are
  // equally near. The stable sort leaves such ties in the order of players.all().
  std::ranges::stable_sort(all, {}, [](const auto& one) { return one.first; });

  const Value worth = calcArmyValue(asker["units"]);
  const std::string ubid = brotherhoods::of(realm, call.uuid);
  std::vector<std::string> found;
  int fresh = 0;
  for (const auto& [distance, uuid] : all) {
    const bool isNew = !offers::isShared(realm, call.uuid, battle::normal, uuid);
    // Not a break: players whom he has already can stand further down and still belong in the
    // answer.
    if (isNew && fresh == kPlayers) continue;
    // Whom he has just given back is not offered to him again in the same answer.
    if (std::ranges::any_of(call.body["playerUnlockList"], [&](FieldView id) { return id == uuid; }) ||
        !isMatch(call, uuid, worth, ubid))
      continue;
    found.push_back(uuid);
    if (isNew) ++fresh;
  }
  return found;
}

void release(Call& call, FieldView ids) {
  for (FieldView id : ids) offers::release(call.realm, call.uuid, id.text());
}

BSONObject getRandomMatch(Call& call) {
  Realm& realm = call.realm;
  // Comes before findPlayers, which asks the offers whom he still has.
  release(call, call.body["playerUnlockList"]);
  offers::prolong(realm, call.uuid, battle::normal, kOpponents);
  BSONObject asker = offers::standing(realm, call.uuid), opponents = BSONObject::obj();
  for (const std::string& uuid : findPlayers(call, asker)) {
    offers::hold(realm, call.uuid, battle::normal, uuid);
    opponents[uuid] = offeredPlayer(offers::standing(realm, uuid));
  }
  // Who wins often meets stronger ones.
  Value worth = calcArmyValue(asker["units"]), least = leastWorth(realm, asker),
        winRate = std::clamp<Value>(call.body["winRate"].GetNumber(), 0, 100);
  while (opponents.Count() < kOpponents) {
    // A winRate of 60 gives about 30 to 90 %; one of 10 would begin at -20, which is lifted to 20.
    // An asker's army of 40,000 at 75 % makes 30,000, unless leastWorth is higher.
    Value percent = std::max<Value>(20, realm.random.between(winRate - 30, winRate + 30));
    std::string id = madeOpponentID();
    opponents[id] = makeOpponent(realm, asker, std::max(least, safeMultiply(worth, percent) / 100));
    // A made opponent is drawn at random and is not among the realm's players, so his data is kept
    // with the offer; it could not be made a second time.
    offers::keep(realm, call.uuid, battle::normal, id, opponents[id]);
  }
  // Only after the loop: as a field of `opponents` it would be counted as one of the five.
  opponents["validUntil"] = realm.time.now() + offers::time;
  return {{"request", "success"}, {"oppPlayers", opponents}};
}

BSONObject unlockPlayers(Call& call) {
  release(call, call.body["playerUnlockList"]);
  return success();
}

BSONObject getTargetMatch(Call& call) {
  Realm& realm = call.realm;
  std::string urid = call.body["urid"].text(), uuid = call.body["targetUUID"].text();
  const bool isForBrotherhood = call.body["isBroRevenge"].b();
  // Revenge rests on a report: for the brotherhood an entry of the wanted list, otherwise one of
  // an attack on the player himself, which must have canRevenge. The target has to be the attacker
  // whom it names.
  FieldView entry = isForBrotherhood ? wanted::find(realm, call.uuid, urid) : defenseReport(call, urid);
  // Asked before the other conditions, so that a revenge already taken gets an answer of its own.
  if (isForBrotherhood && entry["broRevenged"].b()) return failed("BroRevengeTaken");
  bool canRevenge = isForBrotherhood || entry["canRevenge"].b();
  if (entry["attackerPlayerInfo"]["uuid"] != uuid || !canRevenge || !realm.players.isThere(uuid))
    return failed("notFound");
  BSONObject target = offeredPlayer(offers::standing(realm, uuid));
  target["targetUUID"] = uuid;
  target["isPlayerAttackable"] = !offers::isShielded(realm, uuid) && hearsOfAttacks(realm, uuid);
  target["validUntil"] = realm.time.now() + offers::time;
  if (isForBrotherhood) {
    target["isBroRevenge"] = true;
    target["broURID"] = urid;
  }
  // Who cannot be attacked now is still shown, with the flag false, but he is not held. The
  // brotherhood's hold also takes the urid, which ties it to the wanted entry.
  if (target["isPlayerAttackable"].b())
    isForBrotherhood ? offers::holdWanted(realm, call.uuid, uuid, urid)
                     : offers::hold(realm, call.uuid, battle::target, uuid);
  return {{"request", "success"}, {"urid", urid}, {"targetPlayer", target}};
}

}  // namespace

void addMatches(Realm& realm) {
  realm.services[service::getRandomMatch.name] = getRandomMatch;
  realm.services[service::unlockPlayers.name] = unlockPlayers;
  realm.services[service::getTargetMatch.name] = getTargetMatch;
}
