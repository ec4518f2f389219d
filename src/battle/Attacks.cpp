/*
 * Takes an attack from the tap to its loot. attack starts the routine fight, which asks the server
 * and files the report that comes back; the player's first match is fought and written here
 * instead. From then on the filed report drives everything: frame goes through the list, lets
 * count pay for a new report and credit hand out its results once validTimestamp is reached. The
 * flags "counted" and "handled" in the report keep these steps apart, and "matchBattling" in the
 * player's data holds the troops back meanwhile.
 */
#include "battle/Attacks.h"

#include "battle/BattleRules.h"
#include "battle/LootDay.h"
#include "battle/Sample.h"
#include "battle/Stamina.h"
#include "combat/LootLimits.h"
#include "combat/Offer.h"
#include "core/Accounts.h"
#include "core/Analytics.h"
#include "core/Ask.h"
#include "core/BattleReports.h"
#include "core/BroRecord.h"
#include "core/Deeds.h"
#include "core/Goods.h"
#include "core/Loot.h"
#include "core/Losses.h"
#include "core/Membership.h"
#include "core/Opponents.h"
#include "core/Path.h"
#include "core/Sync.h"
#include "core/UnitPrices.h"
#include "core/Units.h"
#include "engine/Fonts.h"
#include "engine/Platform.h"
#include "king/KingRules.h"
#include "net/RemoteDatabaseX.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

namespace {

constexpr Value kBattleTime = 10 * kSecond;

Refusal whyNoTroops(FieldView units) {
  if (std::ranges::any_of(kUnitTypes, [&](std::string_view type) { return units[type]["own"] > 0; }))
    return {};
  return {.reason = Refusal::locked, .key = "BattleNeedTroop"};
}

// A victory shows what it has brought.
Shell::Toast ending(const DataEngine& i, const Report& fought) {
  const std::string opponent = ": " + plain(fought.opponent());
  if (!fought.isWon()) return {.text = i.lng.getText("LOST") + opponent};
  Shell::Toast toast{.text = i.lng.getText("WIN") + opponent, .colour = "gold", .stars = fought.stars()};
  // Shows what he could really keep: 100 with a bonus of 20, of which 30 were lost, gives 90. If
  // all of it was lost, the entry falls out below.
  for (const Report::Loot& lot : fought.loot())
    toast.brought.push_back({lot.good, lot.id, lot.amount + lot.bonus - lot.lost});
  for (const Lot& lot : fought.finds()) toast.brought.push_back(lot);
  std::erase_if(toast.brought, [](const Lot& lot) { return lot.amount < 1; });
  return toast;
}

}  // namespace

// --- Attacking

Refusal Attacks::whyNotMarch() const {
  // Two signs are needed: fighting_ covers the wait for the server but ends with the program,
  // while the flag is part of the player's data and also covers the time until the report is due.
  if (fighting_ > 0 || i_.d.db["battles"]["matchBattling"].b())
    return {.reason = Refusal::locked, .key = "BattleNeedWait"};
  return {};
}

Refusal Attacks::whyNotEnter() const {
  FieldView db = i_.d.db;
  if (db["buildings"]["barrackLv"] < 1) return {.reason = Refusal::locked, .key = "BattleNeedBarrack"};
  // Once he has fought a battle, missing troops don't close the way in; whyNot still refuses the
  // attack itself.
  if (db["battles"]["battleCount"] < 1)  // a new player learns what he needs first
    if (Refusal why = whyNoTroops(db["units"])) return why;
  return whyNotMarch();
}

Refusal Attacks::whyNot() const {
  if (Refusal why = whyNotEnter()) return why;
  return whyNoTroops(i_.d.db["units"]);
}

// Goes from the general to the particular: the player's own state, the mode's rule, the opponent's
// time, and last the price. The first refusal found is the one he reads.
Refusal Attacks::whyNotNow() const {
  if (Refusal why = whyNot()) return why;
  const AttackMode* mode = search_.mode();
  if (!mode) return {Refusal::gone};
  if (mode->whyNot)
    if (Refusal why = mode->whyNot(i_)) return why;
  if (!search_.isStillThere()) return {.reason = Refusal::gone, .key = mode->gone};
  return mode->price ? i_.goods.lacking(mode->price(i_)) : Refusal();
}

