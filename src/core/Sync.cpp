#include "core/Sync.h"

#include "core/Accounts.h"
#include "core/Ask.h"
#include "net/RemoteDatabaseX.h"
#include "storage/Database.h"

Sync::Sync(DataEngine& i) : SyncMarks(i.d.db), i_(i) {}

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

void Sync::updateGem(std::string syncKey, Value usedGem) {
  BSONObject body{{"gem", i_.d.db["playerInfo"]["gem"]}, {"syncKey", syncKey}, {"usedGem", usedGem}};
  i_.r.request(service::updateGem, std::move(body));
}

void Sync::uploadSyncData(std::string syncKey, BSONObject reduceData) {
  i_.r.request(service::uploadSyncData, {{"syncKey", syncKey}, {"reduceData", reduceData}});
}

void Sync::updateVIPPoints() {
  i_.r.request(service::updateVIPPoints, {{"currentPoints", i_.d.db["playerInfo"]["vip"]["currentPoints"]}});
}
