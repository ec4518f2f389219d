// What players ask for about brotherhoods. For members each request goes by the asker's own one, whatever it names.
#include "core/BroRecord.h"
#include "core/Censor.h"
#include "core/Donation.h"
#include "core/Path.h"
#include "core/ScrollPrices.h"
#include "server/BroRequests.h"
#include "server/Brotherhoods.h"
#include "server/Features.h"
#include "server/Mail.h"
#include "server/Once.h"
#include "server/Spending.h"
#include "server/Versions.h"

namespace {

constexpr int kIcons = 22;

BSONObject notAllowed() { return failed("BroNotAllowed"); }

// --- Who is in none

bool isIcon(std::string_view icon) {
  for (int n = 1; n <= kIcons; ++n)
    if (icon == "bro" + std::to_string(n)) return true;
  return false;
}

BSONObject withTables(Call& call, const std::string& ubid) {
  BSONObject record = brotherhoods::shown(call.realm, ubid);
  for (std::string_view table : kBroTables) record[table] = call.realm.tables[std::string(table)];
  return record;
}

BSONObject create(Call& call) {
  constexpr size_t kLongestDesc = 2000;
  brotherhoods::settleExamples(call.realm);
  std::string name = call.body["brotherhoodName"].text(), icon = call.body["brotherhoodIcon"].text();
  if (!brotherhoods::of(call.realm, call.uuid).empty() || name.empty() || nameLength(name) > kLongestName ||
      name != censorInput(name) || !isIcon(icon))
    return notAllowed();
  if (brotherhoods::isTaken(call.realm, name)) return failed("BroNameTaken");
  Value price = gameSettings(call.realm)["brotherhoodPirce"].GetNumber();
  if (!pay(call, call.body["syncKey"].text(), {{&good::material, "", price}})) return notAllowed();
  std::string ubid = brotherhoods::found(
      call.realm, {.name = name,
                   .icon = icon,
                   .nation = call.player()["playerInfo"]["nation"].text(),
                   .desc = cutName(censorInput(call.body["brotherhoodDesc"].text()), kLongestDesc)});
  brotherhoods::join(call.realm, ubid, call.uuid);
  return success();
}

BSONObject listOf(Call& call, std::string_view part) {
  constexpr size_t kMost = 30;
  brotherhoods::settleExamples(call.realm);
  brotherhoods::goOn(call.realm);
  std::vector<BSONObject> found;
  for (const std::string& ubid : brotherhoods::all(call.realm)) {
    BSONObject record = brotherhoods::shown(call.realm, ubid);
    if (brotherhoods::nameKey(record["brotherhoodName"].text()).find(part) == std::string::npos) continue;
    BSONObject& row = found.emplace_back(brotherhoods::summary(record));
    row["hasApplied"] = record["applicants"].HasField(call.uuid);
  }
  std::string nation = call.player()["playerInfo"]["nation"].text();
  std::ranges::stable_sort(found, std::greater(), [&](const BSONObject& one) {
    return std::tuple(one["currentMember"] < one["maxMember"].GetNumber(), one["brotherhoodNation"] == nation,
                      one["gloryMedals"].GetNumber());
  });
  if (found.size() > kMost) found.resize(kMost);
  BSONObject answer = success();
  answer["brotherhoodData"] = DataTree::arr();
  for (const BSONObject& one : found) answer["brotherhoodData"].Add(one);
  return answer;
}

BSONObject apply(Call& call) {
  brotherhoods::settleExamples(call.realm);
  std::string ubid = call.body["ubid"].text();
  bool isThere = std::ranges::count(brotherhoods::all(call.realm), ubid) > 0;
  if (!isThere || !brotherhoods::of(call.realm, call.uuid).empty()) return notAllowed();
  brotherhoods::apply(call.realm, ubid, call.uuid);
  return success();
}

// --- Members

BSONObject accept(Call& call, const std::string& ubid, const std::string&) {
  std::string applicant = call.body["applicantID"].text();
  Field record = brotherhoods::change(call.realm, ubid);
  if (record["members"].HasField(applicant)) return success();  // another officer was quicker
  if (!record["applicants"].HasField(applicant)) return failed("BroApplicantGone");
  if (record["members"].Count() >= record["maxMember"].GetNumber()) return failed("BroNoVacancy");
  brotherhoods::join(call.realm, ubid, applicant);
  sendMessage(call.realm, applicant, {{"msgType", "BroJoined"}});
  return success();
}

BSONObject decline(Call& call, const std::string& ubid, const std::string&) {
  brotherhoods::change(call.realm, ubid)["applicants"].RemoveField(call.body["applicantID"].text());
  return success();
}

BSONObject promote(Call& call, const std::string& ubid, const std::string& member) {
  Field record = brotherhoods::change(call.realm, ubid);
  if (record["members"][member]["officer"] == 1) {
    brotherhoods::promote(call.realm, ubid, member);
  } else {
    record["members"][member]["officer"] = 1;
    sendMessage(call.realm, member, {{"msgType", "PromoteToOfficer"}});
  }
  return success();
}

BSONObject demote(Call& call, const std::string& ubid, const std::string& member) {
  brotherhoods::change(call.realm, ubid)["members"][member]["officer"] = 0;
  return success();
}

BSONObject leave(Call& call, const std::string&, const std::string& member) {
  brotherhoods::leave(call.realm, member);
  return success();
}

BSONObject announce(Call& call, const std::string& ubid, const std::string&) {
  constexpr size_t kLongest = 100;
  std::string text = censorInput(call.body["announcement"].text());
  if (text.empty()) return notAllowed();
  brotherhoods::change(call.realm, ubid)["brotherhoodDesc"] = cutName(text, kLongest);
  return success();
}

// --- Treasury

BSONObject donate(Call& call, const std::string& ubid, const std::string&) {
  FieldView info = call.body[service::donateToBrotherhood.parameters];
  BSONObject tables = tablesOf(call.realm);
  auto goods = readDonation(tables, info);
  if (!goods || goods->empty() || !pay(call, info["syncKey"].text(), *goods)) return notAllowed();
  Field record = brotherhoods::change(call.realm, ubid);
  for (const Lot& lot : *goods)
    numberAt(record, lot.id.empty() ? lot.good->name : lot.good->path, lot.id).IncNumber(lot.amount);
  Value coins = donationCoins(tables["gameSettings"]["broControl"], *goods);
  brotherhoods::contribute(call.realm, call.uuid, coins);
  numberAt(call.changePlayer(), good::broCoin.path).IncNumber(coins);
  return success();
}

BSONObject upgradeBuff(Call& call, const std::string& ubid, const std::string&) {
  Field record = brotherhoods::change(call.realm, ubid);
  std::string index = call.body[service::brotherhoodUpgradeBuff.parameters]["buffIndex"].text();
  Field buff = record["memberBuff"][index];
  if (!buff || buff["curLv"] >= buff["maxLv"].GetNumber()) return notAllowed();
  if (!payFromTreasury(record, broBuffCost(buff))) return notAllowed();
  buff["curLv"].IncNumber(1);
  return success();
}

BSONObject sell(Call& call, const std::string& ubid, const std::string&) {
  FieldView sale = call.body[service::brotherhoodSellItem.parameters];
  std::string id = sale["itemIndex"].text();
  Value level = sale["itemLv"].GetNumber(), amount = sale["sellAmount"].GetNumber();
  Field record = brotherhoods::change(call.realm, ubid);
  constexpr Value kLastLevel = 5;
  if (amount <= 0 || level < 1 || level > kLastLevel) return notAllowed();
  const Good& good = sale["itemType"] == "item" ? good::item : copiesOf(id, toInt(level));
  Field held = fieldAt(record, good.path, id);
  if (held < amount) return notAllowed();
  Value price = broSellPrice(tablesOf(call.realm), id, toInt(level));
  held.IncNumber(-amount);
  record["money"].IncNumber(safeMultiply(price, amount));
  return success();
}

// --- Heartbeats

// A device says which record it has. Who is new in a brotherhood, or has just started the game, gets all of it.
void addNews(Call& call, Field answer) {
  Realm& realm = call.realm;
  FieldView player = call.player(), playerData = call.body["playerData"];
  if (!player["interact"]["ubid"].text().empty()) brotherhoods::settleExamples(realm);
  brotherhoods::goOn(realm);
  std::string ubid = brotherhoods::of(realm, call.uuid);
  answer["playerUpdate"]["ubid"] = ubid;
  if (ubid.empty()) return;
  bool isStart = call.body.HasField("heartbeatInitSession");
  if (isStart || playerData["localUBID"] != ubid) {
    answer["newBrotherhoodData"] = withTables(call, ubid);
    return;
  }
  BSONObject record = brotherhoods::shown(realm, ubid);
  if (call.body["brotherhoodData"]["stamp"] != record["stamp"])
    answer["brotherhoodUpdate"] = BSONObject{{"request", "success"}, {"brotherhood", record}};
}

}  // namespace

