/*
 * Keeps the player's brotherhood in step with the server and carries his wishes to it. What
 * concerns members, announcements and boosts passes change, which checks the right, then send,
 * which starts request and calls done only after a success; request puts the answer's record into
 * the store. Founding and donating travel as parcels instead, and their answers end in founded and
 * donated. frame notices a new record by its stamp and raises changed, so the methods that write
 * the record need not raise it themselves.
 */
#include "brotherhood/BrotherhoodRules.h"

#include "battle/BattleRules.h"
#include "brotherhood/BroStock.h"
#include "brotherhood/Wanted.h"
#include "core/Accounts.h"
#include "core/Analytics.h"
#include "core/Censor.h"
#include "core/Council.h"
#include "core/Deeds.h"
#include "core/Donation.h"
#include "core/Goods.h"
#include "core/Membership.h"
#include "core/Parcels.h"
#include "core/ScrollKind.h"
#include "core/Sync.h"
#include "engine/Platform.h"
#include "storage/Database.h"

namespace {

constexpr Refusal refused(std::string_view key) { return {.reason = Refusal::locked, .key = key}; }

}  // namespace

BrotherhoodRules::BrotherhoodRules(DataEngine& i)
    : Feature(i, "brotherhood"), barrack(i), war(i), stock_(std::make_unique<BroStock>(i)) {
  i.battle.add(attack::broWar);
  i.battle.add(way::broWar);
  i.battle.add(kBroWanted);
  // The handlers keep this, so the rules must live as long as the parcels can call them.
  i.parcels.add(service::brotherhoodCreate,
                {.arrived = [this](FieldView, FieldView answer) { founded(answer["brotherhoodData"]); },
                 .refused =
                     [this](FieldView, FieldView answer) {
                       // The answer is only a view, so the field is added to a copy.
                       BSONObject refusal = answer;
                       refusal["request"] = "failed";  // not every server says as much
                       i_.accounts.showErrorInfo(refusal, "BroNameTaken");
                     }});
  // A handler gets just the request and the answer. What was given must therefore be read back
  // from the request, which donated does.
  i.parcels.add(service::donateToBrotherhood, {.arrived = [this](FieldView request, FieldView answer) {
                  replaceBroData(i_, answer["brotherhood"]);
                  donated(request);
                }});
}

BrotherhoodRules::~BrotherhoodRules() = default;

// --- The record

void BrotherhoodRules::frame(double) {
  Field db = i_.d.db, own = db["brotherhood"];
  // Whoever leaves by himself has no record any more when he is told.
  if (!isPlayerInBrotherhood(i_) && own["ubid"]) {
    own.Set(BSONObject::obj());
    i_.shell.toast(i_.lng.getText("BroKicked"), "red");
    i_.d.syncLocalDB();
  }
  // The id and the stamp together name one state of the record: "b7" with stamp 12 gives "b712",
  // and 13 makes it news. A change that leaves both alone isn't told.
  std::string now = getUBID(i_) + own["stamp"].str();
  if (seen_ == now) return;
  // Stored before changed is raised, so the listeners run once for each new state and not on every
  // frame.
  seen_ = now;
  if (isPlayerInBrotherhood(i_)) applied_.clear();  // who was accepted can apply anew once he has left
  Value given = record()["members"][i_.d.uuid]["contribution"].GetNumber();
  if (db["playerInfo"]["broDonation"] != given) db["playerInfo"]["broDonation"] = given;
  changed();
}

FieldView BrotherhoodRules::record() const {
  // Membership decides, not the store: a record left over from a brotherhood he is no longer in
  // reads as nothing.
  return isPlayerInBrotherhood(i_) ? FieldView(i_.d.db)["brotherhood"] : FieldView();
}
float BrotherhoodRules::levelProgress() const { return broLvProcess(record(), record()["BrotherhoodLv"]); }
std::vector<FieldView> BrotherhoodRules::members(MembersBy by) const { return broMembers(record(), by); }
std::vector<FieldView> BrotherhoodRules::applicants() const {
  std::vector<FieldView> all;
  for (FieldView applicant : record()["applicants"]) all.push_back(applicant);
  return all;
}
std::vector<BroBuff> BrotherhoodRules::buffs() const {
  std::vector<BroBuff> all;
  // The row's key is the boost's number, by which BroBuff finds the row again.
  for (FieldView buff : record()["memberBuff"]) all.emplace_back(i_, buff.key());
  return all;
}
// The server says only that it isn't allowed. Who presses a button reads what it takes.
Refusal BrotherhoodRules::whyNot(const BroRight& right, std::string_view target) const {
  Refusal why = ::whyNot(right, record(), i_.d.uuid, target);
  // Only the general refusal is reworded, for a member and for an outsider; other reasons pass as
  // they are.
  if (why.key == "BroNotAllowed") why.key = isPlayerInBrotherhood(i_) ? "BroOnlyLeaders" : "NeedsBrotherhood";
  return why;
}

// --- Asking

