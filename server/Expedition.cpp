// Finds opponents for an expedition.
#include "server/Call.h"
#include "server/Features.h"
#include "server/MadeOpponents.h"

namespace {

// Answers with five opponents made from one model, which is recruited for the player's barrack
// level. They differ in the share of his maxPoints that makeOpponent gets: with 2000 these are
// 200, 300, 400, 500 and 600.
BSONObject getExpeditionMatch(Call& call) {
  BSONObject model = recruit(call.realm, call.player()["buildings"]["barrackLv"].GetNumber());
  BSONObject opponents = BSONObject::obj();
  const Value store = call.player()["playerInfo"]["money"]["maxPoints"].GetNumber();
  for (Value percent : {10, 15, 20, 25, 30}) {
    // Multiplying first keeps small stores from vanishing: 99 at 10 percent is 990 / 100 = 9,
    // while 99 / 100 would already be 0.
    BSONObject opponent = makeOpponent(call.realm, model, safeMultiply(store, percent) / 100);
    opponent["battling"] = false;
    opponent["battleUntil"] = 0;
    opponent["battleFinished"] = false;
    opponent["battleResult"] = 0;
    opponents[madeOpponentID()] = opponent;
  }
  BSONObject answer = success();
  answer["oppPlayers"] = opponents;
  return answer;
}

}  // namespace

void addExpedition(Realm& realm) { realm.services[service::getExpeditionMatch.name] = getExpeditionMatch; }
