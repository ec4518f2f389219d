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

constexpr int kPlayers = 2, kOpponents = 5;

struct Candidate {
  std::string uuid;
  Value distance = 0;  // in honour
};

// Players whose armies are worth half to one and a half times the asker's, nearest in honour. Nobody attacks his
// own brotherhood.
std::vector<Candidate> findPlayers(Call& call, FieldView asker) {
  Realm& realm = call.realm;
  settleExamples(realm);
  Value worth = calcArmyValue(asker["units"]), honor = asker["battles"]["gloryMedals"].GetNumber();
  const std::string ubid = brotherhoods::of(realm, call.uuid);
  std::vector<Candidate> found;
  for (const std::string& uuid : realm.players.all()) {
    Value theirs = offers::armyWorth(realm, uuid);
    if (theirs == 0 || theirs < worth / 2 || theirs > worth + worth / 2) continue;
    if (uuid == call.uuid || offers::isShielded(realm, uuid) || offers::isHeld(realm, uuid, call.uuid) ||
        !hearsOfAttacks(realm, uuid))
      continue;
    if (!ubid.empty() && brotherhoods::of(realm, uuid) == ubid) continue;
    FieldView his = realm.store.read(record::player, uuid)["battles"]["gloryMedals"];
    found.push_back({uuid, std::abs(his.GetNumber() - honor)});
  }
  std::ranges::stable_sort(found, {}, &Candidate::distance);
  return found;
}

void release(Call& call, FieldView ids) {
  for (FieldView id : ids) offers::release(call.realm, call.uuid, id.text());
}

BSONObject getRandomMatch(Call& call) {
  Realm& realm = call.realm;
  FieldView passed = call.body["playerUnlockList"];
  release(call, passed);
  offers::prolong(realm, call.uuid, battle::normal, kOpponents);
  BSONObject asker = offers::standing(realm, call.uuid), opponents = BSONObject::obj();
  int found = 0;
  for (const Candidate& one : findPlayers(call, asker)) {
    if (std::ranges::any_of(passed, [&](FieldView id) { return id == one.uuid; })) continue;
    // Those whom he has already he gets again: the last answer may have been lost.
    bool isNew = !offers::find(realm, call.uuid, battle::normal, one.uuid);
    if (isNew && found++ >= kPlayers) continue;
    offers::hold(realm, call.uuid, battle::normal, one.uuid);
    opponents[one.uuid] = offeredPlayer(offers::standing(realm, one.uuid));
  }
  // Who wins often meets stronger ones.
  Value worth = calcArmyValue(asker["units"]), least = leastWorth(realm, asker),
        winRate = std::clamp<Value>(call.body["winRate"].GetNumber(), 0, 100);
  while (opponents.Count() < kOpponents) {
    Value percent = std::max<Value>(20, realm.random.between(winRate - 30, winRate + 30));
    std::string id = madeOpponentID();
    opponents[id] = makeOpponent(realm, asker, std::max(least, safeMultiply(worth, percent) / 100));
    offers::keep(realm, call.uuid, battle::normal, id, opponents[id]);
  }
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
  FieldView entry = isForBrotherhood ? wanted::find(realm, call.uuid, urid) : defenseReport(call, urid);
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
