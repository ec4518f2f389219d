// What players do for the council of their nation. Each goes by his own nation and brotherhood, whatever his
// request names, and sees how things stand afterwards.
#include "core/Council.h"

#include "server/BroRequests.h"
#include "server/Brotherhoods.h"
#include "server/Councils.h"
#include "server/Features.h"
#include "server/Once.h"
#include "server/Spending.h"
#include "server/Versions.h"

namespace {

using councils::nationOf;
// The council in the wrapping that the checks of core/Council.h are given. councils::shown brings
// it up to date first, so they judge the present term.
BSONObject known(const Call& call) { return {{"councils", councils::shown(call.realm, nationOf(call))}}; }

// The game has drawn the gems that it brings.
BSONObject payRespect(Call& call) {
  BSONObject settings = gameSettings(call.realm);
  Value now = call.realm.time.now(), price = getCouncilRespectPrice(call.player());
  // The number comes from the request, so it is held between 0 and maxCouncilGem.
  Value gems = std::clamp<Value>(call.body["gem"].GetNumber(), 0, settings["maxCouncilGem"].GetNumber());
  // The pause is tested before pay, so somebody who comes too early is not charged.
  if (now < call.player()["playerInfo"]["councilTributeUntil"].GetNumber() ||
      !pay(call, call.body["syncKey"].text(), {{&good::money, "", price}}))
    return failed("TryLater");
  Value pause = settings["constControl"]["COUNCIL_TRIBUTE_CD"].GetNumber();
  Field playerInfo = call.changePlayer()["playerInfo"];
  playerInfo["councilTributeUntil"] = now + safeMultiply(pause, kHour);
  playerInfo["gem"].IncNumber(gems);
  councils::payRespect(call.realm, nationOf(call));
  return success();
}

BSONObject donate(Call& call, const std::string& ubid, const std::string&) {
  Value count = call.body["count"].GetNumber();
  if (!isBrotherhoodInCouncil(known(call), ubid)) return failed("SCDonateBroNotIn");
  // A count of 0 or less is turned away before the treasury is touched; a negative one must never
  // reach it as a price.
  if (count <= 0 ||
      !payFromTreasury(brotherhoods::change(call.realm, ubid), {{good::broCivilizationRes, count}}))
    return failed("TryLater");
  councils::donate(call.realm, nationOf(call), ubid, count);
  return success();
}

BSONObject activatePolicy(Call& call, const std::string& ubid, const std::string&) {
  BSONObject council = known(call);
  int policy = policyNumber(call.body["policyID"].text());
  if (!hasFirstSeat(council, ubid)) return failed("PolicyLeaderHint");
  // 0 means that policyID named no policy, and it has to be ruled out before the other checks use
  // the number.
  if (policy == 0 || !getCouncilPolicyRequireCheck(council, policy) ||
      !isCouncilPolicyOpen(council, policy, call.realm.time.now()))
    return failed("TryLater");
  councils::enact(call.realm, nationOf(call), policy);
  return success();
}

// What each player was last told, and when. A heartbeat says which answer it has.
struct Told {
  size_t stamp = 0;
  Value time = 0;
};

void addNews(Call& call, Field answer, Told& told) {
  BSONObject council = councils::shown(call.realm, nationOf(call));
  if (!council) return;
  size_t stamp = council.GetHashCode();
  bool isStart = call.body["serviceClass"] == service::heartbeatInit.serviceClass;
  // Nothing is sent if the council is the same and the game has an answer at least as late as the
  // one that brought it. Told at 1000, a game that reports 900 has missed that answer and gets the
  // council again.
  if (!isStart && told.stamp == stamp && call.body["playerData"]["serverTime"] >= told.time) return;
  told = {stamp, call.realm.time.now()};
  answer["councilUpdate"] = council;
}

}  // namespace

void addCouncil(Realm& realm) {
  realm.services[service::payRespectToCouncil.name] = once(service::payRespectToCouncil, payRespect);
  answerMembers(realm, service::donateCivToCouncil, bro::donateToCouncil, "", donate);
  answerMembers(realm, service::councilActivatePolicy, bro::enact, "", activatePolicy);
  // Wraps the three services, so it has to come after they are registered. Each answer, also a
  // failed one, then carries the council as it is once the work is done.
  for (const Service* service :
       {&service::payRespectToCouncil, &service::donateCivToCouncil, &service::councilActivatePolicy}) {
    auto& work = realm.services[service->name];
    work = [work = std::move(work)](Call& call) {
      BSONObject answer = work(call);
      answer["councils"] = councils::shown(call.realm, nationOf(call));
      return answer;
    };
  }
  // The map is shared by all copies of this function and lives in memory only: after a restart
  // each player is told anew.
  realm.heartbeatParts.push_back(
      [told = std::make_shared<std::map<std::string, Told>>()](Call& call, Field answer) {
        addNews(call, answer, (*told)[call.uuid]);
      });
}
