/*
 * Puts the same frame around each request that members make for their brotherhood, and helps the
 * work inside it to pay and to read tables. Brotherhoods are played on first; then comes the check
 * of the right and, if it passes, the work. The record goes into the answer last, so that even a
 * refusal shows the current state.
 */
#include "server/BroRequests.h"

#include "core/BroRecord.h"
#include "server/Brotherhoods.h"
#include "server/Once.h"
#include "server/Versions.h"

void answerMembers(Realm& realm, const Service& service, const BroRight& right, std::string_view target,
                   BroWork work) {
  // right is held by reference and target as a view, so what they refer to must outlive the
  // service.
  auto allowed = [&right, target, work = std::move(work)](Call& call) {
    std::string ubid = brotherhoods::of(call.realm, call.uuid), whom = call.body[target].text();
    FieldView record = call.realm.store.read(record::brotherhood, ubid);
    if (Refusal why = whyNot(right, record, call.uuid, whom)) return failed(why.key);
    return work(call, ubid, whom);
  };
  realm.services[service.name] = [asked = once(service, std::move(allowed))](Call& call) {
    brotherhoods::goOn(call.realm);
    BSONObject answer = asked(call);
    tellBrotherhood(call, answer);
    return answer;
  };
}

void tellBrotherhood(Call& call, Field answer) {
  if (std::string ubid = brotherhoods::of(call.realm, call.uuid); !ubid.empty())
    answer["brotherhood"] = brotherhoods::shown(call.realm, ubid);
}

bool payFromTreasury(Field brotherhood, const Cost& cost) {
  if (lackingIn(brotherhood, cost)) return false;
  takeFrom(brotherhood, cost);
  return true;
}

BSONObject tablesOf(Realm& realm) {
  BSONObject tables{{"gameSettings", gameSettings(realm)}};
  for (const char* name : {"Scrolls", "CompoundScrolls", "items", "Units"}) tables[name] = realm.tables[name];
  return tables;
}
