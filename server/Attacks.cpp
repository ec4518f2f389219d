/*
 * Answers a player's request for a battle: it finds the defender, fights, stores the report and
 * then passes on what follows from it. The mode in the request picks a row of kKinds, whose
 * functions supply the defender, a reason to refuse, the consequences and additions to the answer.
 * The outcome is settled at once, but the report carries a later validTimestamp, and until then
 * toldHonor leaves its honour out. A request that comes again is answered from the stored report,
 * so that nothing is fought or counted twice.
 */
#include "server/Attacks.h"

#include "combat/CampaignArmy.h"
#include "combat/Encounter.h"
#include "core/BroRights.h"
#include "core/BroWar.h"
#include "core/Path.h"
#include "server/BroRequests.h"
#include "server/BroWars.h"
#include "server/Brotherhoods.h"
#include "server/Call.h"
#include "server/Features.h"
#include "server/Ladder.h"
#include "server/Mail.h"
#include "server/Nation.h"
#include "server/Offers.h"
#include "server/Versions.h"
#include "server/Wanted.h"

namespace {

constexpr Value kBattleTime = 10 * kSecond;

// Stops at 0: with 30 medals, a change of -50 leaves 0 and not -20.
void changeHonor(Realm& realm, std::string_view uuid, Value change) {
  Field honor = numberAt(realm.store.change(record::player, uuid), "battles.gloryMedals");
  honor.SetNumber(std::max<Value>(0, safeAdd(honor.GetNumber(), change)));
}

// The same request again: its answer was lost.
FieldView fought(Call& call) {
  std::string key = call.body["syncKey"].text();
  // Reports of requests without a key are stored with an empty one. Were an empty key compared,
  // the next such request would get an old report instead of a battle.
  for (FieldView report : call.realm.store.read(record::account, call.uuid)["attackReports"])
    if (!key.empty() && report["syncKey"] == key) return report;
  return {};
}

// --- What differs between the kinds of battles, besides the fight itself

struct Kind {
  const BattleMode& mode;
  bool isPlayers = true;  // the army that he attacks: its player hears of it
  // Whom he attacks. Nothing: he can't.
  BSONObject (*defender)(Call& call, const std::string& id);
  // Asked before the defender is checked, so it has to cope with an empty opponent.
  Refusal (*whyNot)(Call& call, FieldView opponent) = nullptr;
  // Runs for a newly fought battle, after the report is stored, and not when an old answer is
  // repeated.
  void (*follow)(Call& call, const std::string& id, FieldView report) = nullptr;
  void (*tell)(Call& call, Field answer) = nullptr;  // also with a refusal
};

template <const BattleMode& mode>
BSONObject offered(Call& call, const std::string& id) {
  return offers::find(call.realm, call.uuid, mode, id);
}

void release(Call& call, const std::string& id, FieldView) { offers::release(call.realm, call.uuid, id); }

// --- For his brotherhood

FieldView ownBrotherhood(Call& call) {
  return call.realm.store.read(record::brotherhood, brotherhoods::of(call.realm, call.uuid));
}

// The first who fights is the avenger.
Refusal whyNotAvenge(Call& call, FieldView opponent) {
  // Ordinary targets pass here, and so does an empty opponent, which fightFor then refuses itself.
  if (!opponent["isBroRevenge"].b()) return {};
  FieldView entry = wanted::find(call.realm, call.uuid, opponent["broURID"].text());
  if (!entry || entry["broRevenged"].b()) return {.reason = Refusal::gone, .key = "BroRevengeTaken"};
  return whyNot(bro::avenge, ownBrotherhood(call), call.uuid);
}

// The entry is marked as avenged whatever the stars: a lost battle uses up the revenge too.
void avenge(Call& call, const std::string& id, FieldView report) {
  release(call, id, report);
  if (report["isBroRevenge"].b()) wanted::avenged(call.realm, call.uuid, report["broURID"].text());
}

Refusal whyNotInWar(Call& call, FieldView) {
  return broWar::whyNotAttack(ownBrotherhood(call), call.uuid, call.realm.time.now());
}

// --- The table

// Armies of the past come from the server's own table; who has won in the arena finds others there.
constexpr Kind kKinds[] = {
    {.mode = battle::normal, .defender = offered<battle::normal>, .follow = release},
    {.mode = battle::target,
     .defender = offered<battle::target>,
     .whyNot = whyNotAvenge,
     .follow = avenge,
     .tell = tellBrotherhood},
    {.mode = battle::campaign,
     .isPlayers = false,  // whomever the request names
     .defender =
         [](Call& call, const std::string&) {
           // The army depends on battleID alone; the defenderID of the request plays no part in
           // the choice.
           return campaignArmy(call.realm.tables["Campaigns"], call.body["defenderRaw"]["battleID"].str());
         }},
    {.mode = battle::arena,
     .defender = [](Call& call,
                    const std::string& id) { return ladder::opponent(call.realm, call.uuid, id); },
     .follow =
         [](Call& call, const std::string& id, FieldView report) {
           if (report["stars"] > 0) ladder::won(call.realm, call.uuid, id);
         },
     .tell =
         [](Call& call, Field answer) {
           if (answer["battleFinale"]["stars"] > 0)
             answer["oppPlayers"] = ladder::match(call.realm, call.uuid);
         }},
    {.mode = battle::broWar,
     .defender = [](Call& call, const std::string& id) { return wars::find(call.realm, call.uuid, id); },
     .whyNot = whyNotInWar,
     .follow = [](Call& call, const std::string& id,
                  FieldView report) { wars::count(call.realm, call.uuid, id, report); },
     .tell = tellBrotherhood}};

const Kind* findKind(FieldView mode) {
  auto found = std::ranges::find_if(kKinds, [&](const Kind& kind) { return mode == kind.mode.name; });
  return found == std::end(kKinds) ? nullptr : found;
}

// The steps depend on their order. whyNot goes before the check for an empty opponent, so its own
// reason gets ahead of notOffered. The defender hears before the syncKey goes into the report, and
// follow comes last, when the report is stored and the honour changed.
BSONObject fightFor(Call& call, const Kind& kind) {
  Realm& realm = call.realm;
  std::string id = call.body["defenderID"].text();
  BSONObject opponent = kind.defender(call, id);
  if (kind.whyNot)
    if (Refusal why = kind.whyNot(call, opponent)) return failed(why.key);
  if (!opponent) return failed("notOffered");
  BSONObject attacker = offers::standing(realm, call.uuid);
  if (std::string ubid = brotherhoods::of(realm, call.uuid); !ubid.empty())
    attacker["brotherhood"] = brotherhoods::shown(realm, ubid);
  BSONObject report =
      fight(realm, kind.mode, {std::move(attacker), id, std::move(opponent)}, realm.time.now());
  if (kind.isPlayers) tellAttacked(realm, id, report);
  report["syncKey"] = call.body["syncKey"].text();  // for the attacker alone
  putAt(realm.store.change(record::account, call.uuid), "attackReports.#", report, report["urid"].str());
  changeHonor(realm, call.uuid, report["attackerHonorInc"].GetNumber());
  if (kind.follow) kind.follow(call, id, report);
  return {{"request", "success"}, {"battleFinale", report}};
}

// The brotherhoods are played on first, so that rights and wars are judged by their state now. An
// unknown mode is refused before the search for an earlier report.
BSONObject normalBattle(Call& call) {
  brotherhoods::goOn(call.realm);
  const Kind* kind = findKind(call.body["mode"]);
  if (!kind) return failed("notOffered");
  FieldView before = fought(call);
  BSONObject answer =
      before ? BSONObject{{"request", "success"}, {"battleFinale", before}} : fightFor(call, *kind);
  if (kind->tell) kind->tell(call, answer);
  return answer;
}

// A player's first battle is fought by his game, and nobody loses anything on its word.
BSONObject updateBattleResult(Call& call) {
  // The honour is the game's own claim, so it is kept within bounds: 500 becomes 30 and -5 becomes
  // 0.
  constexpr Value kMost = 30;
  Field account = call.realm.store.change(record::account, call.uuid);
  if (!account["hasFoughtFirst"].b())
    changeHonor(call.realm, call.uuid,
                std::clamp<Value>(call.body["battleFinale"]["attackerHonorInc"].GetNumber(), 0, kMost));
  // From the second request on, only the offer is released.
  account["hasFoughtFirst"] = true;
  offers::release(call.realm, call.uuid, call.body["battleFinale"]["oppID"].text());
  return success();
}

}  // namespace

