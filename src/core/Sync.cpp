#include "core/Sync.h"

#include "core/Accounts.h"
#include "core/Ask.h"
#include "storage/Database.h"

RoutineOf<Sync::Outcome> Sync::heartbeatInit() { return send(service::heartbeatInit); }
RoutineOf<Sync::Outcome> Sync::heartbeat() { return send(service::heartbeat); }

RoutineOf<Sync::Outcome> Sync::send(const Service& service) {
  BSONObject playerData{{"lastServerTime", i_.d.db["playerInfo"]["lastServerTime"]}};
  BSONObject body{{"playerData", std::move(playerData)}};
  auto answer = co_await ask(i_, service, std::move(body));
  if (!answer) co_return Outcome::stopped;
  i_.d.timer = 0;
  if (answer->HasField("needResync")) co_return Outcome::resync;
  if ((*answer)["request"] != "success") {
    i_.accounts.showErrorInfo(*answer);
    co_return Outcome::refused;
  }
  apply(*answer);
  co_return Outcome::answered;
}

void Sync::apply(FieldView answer) {
  i_.d.serverTime = answer["playerUpdate"].at("serverTime").GetNumber();
  i_.d.db["playerInfo"]["serverTime"] = i_.d.serverTime;
  i_.d.syncLocalDB();
}

void Sync::frameUpdate(double dt) {
  part_ += dt * 1000;
  Value whole = truncWhole(part_);
  part_ -= static_cast<double>(whole);
  i_.d.serverTime += whole;
}
