#include "server/Versions.h"

#include "server/Realm.h"
#include "storage/Packing.h"

Value versionOf(Realm& realm, const std::string& name, FieldView content) {
  if (content.Count() == 0) return 0;
  constexpr std::string_view kRecord = "versions";
  std::string md5 = packing::md5(content.Print());
  FieldView known = realm.store.read(kRecord)[name];
  if (known["md5"] == md5) return known["version"].GetNumber();
  Value version = known["version"].GetNumber() + 1;
  realm.store.change(kRecord)[name] = BSONObject{{"md5", md5}, {"version", version}};
  return version;
}

BSONObject gameSettings(Realm& realm) {
  BSONObject settings = realm.tables["battleSettings"];
  settings.Merge(realm.tables["kingSettings"]);
  settings.Merge(realm.tables["gameSettings"]);
  Field worldWar = settings["worldWarSettings"];
  worldWar["worldWarVersion"] = versionOf(realm, "worldWarSettings", worldWar);
  settings["version"] = versionOf(realm, "gameSettings", settings);
  return settings;
}
