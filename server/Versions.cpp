/*
 * Decides what a device gets anew by comparing MD5 sums of the content with those in the store.
 * Settings carry version numbers that rise with their content; tables are compared one by one with
 * the note in the player's account. noteAnswer has to run before newTables: it strikes out a note
 * that no longer holds, and newTables then finds none and gives all tables.
 */
#include "server/Versions.h"

#include "core/DeviceTables.h"
#include "server/Realm.h"
#include "storage/Packing.h"

Value versionOf(Realm& realm, const std::string& name, FieldView content) {
  constexpr std::string_view kRecord = "versions";
  std::string md5 = packing::md5(content.Print());
  FieldView known = realm.store.read(kRecord)[name];
  if (known["md5"] == md5) return known["version"].GetNumber();
  // With 100 known and the clock at 1700 it becomes 1700; another change within that second gives
  // 1701.
  Value version = std::max(known["version"].GetNumber() + 1, realm.time.now() / kSecond);
  realm.store.change(kRecord)[name] = BSONObject{{"md5", md5}, {"version", version}};
  return version;
}

BSONObject gameSettings(Realm& realm) {
  BSONObject settings = realm.tables["battleSettings"];
  settings.Merge(realm.tables["kingSettings"]);
  settings.Merge(realm.tables["gameSettings"]);
  Field worldWar = settings["worldWarSettings"];
  worldWar["worldWarVersion"] = versionOf(realm, "worldWarSettings", worldWar);
  // The sum is taken before the field is set, so the number doesn't count in itself.
  settings["version"] = versionOf(realm, "gameSettings", settings);
  return settings;
}

BSONObject newTables(Realm& realm, std::string_view uuid, Value lastAnswer, Value now) {
  FieldView had = realm.store.read(record::account, uuid)["tables"];
  // Tables sent at 500 have arrived if the device's last answer is from 500 or later. With 400
  // they were lost, and all go again.
  const bool arrived = had && had["time"] <= lastAnswer;
  BSONObject all{{"time", now}}, news = BSONObject::obj();
  for (const std::string& name : deviceTables()) {
    FieldView table = realm.tables[name];
    if (!table) continue;
    all[name] = packing::md5(table.Print());
    if (!arrived || had[name] != all[name]) news[name] = table;
  }
  if (news.Count() > 0) realm.store.change(record::account, uuid)["tables"] = all;
  return news;
}

// With his data, which a heartbeat saves in any case. Earlier versions have left it in the account.
void noteAnswer(Realm& realm, std::string_view uuid, Value lastAnswer, Value now) {
  Field player = realm.store.change(record::player, uuid);
  FieldView account = realm.store.read(record::account, uuid);
  const Value answered = std::max(player["answered"].GetNumber(), account["answered"].GetNumber());
  if (answered < lastAnswer && account.HasField("tables"))
    realm.store.change(record::account, uuid).RemoveField("tables");
  player["answered"] = now;
}