void addBrotherhood(Realm& realm) {
  auto& services = realm.services;
  services[service::brotherhoodCreate.name] = [founds =
                                                   once(service::brotherhoodCreate, create)](Call& call) {
    BSONObject answer = founds(call);
    std::string ubid = brotherhoods::of(call.realm, call.uuid);
    if (answer["request"] == "success" && !ubid.empty()) answer["brotherhoodData"] = withTables(call, ubid);
    return answer;
  };
  services[service::brotherhoodGetList.name] = [](Call& call) { return listOf(call, ""); };
  services[service::brotherhoodSearch.name] = [](Call& call) {
    return listOf(call, brotherhoods::nameKey(call.body["brotherhoodName"].text()));
  };
  services[service::applyBrotherhood.name] = once(service::applyBrotherhood, apply);

  answerMembers(realm, service::acceptMember, bro::accept, "", accept);
  answerMembers(realm, service::declineMember, bro::decline, "", decline);
  answerMembers(realm, service::promoteOfficer, bro::promote, "promoteID", promote);
  answerMembers(realm, service::demoteOfficer, bro::demote, "demoteID", demote);
  answerMembers(realm, service::kickMember, bro::kick, "memberID", leave);
  answerMembers(realm, service::quitBrotherhood, bro::quit, "memberID", leave);
  answerMembers(realm, service::brotherhoodAnnounce, bro::announce, "", announce);
  answerMembers(realm, service::donateToBrotherhood, bro::donate, "", donate);
  answerMembers(realm, service::brotherhoodUpgradeBuff, bro::upgradeBuff, "", upgradeBuff);
  answerMembers(realm, service::brotherhoodSellItem, bro::sell, "", sell);
  // Each record is in its second form from the beginning.
  services[service::brotherhoodUpgradeInventoryV2.name] = [](Call&) { return success(); };
  realm.heartbeatParts.push_back(addNews);
}
