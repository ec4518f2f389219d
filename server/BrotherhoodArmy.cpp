// What members ask for the army of their brotherhood. Its prices and rules are the server's own: of what a request
// tells only the order counts.
#include "core/BroArmy.h"
#include "server/BroRequests.h"
#include "server/Brotherhoods.h"
#include "server/Features.h"

namespace {

BSONObject answerTo(const BroChange& change) { return change.why ? failed("BroNotAllowed") : success(); }

BSONObject train(Call& call, const std::string& ubid, const std::string&) {
  PerUnit<Value> order = broTrainOrder(call.body[service::brotherhoodTrain.parameters]);
  return answerTo(broTrain(brotherhoods::change(call.realm, ubid), tablesOf(call.realm), order));
}

BSONObject upgradeBarrack(Call& call, const std::string& ubid, const std::string&) {
  Field record = brotherhoods::change(call.realm, ubid);
  // Who has asked for a level that is there by now doesn't want the one after it.
  FieldView level = call.body[service::brotherhoodBarrackUpgrade.parameters]["newLv"];
  if (level && level <= record["barrackLv"].GetNumber()) return failed("BroNotAllowed");
  return answerTo(upgradeBroBarrack(record, tablesOf(call.realm), call.realm.tables["Barrack"]));
}

BSONObject activateScroll(Call& call, const std::string& ubid, const std::string&) {
  FieldView told = call.body[service::brotherhoodActivateScroll.parameters];
  std::string scroll = told[told["type"] == "scroll" ? "scrollIndex" : "compoundScrollIndex"].text();
  return answerTo(useBroScroll(brotherhoods::change(call.realm, ubid), tablesOf(call.realm), scroll));
}

BSONObject borrow(Call& call, const std::string& ubid, const std::string&) {
  const BroLoan loan{call.body["unitType"].text(), call.body["amount"].GetNumber()};
  const BSONObject tables = tablesOf(call.realm);
  Field record = brotherhoods::change(call.realm, ubid);
  if (Refusal why = whyNotLend(record, call.player(), tables, loan)) return failed(why.key);
  BSONObject answer = success();
  answer["broArmy"] =
      lendBroUnits(record, tables, loan, call.realm.players.name(call.uuid), call.realm.time.now());
  call.changePlayer()["units"]["broArmy"] = answer["broArmy"];
  return answer;
}

}  // namespace

void addBrotherhoodArmy(Realm& realm) {
  answerMembers(realm, service::brotherhoodTrain, bro::train, "", train);
  answerMembers(realm, service::brotherhoodBarrackUpgrade, bro::raise, "", upgradeBarrack);
  answerMembers(realm, service::brotherhoodActivateScroll, bro::activate, "", activateScroll);
  answerMembers(realm, service::brotherhoodBorrowUnits, bro::borrow, "", borrow);
}
