#include "server/Once.h"

#include "engine/Log.h"

// That is known for a day, and of the last request of its kind for good: it may have been under way while the game
// was not played.
std::function<BSONObject(Call&)> once(const Service& service, std::function<BSONObject(Call&)> work) {
  return inUse([&service, work = std::move(work)](Call& call) -> BSONObject {
    FieldView told = service.parameters.empty() ? FieldView(call.body) : call.body[service.parameters];
    std::string key = told["syncKey"].text();
    if (key.empty()) {
      call.realm.log.info(service.name, ": the client has to send a \"syncKey\" (server/Once.h)");
      return failed("TryLater");
    }
    Value now = call.realm.time.now();
    Field account = call.realm.store.change(record::account, call.uuid);
    account.AddField("asked", DataTree::obj());
    if (FieldView before = account["asked"][key]) return before["answer"];
    BSONObject answer = work(call);
    constexpr size_t kMost = 100;     // of each kind
    std::deque<std::string> earlier;  // the oldest first
    for (FieldView asked : FieldView(account)["asked"])
      if (asked["service"] == service.name) earlier.push_back(asked.key());
    for (; !earlier.empty(); earlier.pop_front()) {
      if (earlier.size() < kMost && account["asked"][earlier.front()]["time"] >= now - kDay) break;
      account["asked"].RemoveField(earlier.front());
    }
    account["asked"][key] = BSONObject{{"service", service.name}, {"time", now}, {"answer", answer}};
    return answer;
  });
}