BSONObject fight(Realm& realm, const BattleMode& mode, const Attack& attack, Value time) {
  BSONObject settings = gameSettings(realm), attacker = attack.attacker;
  // The tables have to be in before the encounter is set up, which hands him on to attackerBonuses
  // and Loot.
  for (const char* table : {"Units", "Scrolls", "CompoundScrolls"}) attacker[table] = realm.tables[table];
  Encounter encounter{.mode = mode,
                      .attacker = attacker,
                      .defender = attack.defender,
                      .oppID = attack.id,
                      .gameSettings = settings,
                      .unitTable = realm.tables["Units"],
                      .now = time,
                      .own = attackerBonuses(realm, attacker),
                      .isNationWar = areAtWar(realm, attacker["playerInfo"]["nation"].str(),
                                              attack.defender["playerInfo"]["nation"].str()),
                      .ignoresShield = offers::isShielded(realm, attack.id),
                      .finds = findsOf(Loot(attacker, time, realm.random), mode)};
  Battle battle = prepareBattle(encounter);
  // Counted from the time given and not from the clock: an attack fought late for an earlier
  // moment may be over already.
  return writeReport(encounter, battle, battle.fight(realm.random), realm.random,
                     {.urid = newGuid(), .validTimestamp = time + kBattleTime});
}

// Starts from the stored honour, which changes at once, and takes back the reports whose battles
// still run. With 120 medals, a running attack that brings 15 and a running defence that costs 5,
// others hear of 120 - 15 + 5 = 110.
Value toldHonor(Realm& realm, std::string_view uuid) {
  Value honor = realm.store.read(record::player, uuid)["battles"]["gloryMedals"].GetNumber();
  FieldView account = realm.store.read(record::account, uuid);
  for (auto [list, change] :
       {std::pair("attackReports", "attackerHonorInc"), std::pair("reports", "defenderHonorInc")})
    for (FieldView report : account[list])
      if (report["validTimestamp"] > realm.time.now()) honor -= report[change].GetNumber();
  return std::max<Value>(0, honor);
}

void tellAttacked(Realm& realm, std::string_view uuid, const BSONObject& report) {
  if (!realm.players.isThere(uuid)) return;
  changeHonor(realm, uuid, report["defenderHonorInc"].GetNumber());
  sendReport(realm, uuid, report);
}

void addAttacks(Realm& realm) {
  realm.services[service::normalBattle.name] = inUse(normalBattle);
  realm.services[service::updateBattleResult.name] = inUse(updateBattleResult);
}