Refusal Attacks::attack() {
  if (Refusal why = whyNotNow()) return why;
  // From here on the panel has no opponent, so the routine gets its own mode and id and doesn't
  // ask search_ again.
  auto [mode, id] = search_.take();
  i_.platform.game().start(fight(mode, std::move(id)));
  return {};
}

// A time above 0 begins or prolongs the battle, 0 ends it. Flag and time are written together,
// since frame relies on both to end a battle.
void Attacks::mark(Value until) {
  Field battles = i_.d.db["battles"];
  battles["matchBattling"] = until > 0;
  battles["matchBattlingTime"] = kBattleTime;
  battles["matchBattlingUntil"] = until;
  i_.d.syncLocalDB();
}

Routine Attacks::fight(const AttackMode& mode, std::string id) {
  // Counts the routine as under way until it returns, on whichever path; meanwhile whyNotMarch
  // refuses and frame doesn't clear the flag.
  Busy fighting(fighting_);
  if (mode.isMatch) uploadSample(i_);
  if (mode.isMatch && FieldView(i_.d.db)["battles"]["battleCount"] == 0) {
    // No request is sent to fight this one. The opponent is taken off the list here, as the
    // server's answer would otherwise have led to it.
    fightFirst(id);
    i_.opponents.playerMatchList.RemoveField(id);
    mode.leave(i_);
    co_return;
  }
  // Set before the first wait, so that the troops are bound while the request is on its way. If
  // the program ends meanwhile, frame clears the flag later by its time.
  mark(i_.d.serverTime + kBattleTime);
  co_await i_.sync.beInStep();  // the server fights with the army that the player sees
  // Built after the wait, from the data as they are then.
  BSONObject parameters = request(mode, id);
  auto answer = co_await askQuietly(i_, service::normalBattle, std::move(parameters));
  // Stays empty without an answer or without success, so that the tests for "urid" below cover
  // every failure. It looks into answer, which lives to the end of the routine.
  FieldView report =
      answer && (*answer)["request"] == "success" ? FieldView(*answer)["battleFinale"] : FieldView();
  // Whoever was fought is free already, and nobody has to give him back.
  if (report["urid"]) i_.opponents.playerMatchList.RemoveField(id);
  if (mode.leave) mode.leave(i_);
  // A battle for his brotherhood changes its record, also if he came too late.
  if (answer && isPlayerInBrotherhood(i_)) replaceBroData(i_, (*answer)["brotherhood"]);
  if (!report["urid"]) {
    // Frees the troops at once instead of after the whole kBattleTime. Nothing has been paid yet,
    // because count does that for a filed report.
    mark(0);
    if (answer && (*answer)["request"] == "failed")
      i_.accounts.showErrorInfo(*answer, "BattleFailed");
    else
      i_.shell.toast(i_.lng.getText("BattleFailed"), "red");
    co_return;
  }
  fileAttackReport(i_.d.db, report);
  // Counts the new report now, while fighting_ still holds, rather than in the next frame.
  frame();
  if (mode.answered) mode.answered(i_, *answer);
}

BSONObject Attacks::request(const AttackMode& mode, const std::string& id) const {
  FieldView db = i_.d.db, playerInfo = db["playerInfo"], opponent = i_.opponents.find(mode.battle.name, id);
  // Analytics hear only of a real reduction: a part of 0.9 gives 90 and is told, 0.95 gives 95 and
  // is not. The percentage goes into the request either way.
  auto reduced = [&](std::string_view event, float part) {
    constexpr Value kWorthTelling = 90;
    Value percent = roundEven(part * 100);
    if (percent <= kWorthTelling) i_.analytics.event(event, "", "", percent);
    return percent;
  };
  BSONObject parameters{
      {"mode", mode.battle.name},
      {"attackerID", i_.d.uuid},
      {"defenderID", id},
      {"syncKey", newGuid()},
      {"moneyReduce", reduced("moneyReduce", getMoneyReduce(playerInfo, i_.d.serverTime))},
      {"materialReduce", reduced("materialReduce", getMaterialReduce(playerInfo, i_.d.serverTime))},
      {"isNationWarTarget", mode.isMatch && i_.opponents.isAtWar(opponent["playerInfo"]["nation"].str())},
      {"honorStage",
       std::to_string(getHonorStageNr(db["gameSettings"], db["battles"]["gloryMedals"].GetNumber()))},
      {"isBroRevenge", opponent["isBroRevenge"].b()}};
  if (FieldView wanted = opponent["broURID"]) parameters["broURID"] = wanted;
  if (isMadeOpponent(id)) parameters["bazinga"] = true;
  // For these opponents the request carries the whole data and not just the id.
  if (isMadeOpponent(id) || mode.battle.name == battle::campaign.name) parameters["defenderRaw"] = opponent;
  Loot loot = i_.loot();
  // How the battle ends isn't known yet, so the finds for 1, 2 and 3 stars go along under
  // "estimateScrolls1" to "estimateItems3". A list without finds is sent as an empty array.
  for (int stars = 1; stars <= 3; ++stars) {
    std::string number = std::to_string(stars), name(mode.battle.name);
    for (auto [list, ids] : {std::pair("estimateScrolls", loot.getScroll(name, stars)),
                             std::pair("estimateItems", loot.getItem(name, stars))}) {
      parameters[list + number] = BSONObject::arr();
      for (const std::string& found : ids) parameters[list + number].Add(found);
    }
  }
  return parameters;
}

