/*
 * Checks a heartbeat's answer and then works it into the player's data, part by part.
 * applyHeartbeat runs check before the first write, so an answer that lacks a needed field throws
 * while the data are still untouched. After that come new tables, the clock, the player's own
 * record, the brotherhood, the councils and the settings, with syncLocalDB at the end, when all of
 * it is in place. Much of the player's record goes through setNew and replace, which leave equal
 * fields alone.
 */
#include "core/HeartbeatAnswer.h"

#include "core/BattleReports.h"
#include "core/BroRecord.h"
#include "core/DefenseReports.h"
#include "core/DeviceTables.h"
#include "core/Messages.h"
#include "core/Path.h"
#include "core/Sync.h"
#include "engine/Platform.h"
#include "storage/Database.h"
#include "storage/GameSettings.h"
#include "storage/Languages.h"
#include "storage/LngManager.h"

namespace {

void check(FieldView answer) {
  FieldView update = answer.at("playerUpdate");
  for (const char* name :
       {"serverTime", "battles", "newBattles", "newFriendRequest", "newFriendGift", "newMsg"})
    std::ignore = update.at(name);
  // A list is demanded where its flag is set, because applyPlayer reads it just then. With newMsg
  // false, messages may be missing.
  for (auto [flag, list] : {std::pair("newFriendRequest", "friendRequests"),
                            std::pair("newFriendGift", "friendGifts"), std::pair("newMsg", "messages")})
    if (update[flag].b()) std::ignore = update.at(list);
}

// What is equal is left alone: reports and mail are long, and a change would save them all.
void setNew(Field record, std::string_view name, FieldView news) {
  // A missing field means no news, not an empty value, so the record keeps what it has.
  if (news && record[name] != news) record[name] = news;
}

// The server's record takes the place of the own one, but for what only the player's device knows.
void replace(Field own, FieldView news, std::initializer_list<std::string_view> kept) {
  // A kept name protects a field that the own record already has. If it is lacking there, the
  // server's value comes in.
  auto isKept = [&](const std::string& name) {
    return std::ranges::find(kept, name) != kept.end() && own.HasField(name);
  };
  // Names are gathered first, so that no field is removed from the record while the loop still
  // walks it.
  std::vector<std::string> gone;
  for (auto [name, member] : FieldView(own))
    if (!news[name] && !isKept(name)) gone.push_back(name);
  for (const std::string& name : gone) own.RemoveField(name);
  for (auto [name, member] : news)
    if (!isKept(name)) setNew(own, name, member);
}

void addNew(Field interact, std::string_view list, FieldView news) {
  interact.AddField(list, DataTree::obj());
  for (auto [name, entry] : news) interact[list].AddField(name, entry);
}

void applyTexts(DataEngine& i, FieldView update) {
  for (const Language& language : kLanguages)
    if (FieldView version = update[language.version])
      putAt(i.d.db, "playerInfo.lngVersions.#", version, language.version);
  for (const Language& language : kLanguages)
    if (FieldView texts = update[language.data]) i.lng.updateLngData(language.code, texts);
}

void applyPlayer(DataEngine& i, FieldView update) {
  Field db = i.d.db, interact = db["interact"], battles = db["battles"];
  setNew(interact, "ubid", update["ubid"]);
  // The attack reports are set aside before replace sees the record. A player without
  // attackReports would otherwise get the server's list whole, with isBrought never asked.
  BSONObject record = update["battles"], attackReports = record["attackReports"];
  record.RemoveField("attackReports");
  // During a battle his new honour would tell how it ends.
  bool isBattling = battles["matchBattling"].b();
  // In a battle his own medals go into the server's record, so replace finds them equal and leaves
  // them.
  if (FieldView medals = isBattling ? FieldView(battles["gloryMedals"]) : update["gloryMedals"])
    record["gloryMedals"] = medals;
  replace(battles, record,
          {"matchBattling", "matchBattlingTime", "matchBattlingUntil", "attackReports", "defenseReports",
           "aiNextAvaiable", "aiBattleCount", "battleCount", "maxAtkTimes", "nextTimeTravel"});
  for (FieldView report : FieldView(attackReports))
    if (isBrought(report)) i.platform.guard("attack report", [&] { fileAttackReport(db, report); });
  applyDefenseReports(i, update["newBattles"]);
  if (update["newFriendRequest"].b()) addNew(interact, "friendRequests", update["friendRequests"]);
  if (update["newFriendGift"].b()) addNew(interact, "friendGifts", update["friendGifts"]);
  if (update["newMsg"].b()) takeMessages(i, update["messages"]);
  setNew(interact, "invited", update["invited"]);
  setNew(db["gameSettings"], "worldWarSettings", update["newWorldWarSettings"]);
  applyTexts(i, update);
  i.sync.trimSyncKeys();
}

void applyBrotherhood(DataEngine& i, FieldView answer) {
  // If both come at once, the whole data go in first and the update is laid over them.
  if (FieldView whole = answer["newBrotherhoodData"]) installBroData(i, whole);
  FieldView update = answer["brotherhoodUpdate"];
  if (update["request"] == "success") replaceBroData(i, update["brotherhood"]);
}

}  // namespace

void applyHeartbeat(DataEngine& i, FieldView answer) {
  check(answer);
  // First of all: once the clock has its answer, the server counts them as here.
  if (FieldView tables = answer["newTables"]) {
    installTables(i.d.db, tables);
    i.d.db.setAllWritable();
  }
  FieldView time = answer["playerUpdate"]["serverTime"];
  i.sync.setClock(time.GetNumber());
  i.d.db["playerInfo"]["serverTime"] = time;
  applyPlayer(i, answer["playerUpdate"]);
  applyBrotherhood(i, answer);
  setNew(i.d.db, "councils", answer["councilUpdate"]);
  // This replaces the settings whole, after applyPlayer put worldWarSettings into the old ones, so
  // what the new settings say wins.
  if (FieldView settings = answer["newGameSettings"]) {
    i.platform.log.info("获得新的GameSettings数据");
    i.d.db["gameSettings"] = settings;
    i.gameSettings.checkHotfix();
    i.sync.newSettings();
  }
  i.d.syncLocalDB();
}
