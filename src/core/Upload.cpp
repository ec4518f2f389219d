/*
 * Builds the bodies that report a player's and a brotherhood's state, and writes a received player
 * body back into a player's data. One table names the plain fields and where they lie; building
 * and storing both walk it, as they both walk the tables of marks and sections, so the two
 * directions agree on names and paths. The plain fields are looked up for each player body, while
 * copies, entries and reports depend on what is marked. On the way back, values whose kind differs
 * from that in a new player's data are not taken over.
 */
#include "core/Upload.h"

#include "core/BattleReports.h"
#include "core/Membership.h"
#include "core/Path.h"
#include "core/StartOptions.h"
#include "core/Units.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

namespace {

// What every heartbeat carries, marked or not.
struct PlayerInfo {
  enum Else { nothing, zero, no, noText };

  std::string_view field;
  Else otherwise = nothing;    // what is sent for one that is not there
  std::string_view path = {};  // in the player's data; none: playerInfo.FIELD
};

// The rows work in both directions: playerUpload reads a value from the path and storeUpload
// writes it back there, so a changed name or path alters both. A row without a default leaves its
// member out when the player has none.
constexpr PlayerInfo kPlayerInfo[] = {
    {"prestige", PlayerInfo::zero},
    {"support", PlayerInfo::zero},
    {"maxPopulation", PlayerInfo::zero},
    {"currentPopulation", PlayerInfo::zero},
    {"timeSand"},
    {"civilizationRes"},
    {"money"},
    {"material"},
    {"gem", PlayerInfo::zero},
    {"broCoin"},
    {"activeNationToken", PlayerInfo::noText},
    {"lastServerTime", PlayerInfo::zero},
    {"serverTime"},  // of the last answer that this device has
    {"councilTributeUntil", PlayerInfo::zero},
    {"dailyNoticeUntil", PlayerInfo::zero},
    {"notice"},
    {"tutorialFinished", PlayerInfo::no},
    {"matchBattleCount", PlayerInfo::zero},
    {"campaignBattleCount", PlayerInfo::zero},
    {"broBattleCount", PlayerInfo::zero},
    {"wwBattleCount", PlayerInfo::zero},
    {"preferLng"},
    {"translationHelped"},
    {"nextShareNotice"},
    {"fbImageCache"},
    {"honorNextReward"},
    {"nextFreeChatReset"},
    {"chatWorldSend"},
    {"chatNationSend"},
    {"storeReviewed"},
    {"storeReviewDeclined"},
    {"storeReviewNextNotice"},
    {"announcementVersion"},
    {"helpDisable"},
    {"vip"},
    {"advancedBuff"},
    {"pvpData"},
    {"dailyResourceControl"},
    {"winRate"},
    {"rateBattles"},
    {"syncKeys"},
    {"spentHonor"},  // by sync key
    {"parcels"},     // whose goods are missing in the amounts
    {"handledMessages"},
    {"shieldAsked", PlayerInfo::zero},  // hours that aren't paid yet
    {"rtsMaxPopulation", PlayerInfo::nothing, "playerInfo.rts.maxPopulation"},
    {"rtsCurrentPopulation", PlayerInfo::nothing, "playerInfo.rts.currentPopulation"},
    {"matchBattling", PlayerInfo::no, "battles.matchBattling"},
    {"matchBattlingTime", PlayerInfo::zero, "battles.matchBattlingTime"},
    {"matchBattlingUntil", PlayerInfo::zero, "battles.matchBattlingUntil"},
    {"battleCount", PlayerInfo::zero, "battles.battleCount"},
    {"aiNextAvaiable", PlayerInfo::zero, "battles.aiNextAvaiable"},
    {"aiBattleCount", PlayerInfo::zero, "battles.aiBattleCount"},
    {"scrollUpgrading", PlayerInfo::no, "scrolls.upgrading"},
    {"scrollHarvestTime", PlayerInfo::zero, "scrolls.harvestTime"},
    {"scrollHarvestScrollType", PlayerInfo::noText, "scrolls.harvestScrollType"},
    {"scrollHarvestScrollID", PlayerInfo::noText, "scrolls.harvestScrollID"},
    {"scrollHarvestScrollLv", PlayerInfo::zero, "scrolls.harvestScrollLv"},
    {"scrollFallbackScrollLv", PlayerInfo::zero, "scrolls.fallbackScrollLv"},
};

// A row without a path lies in playerInfo under its own name: "gem" gives "playerInfo.gem".
std::string pathOf(const PlayerInfo& info) {
  return info.path.empty() ? "playerInfo." + std::string(info.field) : std::string(info.path);
}

// JSON null counts as absent here, so a gem of null is sent as 0. With `nothing`, a missing field
// is returned as it is, and assigning that to a new member adds none.
FieldContent contentOf(const PlayerInfo& info, FieldView there) {
  if (there || info.otherwise == PlayerInfo::nothing) return there;
  if (info.otherwise == PlayerInfo::zero) return 0;
  if (info.otherwise == PlayerInfo::no) return false;
  return "";
}

// Which texts the player has, of the languages that he can see.
void addTextVersions(BSONObject& upload, const DataEngine& i) {
  FieldView playerInfo = i.d.db["playerInfo"];
  for (const std::string& lng :
       {std::string(i.lng.lngName()), playerInfo["preferLng"].str(), std::string("EN")}) {
    // A preferred "DE" is looked up as "DEVersion". When two of the languages are the same, the
    // second pass only writes the same member again.
    std::string version = lng + "Version";
    if (FieldView number = playerInfo["lngVersions"][version]) upload[version] = number;
  }
}

void addMarked(BSONObject& upload, const SyncMark& mark, bool isMarked, const XSONObject& db) {
  // The server takes this flag for raised whenever it is there.
  if (!mark.flag.empty() && (isMarked || mark.flag != "withPlayerItems")) upload[mark.flag] = isMarked;
  if (!isMarked) return;
  // A copy is skipped when the player has no such value or when it names no field; storeUpload
  // skips those without a field, too.
  for (const SyncMark::Copy& copy : mark.copies)
    if (FieldView there = fieldAt(FieldView(db), copy.path); there && !copy.field.empty())
      putAt(upload, copy.field, there);
}

void addEntries(BSONObject& upload, const SyncEntries& entries, const SyncMarks::Marks& marked,
                const XSONObject& db) {
  // The flag goes out either way, as true or false, but the section only when it has marks. An
  // index whose entry is gone from the data is left out, so a section can be sent empty.
  auto indexes = marked.entries.find(entries.section);
  upload[entries.flag] = indexes != marked.entries.end();
  if (indexes == marked.entries.end()) return;
  // The object has to be there before the loop, because writing an index through a missing section
  // throws.
  upload[entries.section] = DataTree::obj();
  for (const std::string& index : indexes->second)
    if (FieldView entry = db[entries.section][index]) upload[entries.section][index] = entry;
}

// A flag can be a number, too.
bool isOfKind(FieldView told, FieldView model) {
  auto isPlain = [](FieldView value) { return value.IsNumber() || value.IsBool(); };
  return !told || !model || told.type() == model.type() || (isPlain(told) && isPlain(model));
}

// What is of another kind than in the model becomes again what it was.
void keepKinds(Field told, FieldView known, FieldView model) {
  // Only the model's members are walked, so what the model doesn't know stays as told. With a
  // model {"lv":0}, a told {"lv":"x"} and a known {"lv":3}, lv becomes 3 again; if the known data
  // has no lv, the told one is removed.
  for (auto [name, own] : model)
    if (!isOfKind(told[name], own))
      told[name] = known[name];
    else if (own.IsObject() && told[name])
      keepKinds(told[name], known[name], own);
}

}  // namespace