// Writes a report like the server's and files it, so that payment, loot and toast take the usual
// way through frame. The 3 stars are given to writeReport and not read from the fight. As
// validTimestamp is the present time, frame counts and credits it in a single pass.
bool Attacks::fightFirst(const std::string& id) {
  updateUnitPrice(i_.d.db);
  Encounter encounter = i_.battle.meet(battle::normal, id);
  if (!encounter.defender) return false;
  encounter.finds = findsOf(i_.loot(), battle::normal);
  Battle battle = i_.battle.prepare(encounter);
  BSONObject report = writeReport(encounter, battle, battle.fight(i_.random), i_.random,
                                  {.urid = newGuid(), .validTimestamp = i_.d.serverTime, .stars = 3});
  for (auto [label, fact] : {std::pair("attackerLostPercentage", "attackerLostPercentage"),
                             {"expGained", "expGained"},
                             {"revenueRatio", "revenueRatio"},
                             {"warValue", "warValue"},
                             {"netRevenue", "relativeRevenue"}})
    i_.analytics.event("Battle", "", label, report[fact].GetNumber());
  // Set before filing: count reads it to leave out `asked`, and start finds by it what the server
  // still has to hear.
  report["isUntold"] = true;
  fileAttackReport(i_.d.db, report);
  frame();
  i_.platform.game().start(tell(report["urid"].str()));
  return true;
}

// --- Reports

void Attacks::frame() {
  Field battles = i_.d.db["battles"];
  // A battle whose answer is still awaited isn't ended here, even when its time is over; fight
  // does that itself.
  if (battles["matchBattling"].b() && fighting_ == 0 &&
      i_.d.serverTime >= battles["matchBattlingUntil"].GetNumber())
    mark(0);
  for (Field report : battles["attackReports"]) {
    if (report["handled"].b()) continue;
    // Counting comes before the test of the time, so a battle is paid while it still lasts. A
    // report that arrives after its time is counted and credited in the same pass.
    if (!report["counted"].b()) i_.platform.guard("a battle", [&] { count(report); });
    if (i_.d.serverTime < report["validTimestamp"].GetNumber()) continue;
    i_.platform.guard("an attack report", [&] { credit(report); });
  }
  trim();
}

// The battle was fought: it is paid and counted, on one of the player's devices.
void Attacks::count(Field report) {
  // Set before anything is paid: if a later step breaks off, the next frame doesn't pay again.
  report["counted"] = true;
  // A report that comes late ends no other battle.
  if (Value end = report["validTimestamp"].GetNumber(); end >= i_.d.serverTime) mark(end);
  const AttackMode* mode = i_.battle.mode(report["mode"].str());
  // A report of a mode that was never added costs and counts nothing here. The key differs from
  // the one in credit, so paying doesn't use up the right to the loot.
  if (!mode || !i_.sync.isFirst(paidKey(report))) return;
  if (mode->price) payAttack(i_, mode->price(i_));
  for (std::string_view counter : mode->counters)
    if (!counter.empty()) numberAt(i_.d.db, counter).IncNumber(1);
  if (mode->fought) i_.deeds.did(*mode->fought);
  if (mode->asked && !report["isUntold"].b()) i_.deeds.did(*mode->asked);
  if (mode->follow) mode->follow(i_, report);
  i_.d.syncLocalDB();
}