RoutineOf<bool> BrotherhoodRules::request(const Service& service, BSONObject parameters) {
  // A new key for each request, set here so that no caller has to bring one.
  parameters["syncKey"] = newGuid();
  Answer answer = co_await ask(i_, service, std::move(parameters));
  if (!answer) co_return false;
  FieldView news = (*answer)["brotherhood"];
  // He can have left while the answer was on its way, and then its record must not be stored as
  // his.
  if (isPlayerInBrotherhood(i_)) replaceBroData(i_, news);
  // Without a record in the answer the stored one may be out of date, so the next sync is brought
  // forward.
  if (!news) i_.sync.beatSoon();
  takeCouncils(i_.d.db, *answer);
  bool isDone = (*answer)["request"] == "success";
  if (!isDone) i_.accounts.showErrorInfo(*answer);
  i_.d.syncLocalDB();
  co_return isDone;
}

void BrotherhoodRules::send(const Service& service, BSONObject parameters, std::function<void()> done) {
  // The routine outlives this call. Parameters and done are moved into it, but service is held by
  // reference and must outlast it, as the constants of service:: do.
  i_.platform.game().start(
      [this, &service, parameters = std::move(parameters), done = std::move(done)]() -> Routine {
        bool isDone = co_await request(service, parameters);
        if (!isDone || !done) co_return;
        done();
        // request has stored its own changes already; this stores what done has changed since.
        i_.d.syncLocalDB();
      });
}

Refusal BrotherhoodRules::change(const BroRight& right, const Service& service, BSONObject parameters,
                                 std::string_view target, std::function<void()> done) {
  // target serves this check alone and isn't sent. A caller who wants the server to know it puts
  // it into the parameters too.
  if (Refusal why = whyNot(right, target)) return why;
  send(service, std::move(parameters), std::move(done));
  return {};
}

// --- Who is in none

Cost BrotherhoodRules::createPrice() const {
  return {{good::material, FieldView(i_.d.db)["gameSettings"]["brotherhoodPirce"]}};
}

Refusal BrotherhoodRules::create(const Founding& founding) {
  if (isPlayerInBrotherhood(i_)) return refused("BroNotAllowed");
  const std::string name = censorInput(founding.name);
  // True for an empty name as well as for one of spaces alone.
  if (name.find_first_not_of(' ') == std::string::npos) return refused("BroNameInput");
  if ((founding.name + founding.desc).find('"') != std::string::npos) return refused("InputIllegalQuote");
  // A length of exactly 18 still passes; 19 is refused.
  if (nameLength(founding.name) > kLongestName) return refused("NameMax18");
  return i_.parcels.send(service::brotherhoodCreate, createPrice(), "createBrotherhood",
                         {{"brotherhoodName", name},
                          {"brotherhoodIcon", founding.icon},
                          {"brotherhoodNation", i_.accounts.getPlayerNation()},
                          {"brotherhoodDesc", censorInput(founding.desc)}});
}

void BrotherhoodRules::founded(FieldView record) {
  if (!record) return;  // the answer came late, and he has left it again from another device
  // Sets the two things that quit empties: the id under "interact" and the record itself.
  i_.d.db["interact"]["ubid"] = record["ubid"];
  installBroData(i_, record);
  i_.shell.toast(i_.lng.getText("BroCreated"), "green");
}

RoutineOf<Answer> BrotherhoodRules::getList() {
  i_.analytics.event("brotherhoodGetList", "", "", 1);
  BSONObject parameters{{"nation", i_.accounts.getPlayerNation()}};
  Answer answer = co_await askQuietly(i_, service::brotherhoodGetList, std::move(parameters));
  co_return takeList(std::move(answer));
}

RoutineOf<Answer> BrotherhoodRules::search(std::string name) {
  BSONObject parameters{{"brotherhoodName", censorInput(name)}};
  Answer answer = co_await ask(i_, service::brotherhoodSearch, std::move(parameters));
  co_return takeList(std::move(answer));
}

// A list can also tell where he has applied: an application can have ended without a word.
Answer BrotherhoodRules::takeList(Answer answer) {
  if (answer && (*answer)["request"] == "success") {
    for (FieldView one : (*answer)["brotherhoodData"]) {
      FieldView hasApplied = one["hasApplied"];
      // A summary without this field says nothing about applications, so what is known stays.
      if (!hasApplied) continue;
      // Erased first and put back only on true, so a false from the server removes an application
      // that has ended.
      applied_.erase(one["ubid"].str());
      if (hasApplied.b()) applied_.insert(one["ubid"].str());
    }
    return answer;
  }
  if (answer) i_.shell.toast(i_.lng.getText("TryLater"), "red");
  return {};
}

Refusal BrotherhoodRules::apply(const std::string& ubid) {
  // The rights are judged by the record of one's own brotherhood, which he lacks, so this goes to
  // send without change.
  if (isPlayerInBrotherhood(i_)) return refused("BroNotAllowed");
  send(service::applyBrotherhood, {{"ubid", ubid}}, [this, ubid] {
    // Noted only after the server has agreed; hasApplied stays false until then.
    applied_.insert(ubid);
    i_.shell.toast(i_.lng.getText("BroApplied"), "green");
  });
  return {};
}