BSONObject playerUpload(const DataEngine& i, const SyncMarks::Marks& marked) {
  const XSONObject& db = i.d.db;
  BSONObject upload{
      {"platform", "Android"},
      {"activeGoogleInternalID", i.options.link.activeGoogleInternalID},
      {"clientVersion", i.options.link.clientVersion},
      {"militaryPower", i.units.calcMilitaryPower()},
      {"clientMilitaryPower", true},
      {"localUBID", getUBID(i)},
      {"worldWarVersion", db["gameSettings"]["worldWarSettings"]["worldWarVersion"].GetNumber()}};
  // This has to run before the sync keys are added below: the row "syncKeys" replaces the whole
  // member and would drop keys put there earlier.
  for (const PlayerInfo& info : kPlayerInfo)
    upload[info.field] = contentOf(info, fieldAt(FieldView(db), pathOf(info)));
  std::string noticed = upgradeNoticed(i.options.link.clientVersion);
  if (FieldView there = db["playerInfo"][noticed]) upload[noticed] = there;
  // What was spent since the last save is missing in the amounts, too.
  for (auto [key, time] : i.ramSynckeys) putAt(upload, "syncKeys.#", time, key);
  addTextVersions(upload, i);

  for (const SyncMark& mark : kSyncMarks)
    addMarked(upload, mark, marked.refreshKeys.contains(mark.refreshKey), db);
  if (marked.refreshKeys.contains("Units")) upload["resetMilitaryReduce"] = 0;
  for (const SyncEntries& entries : kSyncEntries) addEntries(upload, entries, marked, db);
  // Created first, since Add on a missing member throws. A marked report that is no longer among
  // the player's battles is passed over, so the array can stay empty.
  if (!marked.defenseReports.empty()) upload["defenseReports"] = DataTree::arr();
  for (FieldView report : db["battles"]["defenseReports"])
    if (marked.defenseReports.contains(report["urid"].str())) upload["defenseReports"].Add(report);
  return upload;
}

