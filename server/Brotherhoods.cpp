#include "server/Brotherhoods.h"

#include "core/BroRecord.h"
#include "core/BroWar.h"
#include "core/Path.h"
#include "engine/Utf8.h"
#include "server/Attacks.h"
#include "server/BroWars.h"
#include "server/Mail.h"

namespace brotherhoods {

namespace {

constexpr int kMostApplicants = 30, kLastLevel = 100;

FieldView playerOf(Realm& realm, std::string_view uuid) { return realm.store.read(record::player, uuid); }

void setMembership(Realm& realm, std::string_view uuid, std::string_view ubid) {
  if (!realm.players.isThere(uuid)) return;
  Field player = realm.store.change(record::player, uuid);
  putAt(player, "interact.ubid", ubid);
  player["brotherhood"] = ubid.empty() ? BSONObject::obj() : nameOf(realm, ubid);
}

std::string nextPresident(Realm& realm, FieldView brotherhood) {
  auto best = std::tuple(false, -1, Value{-1});
  std::string uuid;
  for (FieldView member : brotherhood["members"]) {
    auto rank = std::tuple(realm.players.isThere(member.key()), member["officer"] == 1 ? 1 : 0,
                           member["contribution"].GetNumber());
    if (rank > best) best = rank, uuid = member.key();
  }
  return uuid;
}

// What the players are called and what honour they have now. A made member brings his own data.
void addPeople(Realm& realm, Field record) {
  for (const char* list : {"members", "applicants"}) {
    Field all = record[list];
    for (Value n = all.Count(); n-- > 0;)
      if (!all[n]["player"] && !realm.players.isThere(all[n].key())) all.RemoveAt(n);
  }
  Value honor = 0;
  for (auto [uuid, member] : Field(record["members"])) {
    FieldView player = member["player"] ? FieldView(member["player"]) : playerOf(realm, uuid);
    member["memberID"] = uuid;
    member["memberName"] = player["playerInfo"]["username"];
    member["gloryMedals"] =
        member["player"] ? player["battles"]["gloryMedals"].GetNumber() : toldHonor(realm, uuid);
    honor = safeAdd(honor, member["gloryMedals"].GetNumber());
    if (member["president"] == 1) record["president"] = member["memberName"];
  }
  for (auto [uuid, applicant] : Field(record["applicants"])) {
    FieldView player = playerOf(realm, uuid);
    applicant["applicantName"] = player["playerInfo"]["username"];
    applicant["applicantNation"] = player["playerInfo"]["nation"];
    applicant["applicantPrestige"] = player["playerInfo"]["prestige"].GetNumber();
    applicant["applicantGloryMedals"] = player["battles"]["gloryMedals"].GetNumber();
  }
  record["gloryMedals"] = honor;
}

// What the other side of a war may know.
BSONObject rivalOf(Realm& realm, BSONObject record) {
  addPeople(realm, record);
  BSONObject known;
  for (const char* name : {"ubid", "brotherhoodName", "brotherhoodIcon", "brotherhoodNation", "lv",
                           "totalContribution", "gloryMedals", "proPoints"})
    known[name] = record[name];
  known["members"] = DataTree::obj();
  for (auto [id, member] : FieldView(record)["members"]) {
    known["members"][id] = DataTree::obj();
    for (const char* name :
         {"memberID", "memberName", "president", "officer", "gloryMedals", "warPoints", "warBlock"})
      if (member[name]) known["members"][id][name] = member[name];
  }
  return known;
}

}  // namespace

std::string of(Realm& realm, std::string_view uuid) {
  std::string ubid = playerOf(realm, uuid)["interact"]["ubid"].text();
  return realm.store.read(record::brotherhood, ubid)["members"].HasField(uuid) ? ubid : "";
}

// A wide backslash becomes a plain one, which would begin a character such as the tab.
std::string nameKey(std::string_view name) { return replaceAll(foldCase(name), "\\", "\\\\"); }

bool isTaken(Realm& realm, std::string_view name) {
  return hasName(realm.store.read(record::brotherhoods)["names"], name);
}

std::vector<std::string> all(Realm& realm) {
  std::vector<std::string> ids;
  for (FieldView ubid : realm.store.read(record::brotherhoods)["names"])
    if (realm.store.read(record::brotherhood, ubid.text())) ids.push_back(ubid.text());
  return ids;
}

std::string found(Realm& realm, const Founding& founding, std::string ubid) {
  putAt(realm.store.change(record::brotherhoods), "names.#", ubid, nameKey(founding.name));
  Field record = realm.store.change(record::brotherhood, ubid);
  record.Set(realm.tables["newBrotherhood"]);
  record["ubid"] = ubid;
  record["brotherhoodName"] = founding.name;
  record["brotherhoodIcon"] = founding.icon;
  record["brotherhoodNation"] = founding.nation;
  record["brotherhoodDesc"] = founding.desc;
  record["createTime"] = realm.time.now();
  return ubid;
}

// A record of an earlier version gets what it lacks.
Field change(Realm& realm, std::string_view ubid) {
  Field record = realm.store.change(record::brotherhood, ubid);
  for (auto [name, content] : realm.tables["newBrotherhood"]) record.AddField(name, content);
  for (auto [index, buff] : realm.tables["newBrotherhood"]["memberBuff"])
    record["memberBuff"].AddField(index, buff);
  return record;
}

BSONObject shown(Realm& realm, std::string_view ubid) {
  BSONObject record = realm.store.read(record::brotherhood, ubid);
  for (auto [name, content] : realm.tables["newBrotherhood"]) record.AddField(name, content);
  if (FieldView opponent = wars::opponent(realm, record)) record["oppBro"] = rivalOf(realm, opponent);
  record.RemoveField("war");
  addPeople(realm, record);
  record["currentMember"] = record["members"].Count();
  record["stamp"] = std::to_string(record.GetHashCode());
  return record;
}

BSONObject summary(FieldView shown) {
  BSONObject brief;
  for (const char* name : {"ubid", "brotherhoodName", "brotherhoodIcon", "brotherhoodNation", "president",
                           "lv", "gloryMedals", "currentMember", "maxMember"})
    brief[name] = shown[name];
  return brief;
}

BSONObject nameOf(Realm& realm, std::string_view ubid) {
  FieldView record = realm.store.read(record::brotherhood, ubid);
  BSONObject known;
  for (const char* name : {"brotherhoodNation", "brotherhoodName", "brotherhoodIcon"})
    known[name] = record[name].text();
  return known;
}

// --- Members

void apply(Realm& realm, std::string_view ubid, std::string_view uuid) {
  Field applicants = change(realm, ubid)["applicants"];
  if (applicants.HasField(uuid)) return;
  while (applicants.Count() >= kMostApplicants) applicants.RemoveField(FieldView(applicants)[0].key());
  applicants[uuid] = BSONObject{{"applyTime", realm.time.now()}};
}

void join(Realm& realm, std::string_view ubid, std::string_view uuid) {
  Field members = change(realm, ubid)["members"];
  const int leads = members.Count() == 0 ? 1 : 0;
  members[uuid] = BSONObject{
      {"president", leads}, {"officer", leads}, {"contribution", 0}, {"gloryMedals", 0}, {"warPoints", 0}};
  // Who comes during a war has no part in it.
  if (broWar::status(realm.store.read(record::brotherhood, ubid)) == broWar::atWar)
    members[uuid]["warBlock"] = true;
  setMembership(realm, uuid, ubid);
  for (const std::string& other : all(realm))
    if (realm.store.read(record::brotherhood, other)["applicants"].HasField(uuid))
      change(realm, other)["applicants"].RemoveField(uuid);
}

void leave(Realm& realm, std::string_view uuid) {
  std::string ubid = of(realm, uuid);
  Field record = change(realm, ubid), members = record["members"];
  bool wasPresident = members[uuid]["president"] == 1;
  members.RemoveField(uuid);
  setMembership(realm, uuid, "");
  if (members.Count() == 0) {
    realm.store.change(record::brotherhoods)["names"].RemoveField(nameKey(record["brotherhoodName"].text()));
    record.Clear();
  } else if (wasPresident) {
    promote(realm, ubid, nextPresident(realm, record));
  }
}

void promote(Realm& realm, std::string_view ubid, std::string_view officer) {
  Field members = change(realm, ubid)["members"];
  for (Field member : members)
    if (member["president"] == 1) member["president"] = 0;
  members[officer]["president"] = 1;
  members[officer]["officer"] = 1;
  setNation(realm, ubid, playerOf(realm, officer)["playerInfo"]["nation"]);
  sendMessage(realm, officer, {{"msgType", "PromoteToLeader"}});
}

void contribute(Realm& realm, std::string_view uuid, Value coins) {
  Field record = change(realm, of(realm, uuid));
  record["members"][uuid]["contribution"].IncNumber(coins);
  record["totalContribution"].IncNumber(coins);
  FieldView table = realm.tables["BrotherhoodLv"];
  Value level = record["lv"].GetNumber();
  auto begins = [&](Value lv) { return table["lv" + std::to_string(lv)]["totalContribution"]; };
  while (level < kLastLevel && begins(level + 1) &&
         record["totalContribution"] >= begins(level + 1).GetNumber())
    ++level;
  record["lv"] = level;
}

void setNation(Realm& realm, std::string_view ubid, FieldView nation) {
  if (!nation) return;  // he can't be read
  Field record = change(realm, ubid);
  record["brotherhoodNation"] = nation;
  for (FieldView member : record["members"]) setMembership(realm, member.key(), ubid);
}

}  // namespace brotherhoods