void Attacks::credit(Field report) {
  // Set first for the same reason as "counted": loot must not be given twice.
  report["handled"] = true;
  if (!i_.sync.isFirst(report["urid"].str())) return;
  Report fought(i_, Report::attacker, report["urid"].str());
  const size_t first = i_.shell.toasts.size();  // before what follows from it
  take(report);
  // ending is called after take, because take notes in the report what found no room, and the
  // toast subtracts it. It is put in at the old end of the list, so the result of the battle
  // stands before the toasts that take has caused.
  i_.shell.toasts.insert(i_.shell.toasts.begin() + static_cast<std::ptrdiff_t>(first), ending(i_, fought));
  const AttackMode* mode = i_.battle.mode(report["mode"].str());
  if (mode && mode->isMatch) {
    Field playerInfo = i_.d.db["playerInfo"];
    Field streak = numberAt(playerInfo, "vip.matchWinStreak");
    // A streak of 4 becomes 5 with one star or more, and 0 without.
    streak.SetNumber(report["stars"] < 1 ? 0 : streak.GetNumber() + 1);
    addRateBattleResult(playerInfo, report["stars"].GetNumber());
  }
  if (mode && !mode->chest.empty()) i_.king.earnChest(mode->chest);
  i_.badges.newAttackReport = true;
  credited(fought);
  i_.d.syncLocalDB();
  i_.sync.beatSoon();
}

// What the report says, as far as it says anything.
void Attacks::take(Field report) {
  loseUnits(i_, report["unitsLost"]);
  loseBorrowedUnits(i_, report["broUnitsLost"]);
  std::vector<Lot> loot;
  // A missing or negative member counts as 0. The amount is returned because money and material
  // are needed again for countLoot.
  auto add = [&](const Good& good, std::string_view member) {
    Value amount = std::max<Value>(0, FieldView(report)[member].GetNumber());
    loot.push_back({&good, "", amount});
    return amount;
  };
  Value money = add(good::money, "oppLootMoneyWithReward"),
        material = add(good::material, "oppLootMaterialWithReward");
  add(good::civilizationRes, "oppLootCivRes");
  add(good::timeSand, "oppLootTimeSand");
  add(good::gem, "oppLootGem");
  add(good::exp, "expGained");
  // Asked before gain, while the stores are as full as before the battle; afterwards the loot
  // itself would take up the room. countLoot below gets the full amounts, also what was lost.
  noteLost(report, i_.goods.withoutRoom(loot));
  i_.goods.gain(loot, "battle", Goods::Telling::none);
  countLoot(i_, {.money = money, .material = material});
  BSONObject finds = BSONObject::arr();
  for (const Lot& lot : Report(i_, Report::attacker, report["urid"].str()).finds())
    finds.Add(BSONObject{{"type", lot.good->name}, {"index", lot.id}});
  i_.goods.grant(finds, "battle");
}

// Removes handled reports from the front until the number fits. Those not handled are passed over,
// since their loot is still to come, and the list may stay longer than kMostAttackReports. After a
// removal n stays, because the next report has moved to its place.
void Attacks::trim() {
  Field reports = i_.d.db["battles"]["attackReports"];
  for (Value n = 0; n < reports.Count() && reports.Count() > kMostAttackReports;)
    if (reports[n]["handled"].b())
      reports.RemoveAt(n);
    else
      ++n;
}

// --- The first battle

void Attacks::start() {
  for (FieldView report : FieldView(i_.d.db)["battles"]["attackReports"])
    if (report["isUntold"].b()) i_.platform.game().start(tell(report["urid"].str()));
}

// Sends a copy of the report. Without success the mark "isUntold" stays, and start tries again
// when the program next begins.
Routine Attacks::tell(std::string urid) {
  FieldView untold = findReport(FieldView(i_.d.db)["battles"]["attackReports"], urid);
  BSONObject report = untold;
  auto answer = co_await askQuietly(i_, service::updateBattleResult, std::move(report));
  if (!answer || (*answer)["request"] != "success") co_return;
  // Looked up again after the wait, because the list may have been trimmed or changed meanwhile.
  Field told = findReport<Field>(i_.d.db["battles"]["attackReports"], urid);
  if (told) told.RemoveField("isUntold");
  i_.d.syncLocalDB();
  i_.sync.beatSoon();  // the server counts his honour
}
