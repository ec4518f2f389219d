#include "server/BroRequests.h"

#include "core/BroRecord.h"
#include "server/Brotherhoods.h"
#include "server/Versions.h"

namespace {

constexpr Value kDay = 86'400'000;

}  // namespace

// That is known for a day, and of the last request of its kind for good: it may have been under way while the game
// was not played.
std::function<BSONObject(Call&)> once(const Service& service, std::function<BSONObject(Call&)> work) {
  return inUse([&service, work = std::move(work)](Call& call) -> BSONObject {
    FieldView told = service.parameters.empty() ? FieldView(call.body) : call.body[service.parameters];
    std::string key = told["syncKey"].text();
    if (key.empty()) return failed("BroNotAllowed");
    Value now = call.realm.time.now();
    Field account = call.realm.store.change(record::account, call.uuid);
    account.AddField("asked", DataTree::obj());
    if (FieldView before = account["asked"][key]) return before["answer"];
    BSONObject answer = work(call);
    std::vector<std::string> old;
    for (FieldView asked : FieldView(account)["asked"])
      if (asked["service"] == service.name && asked["time"] < now - kDay) old.push_back(asked.key());
    for (const std::string& gone : old) account["asked"].RemoveField(gone);
    account["asked"][key] = BSONObject{{"service", service.name}, {"time", now}, {"answer", answer}};
    return answer;
  });
}

void answerMembers(Realm& realm, const Service& service, const BroRight& right, std::string_view target,
                   BroWork work) {
  auto allowed = [&right, target, work = std::move(work)](Call& call) {
    std::string ubid = brotherhoods::of(call.realm, call.uuid), whom = call.body[target].text();
    FieldView record = call.realm.store.read(record::brotherhood, ubid);
    if (Refusal why = whyNot(right, record, call.uuid, whom)) return failed(why.key);
    return work(call, ubid, whom);
  };
  realm.services[service.name] = [asked = once(service, std::move(allowed))](Call& call) {
    brotherhoods::goOn(call.realm);
    BSONObject answer = asked(call);
    if (std::string ubid = brotherhoods::of(call.realm, call.uuid); !ubid.empty())
      answer["brotherhood"] = brotherhoods::shown(call.realm, ubid);
    return answer;
  };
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
