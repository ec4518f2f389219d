// What members ask for when their brotherhood fights another one, or avenges them.
#include "core/BroWar.h"
#include "server/BroRequests.h"
#include "server/BroWars.h"
#include "server/Brotherhoods.h"
#include "server/Features.h"
#include "server/Wanted.h"

namespace {

BSONObject search(Call& call, const std::string& ubid, const std::string&) {
  wars::search(call.realm, ubid);
  return success();
}

BSONObject findMembers(Call& call) {
  brotherhoods::goOn(call.realm);
  FieldView record = call.realm.store.read(record::brotherhood, brotherhoods::of(call.realm, call.uuid));
  BSONObject answer;
  if (Refusal why = broWar::whyNotAttack(record, call.uuid, call.realm.time.now())) {
    answer = failed(why.key);
  } else {
    answer = success();
    answer["oppPlayers"] = wars::offer(call.realm, call.uuid);
  }
  tellBrotherhood(call, answer);
  return answer;
}

BSONObject tellStatus(Call& call) {
  brotherhoods::goOn(call.realm);
  if (brotherhoods::of(call.realm, call.uuid).empty()) return failed("BroNotAllowed");
  BSONObject answer = success();
  tellBrotherhood(call, answer);
  return answer;
}

BSONObject post(Call& call, const std::string& ubid, const std::string&) {
  FieldView report = call.body[service::brotherhoodWantedRequest.parameters];
  return wanted::post(call, ubid, report["urid"].text()) ? success() : failed("BroNotAllowed");
}

}  // namespace

void addBrotherhoodWar(Realm& realm) {
  answerMembers(realm, service::getRandomBrotherhoodMatch, bro::startWar, "", search);
  answerMembers(realm, service::brotherhoodWantedRequest, bro::post, "", post);
  realm.services[service::getRandomBrotherhoodMemberMatch.name] = inUse(findMembers);
  realm.services[service::brotherhoodWarStatusCheck.name] = tellStatus;
  // The server fights itself: nothing changes on a client's word.
  realm.services[service::updateBrotherhoodBattleHandle.name] = [](Call&) { return success(); };
}