void storeUpload(Field player, FieldView playerData, FieldView newPlayer) {
  // What was not told changes nothing, and a value of another kind than the model's is skipped
  // whole. A place that the model lacks is not checked.
  auto put = [&](std::string_view path, FieldView told, std::string_view id = {}) {
    FieldView model = fieldAt(newPlayer, path, id);
    if (!told || !isOfKind(told, model)) return;
    // An own copy, as playerData is only read. Misfits inside it are replaced by the player's
    // present values before it takes the place of the old field.
    BSONObject fit = told;
    keepKinds(fit, fieldAt(FieldView(player), path, id), model);
    putAt(player, path, fit, id);
  };
  auto store = [&](std::string_view field, std::string_view path) {
    if (!field.empty()) put(path, fieldAt(playerData, field));
  };
  for (const PlayerInfo& info : kPlayerInfo) store(info.field, pathOf(info));
  // The name follows the version told in the body, not that of the running program. Only true is
  // written, so a false or missing value leaves the stored one alone.
  std::string noticed = upgradeNoticed(playerData["clientVersion"].text());
  if (playerData[noticed].b()) putAt(player, "playerInfo.#", true, noticed);
  for (const SyncMark& mark : kSyncMarks)
    for (const SyncMark::Copy& copy : mark.copies) store(copy.field, copy.path);
  // Entries are stored one by one under their index, so those that the body doesn't name stay as
  // they are.
  for (const SyncEntries& entries : kSyncEntries)
    for (auto [index, entry] : playerData[entries.section])
      put(std::string(entries.section) + ".#", entry, index);
  for (FieldView report : playerData["defenseReports"]) fileDefenseReport(player["battles"], report);
}

std::string upgradeNoticed(std::string_view clientVersion) {
  return std::string(clientVersion) + "UpgradeNoticed";
}

// Grows by role: a member gets the sign-in fields and the mode "get", a president the mode
// "upload" and lowered flags, and what is marked is added last. Without a role or marks the object
// stays empty.
BSONObject brotherhoodUpload(const DataEngine& i, const SyncMarks::Marks& marked) {
  BSONObject upload = BSONObject::obj();
  if (isPlayerInBrotherhood(i)) {
    upload = BSONObject{{"serviceClass", "ServiceBrotherhoodHeartbeat"},
                        {"username", i.d.username},
                        {"password", i.d.password},
                        {"ubid", getUBID(i)},
                        {"stamp", i.d.db["brotherhood"]["stamp"].text()},
                        {"mode", "get"}};
  }
  if (isPresident(i)) {
    // Set by name so that it replaces "get". Absorb below appends without looking for members of
    // the same name, and reading would still find the first.
    upload["mode"] = "upload";
    // The treasury and the barrack are the server's own.
    upload.Absorb(BSONObject(R"({"material":0, "money":0, "timeSand":0, "barrackUpgrading":false,
        "barrackUpgradeUntil":0, "barrackTraining":false, "barrackTrainType":"", "barrackTrainAmount":0,
        "barrackTrainFinish":0, "withScroll":false, "withCompoundScroll":false, "withItem":false})"));
    // All flags are lowered before the next loop raises the marked ones; in the other order the
    // marks would be lost.
    for (const SyncMark& mark : kBrotherhoodMarks) upload[mark.flag] = false;
  }
  for (const SyncMark& mark : kBrotherhoodMarks)
    if (marked.brotherhoodKeys.contains(mark.refreshKey)) addMarked(upload, mark, true, i.d.db);
  for (const SyncEntries& entries : kSyncEntries) {
    // A section without counts is left out together with its flag, whereas the player's body sends
    // false for it.
    FieldView counts = marked.brotherhoodCounts[entries.section];
    if (!counts) continue;
    upload[entries.flag] = true;
    upload[entries.section] = counts;
  }
  return upload;
}
