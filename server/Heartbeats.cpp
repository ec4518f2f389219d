// Keeps the clients' data and clocks in step.
#include "core/Good.h"
#include "core/Path.h"
#include "core/Upload.h"
#include "engine/Log.h"
#include "server/Call.h"
#include "server/Features.h"
#include "server/Mail.h"
#include "server/Spending.h"
#include "server/Versions.h"
#include "storage/Languages.h"

namespace {

FieldView accountOf(const Call& call) { return call.realm.store.read(record::account, call.uuid); }

// --- The answer

BSONObject battlesOf(Call& call) {
  BSONObject battles = call.player()["battles"];
  battles.RemoveField("defenseReports");  // the device has them
  battles["attackReports"] = newAttackReports(call);
  return battles;
}

void addSettings(Call& call, FieldView playerData, Field answer) {
  BSONObject settings = gameSettings(call.realm);
  FieldView worldWar = settings["worldWarSettings"];
  if (call.body["gameSettingsVersion"] != settings["version"].GetNumber())
    answer["newGameSettings"] = settings;
  else if (playerData["worldWarVersion"] != worldWar["worldWarVersion"].GetNumber())
    answer["playerUpdate"]["newWorldWarSettings"] = worldWar;
}

// With tables come the settings, whose hot fixes hold for the new ones too.
void addTables(Call& call, Field answer) {
  BSONObject tables = newTables(call.realm, call.uuid, call.body["playerData"]["serverTime"].GetNumber(),
                                answer["playerUpdate"]["serverTime"].GetNumber());
  if (tables.Count() == 0) return;
  answer["newTables"] = tables;
  answer["newGameSettings"] = gameSettings(call.realm);
}

void addTexts(Call& call, FieldView playerData, Field playerUpdate) {
  for (const Language& language : kLanguages) {
    FieldView known = playerData[language.version], texts = call.realm.tables["texts"][language.code];
    if (!known) continue;
    Value version = versionOf(call.realm, "texts." + std::string(language.code), texts);
    if (known == version) continue;
    playerUpdate[language.version] = version;
    playerUpdate[language.data] = DataTree::obj();  // without any, those that he has count no more
    if (texts) playerUpdate[language.data] = texts;
  }
}

// The server counts the honour: the device tells what each payment has taken, and 0 once that was given back. Nobody
// gets back more than he had.
void takeHonor(Field player, FieldView spentBefore) {
  std::set<std::string> counted;
  for (Field spent : player["playerInfo"]["spentHonor"]) {
    if (!counted.insert(spent.key()).second) continue;
    Field all = numberAt(player, good::honor.path);
    const Value had = safeAdd(all.GetNumber(), std::max<Value>(0, spentBefore[spent.key()].GetNumber()));
    spent.SetNumber(std::clamp<Value>(spent.GetNumber(), 0, std::max<Value>(0, had)));
    all.SetNumber(had - spent.GetNumber());
  }
}

// Keeps what the device tells. False: his data would be too large with it, and stay as they were.
bool keepUpload(Call& call) {
  const BSONObject before = call.player();
  Field player = call.changePlayer();
  storeUpload(player, call.body["playerData"], call.realm.tables["newPlayer"]);
  takeHonor(player, before["playerInfo"]["spentHonor"]);
  if (call.realm.store.fits(record::player, call.uuid)) return true;
  player.Set(before);
  return false;
}

// Members change their brotherhood by requests of its own (BroRequests.h). What is marked here in their place gets lost.
void tellWhatIsNotTaken(Call& call) {
  for (auto [name, value] : call.body["brotherhoodData"])
    if (name.starts_with("with") && value.b())
      call.realm.log.info("heartbeat: nothing is taken of brotherhoodData, which came ", name);
}

// Keeps what the device tells, and tells it what is new.
BSONObject exchange(Call& call) {
  const bool signsIn = call.body.HasField("heartbeatInitSession");  // nobody is kept from that
  if (!keepUpload(call) && !signsIn) return failed("tooMuchData");
  Field player = call.changePlayer(), playerInfo = player["playerInfo"];
  FieldView playerData = call.body["playerData"];
  int64_t now = call.realm.time.now();
  tellWhatIsNotTaken(call);
  // A device whose clock is ahead must not seem to be newer than what it tells later. Each one's is, once the server
  // has started with its own behind.
  for (const char* time : {"lastServerTime", "serverTime"})
    playerInfo[time] = std::min<Value>(now, playerInfo[time].GetNumber());
  noteAnswer(call.realm, call.uuid, playerData["serverTime"].GetNumber(), now);
  for (const auto& bring : call.realm.heartbeatDues) bring(call);

  BSONObject answer = success();
  answer["playerUpdate"] = BSONObject{{"serverTime", now},
                                      {"ubid", player["interact"]["ubid"].text()},
                                      {"gloryMedals", player["battles"]["gloryMedals"].GetNumber()},
                                      {"battles", DataTree::obj()},
                                      {"newFriendRequest", false},
                                      {"newFriendGift", false}};
  deliverMail(call, playerData, answer["playerUpdate"]);
  answer["playerUpdate"]["battles"] = battlesOf(call);
  addSettings(call, playerData, answer);
  addTexts(call, playerData, answer["playerUpdate"]);
  for (const auto& add : call.realm.heartbeatParts) add(call, answer);
  return answer;
}

// --- Heartbeats

// Whether something newer is known: the player has played on another device since this one was last in step, or
// somebody sends an old heartbeat again. A device that was left on has a late `lastServerTime` all the same; but
// it got no answer after the other had signed in.
bool isOutdated(FieldView player, FieldView playerData) {
  FieldView known = player["playerInfo"], lastAnswer = playerData["serverTime"];
  return playerData["lastServerTime"] < known["lastServerTime"].GetNumber() ||
         (lastAnswer && lastAnswer < known["serverTime"].GetNumber());
}

BSONObject heartbeatInit(Call& call) {
  if (accountOf(call)["resync"].b() || isOutdated(call.player(), call.body["playerData"]))
    return {{"needResync", true}};
  call.realm.store.change(record::account, call.uuid)["session"] = call.session.id;
  BSONObject answer = exchange(call);
  addTables(call, answer);
  return answer;
}

BSONObject heartbeat(Call& call) {
  if (accountOf(call)["session"] != call.session.id) return failed("multiLogin");
  if (accountOf(call)["resync"].b() || isOutdated(call.player(), call.body["playerData"]))
    return {{"needResync", true}};
  return exchange(call);
}

// --- What is told at once

// Nobody earns by paying: what is below 0 in such a record only the server brings.
BSONObject uploadSyncData(Call& call) {
  if (std::ranges::any_of(spentLots(call.body["reduceData"]), [](const Lot& lot) { return lot.amount < 0; }))
    return failed("verificationFailed");
  reduce(call, call.body["syncKey"].text(), call.body["reduceData"]);
  return success();
}

BSONObject updateGem(Call& call) {
  const bool isSpent = call.body.HasField("syncKey");
  if (call.body[isSpent ? "usedGem" : "gem"] < 0) return failed("verificationFailed");
  if (isSpent)
    reduce(call, call.body["syncKey"].text(), BSONObject{{"usedGem", call.body["usedGem"]}});
  else
    call.changePlayer()["playerInfo"]["gem"] = call.body["gem"].GetNumber();
  return success();
}

// A service that stores one number.
auto store(std::string_view path, std::string_view from) {
  return [=](Call& call) {
    putAt(call.changePlayer(), path, call.body[from].GetNumber());
    return success();
  };
}

}  // namespace