// --- Members

Refusal BrotherhoodRules::accept(const std::string& applicantID) {
  // A full house is refused before the right is looked at: 30 of 30 ends here, 29 of 30 goes on to
  // change.
  if (record()["currentMember"] >= record()["maxMember"].GetNumber()) return refused("BroNoVacancy");
  return change(bro::accept, service::acceptMember, {{"applicantID", applicantID}});
}
Refusal BrotherhoodRules::decline(const std::string& applicantID) {
  return change(bro::decline, service::declineMember, {{"applicantID", applicantID}});
}
Refusal BrotherhoodRules::promote(const std::string& memberID) {
  // The id goes out twice: to the server as a parameter, and to whyNot as the target whose place
  // in the brotherhood matters. An applicant has no such place, so accept and decline name no
  // target.
  return change(bro::promote, service::promoteOfficer, {{"promoteID", memberID}}, memberID);
}
Refusal BrotherhoodRules::demote(const std::string& memberID) {
  return change(bro::demote, service::demoteOfficer, {{"demoteID", memberID}}, memberID);
}
Refusal BrotherhoodRules::kick(const std::string& memberID) {
  return change(bro::kick, service::kickMember, {{"memberID", memberID}}, memberID);
}

Refusal BrotherhoodRules::quit() {
  return change(bro::quit, service::quitBrotherhood, {{"memberID", i_.d.uuid}}, i_.d.uuid, [this] {
    i_.d.db["interact"]["ubid"] = "";
    // A record that kept its "ubid" would make frame tell him that he was kicked.
    i_.d.db["brotherhood"] = BSONObject::obj();
  });
}

Refusal BrotherhoodRules::announce(const std::string& announcement) {
  if (announcement.empty()) return refused("BroAnnounceHint");
  // Cut after the censor, so the limit of 100 holds for the text that is sent.
  return change(bro::announce, service::brotherhoodAnnounce,
                {{"announcement", cutName(censorInput(announcement), kLongestAnnouncement)}});
}

// --- Treasury

std::vector<Lot> BrotherhoodRules::donatable() const {
  FieldView db = i_.d.db;
  std::vector<Lot> all;
  for (const Good* good : {&good::money, &good::material, &good::timeSand, &good::civilizationRes})
    all.push_back({good, "", i_.goods.held(*good)});
  auto add = [&](const Good& good, const std::string& id) {
    Lot lot{&good, id, i_.goods.held(good, id)};
    if (lot.amount > 0 && isDonatable(db, lot)) all.push_back(std::move(lot));
  };
  // The rows lend only their ids; how much he owns comes from goods.held, and add drops what he
  // has none of.
  for (auto [id, row] : db["Scrolls"]) add(good::scroll, id);
  for (auto [id, row] : db["CompoundScrolls"]) add(good::compoundScroll, id);
  for (auto [id, item] : db["items"]) add(good::item, id);
  return all;
}

Value BrotherhoodRules::coinsFor(const std::vector<Lot>& goods) const {
  return donationCoins(FieldView(i_.d.db)["gameSettings"]["broControl"], goods);
}

Refusal BrotherhoodRules::donate(const std::vector<Lot>& goods) {
  if (Refusal why = whyNot(bro::donate)) return why;
  Cost given;
  // Lots at 0 are skipped, since donatable lists the four resources even when he has none. If
  // nothing remains, no parcel is sent.
  for (const Lot& lot : goods)
    if (lot.amount > 0) given.add({*lot.good, lot.id, lot.amount});
  if (given.lots().empty()) return {Refusal::gone};
  return i_.parcels.send(service::donateToBrotherhood, given, "donate", donationInfo(given.lots()));
}

void BrotherhoodRules::donated(FieldView request) {
  // A request that can't be read counts as no goods, and then no deed is noted.
  const std::vector<Lot> goods = readDonation(i_.d.db, request).value_or(std::vector<Lot>());
  earnBroCoins(i_, coinsFor(goods));
  // Only the plain resources have no id. A gift of 500 money counts as 500 for the deed, while
  // scrolls and items earn coins alone.
  for (const Lot& lot : goods)
    if (lot.id.empty()) i_.deeds.did(deed::donate, lot.amount, lot.good->name);
}

Refusal BrotherhoodRules::upgradeBuff(const std::string& index) {
  BroBuff buff(i_, index);
  if (buff.isMaxLevel()) return {Refusal::lastLevel};
  // The last level and the treasury are checked before the right, which change looks at last.
  if (Refusal why = i_.goods.lacking(buff.cost())) return why;
  const std::vector<Lot> cost = buff.cost().lots();
  // Relies on the order of broBuffCost: money or material first, time sand second. Another order
  // there would send the wrong amounts.
  return change(bro::upgradeBuff, service::brotherhoodUpgradeBuff,
                {{"resType", cost[0].good == &good::broMoney ? "money" : "material"},
                 {"resNeeded", cost[0].amount},
                 {"timeSandNeeded", cost[1].amount},
                 {"buffIndex", index}});
}