void addHeartbeats(Realm& realm) {
  realm.services[service::heartbeatInit.name] = heartbeatInit;
  realm.services[service::heartbeat.name] = heartbeat;
  realm.services[service::uploadSyncData.name] = inUse(uploadSyncData);
  realm.services[service::updateGem.name] = inUse(updateGem);
  realm.services[service::updateVIPPoints.name] =
      inUse(store("playerInfo.vip.currentPoints", "currentPoints"));
  realm.services[service::updateTimesand.name] = inUse(store("playerInfo.timeSand.curPoints", "newTime"));
  realm.console.add("resync", "resync NAME: the player's device fetches his data, after you have edited them",
                    [&realm](std::string_view name) -> std::string {
                      std::string uuid = realm.players.find(name);
                      if (uuid.empty()) return "There is no player \"" + std::string(name) + "\"";
                      realm.store.readAgain(record::player, uuid);
                      if (!realm.store.read(record::player, uuid))
                        return std::string(name) + "'s data can't be read: the line above tells why";
                      realm.store.change(record::account, uuid)["resync"] = true;
                      if (realm.store.isOlderCopy(record::player, uuid))
                        return std::string(name) +
                               " fetches his data as they were before your edit: mend players/" + uuid +
                               "/player.json.damaged, name it player.json, and type resync again";
                      return std::string(name) + " fetches everything with the next heartbeat";
                    });
}
