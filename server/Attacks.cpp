// Fights for players who attack somebody.
#include "combat/CampaignArmy.h"
#include "combat/Encounter.h"
#include "core/BattleReports.h"
#include "core/KingRecord.h"
#include "core/Path.h"
#include "server/Call.h"
#include "server/Features.h"
#include "server/Ladder.h"
#include "server/Mail.h"
#include "server/Offers.h"
#include "server/Versions.h"

namespace {

constexpr int64_t kBattleTime = 10'000;

void changeHonor(Realm& realm, std::string_view uuid, Value change) {
  Field honor = numberAt(realm.store.change(record::player, uuid), "battles.gloryMedals");
  honor.SetNumber(std::max<Value>(0, honor.GetNumber() + change));
}

// The same request again: its answer was lost.
FieldView fought(Call& call) {
  std::string key = call.body["syncKey"].text();
  for (FieldView report : call.realm.store.read(record::account, call.uuid)["attackReports"])
    if (!key.empty() && report["syncKey"] == key) return report;
  return {};
}

BSONObject fight(Call& call, const BattleMode& mode, const std::string& id, FieldView opponent) {
  Realm& realm = call.realm;
  BSONObject settings = gameSettings(realm), attacker = offers::standing(realm, call.uuid);
  int64_t now = realm.time.now();
  for (const char* table : {"Units", "Scrolls", "CompoundScrolls"}) attacker[table] = realm.tables[table];
  Encounter encounter{.mode = mode,
                      .attacker = attacker,
                      .defender = opponent,
                      .oppID = id,
                      .gameSettings = settings,
                      .unitTable = realm.tables["Units"],
                      .now = now,
                      .own = {.king = kingUnitBuff(attacker)},
                      .ignoresShield = offers::isShielded(realm, id),
                      .finds = findsOf(Loot(attacker, now, realm.random), mode)};
  Battle battle = prepareBattle(encounter);
  BSONObject report = writeReport(encounter, battle, battle.fight(realm.random), realm.random,
                                  {.urid = newGuid(), .validTimestamp = now + kBattleTime});
  report["syncKey"] = call.body["syncKey"].text();
  return report;
}

// Armies of the past come from the server's own table; all others were offered to him.
BSONObject defender(Call& call, const BattleMode& mode, const std::string& id) {
  if (mode.name == battle::campaign.name)
    return campaignArmy(call.realm.tables["Campaigns"], call.body["defenderRaw"]["battleID"].str());
  if (mode.name == battle::arena.name) return ladder::opponent(call.realm, call.uuid, id);
  return offers::find(call.realm, call.uuid, mode, id);
}

// Who has won in the arena finds others there.
BSONObject answer(Call& call, FieldView report) {
  BSONObject answer{{"request", "success"}, {"battleFinale", report}};
  if (report["mode"] == battle::arena.name && report["stars"] > 0)
    answer["oppPlayers"] = ladder::match(call.realm, call.uuid);
  return answer;
}

BSONObject normalBattle(Call& call) {
  if (FieldView report = fought(call)) return answer(call, report);
  Realm& realm = call.realm;
  const BattleMode* mode = findBattleMode(call.body["mode"].str());
  std::string id = call.body["defenderID"].text();
  BSONObject opponent = mode ? defender(call, *mode, id) : BSONObject();
  if (!opponent) return failed("notOffered");
  BSONObject report = fight(call, *mode, id, opponent);
  offers::release(realm, call.uuid, id);
  putAt(realm.store.change(record::account, call.uuid), "attackReports.#", report, report["urid"].str());
  changeHonor(realm, call.uuid, report["attackerHonorInc"].GetNumber());
  if (realm.store.read(record::player, id)) {
    changeHonor(realm, id, report["defenderHonorInc"].GetNumber());
    sendReport(realm, id, report);
  }
  if (mode->name == battle::arena.name && report["stars"] > 0) ladder::won(realm, call.uuid, id);
  return answer(call, report);
}

// A player's first battle is fought by his game, and nobody loses anything on its word.
BSONObject updateBattleResult(Call& call) {
  constexpr Value kMost = 30;
  Field account = call.realm.store.change(record::account, call.uuid);
  if (!account["hasFoughtFirst"].b())
    changeHonor(call.realm, call.uuid,
                std::clamp<Value>(call.body["battleFinale"]["attackerHonorInc"].GetNumber(), 0, kMost));
  account["hasFoughtFirst"] = true;
  return success();
}

// --- Shields

BSONObject protection(Call& call) {
  FieldView battles = call.player()["battles"];
  return {{"request", "success"},
          {"protectUntil", battles["protectUntil"].GetNumber()},
          {"protected", battles["protectUntil"] > call.realm.time.now()},
          {"shieldNextAvaiable", battles["shieldNextAvaiable"].GetNumber()}};
}

BSONObject protectStart(Call& call) {
  constexpr Value kHour = 3'600'000, kMost = 30 * 24;
  Value now = call.realm.time.now(), hours = call.body["addHours"].GetNumber();
  FieldView battles = call.player()["battles"];
  if (hours < 1 || hours > kMost) return failed("noSuchShield");
  if (battles["shieldNextAvaiable"] > now) return protection(call);
  Value coolDown = gameSettings(call.realm)["constControl"]["SHIELD_CD"].GetNumber();
  Value until = std::max(now, battles["protectUntil"].GetNumber()) + hours * kHour;
  Field changed = call.changePlayer()["battles"];
  changed["protectUntil"] = until;
  changed["protected"] = true;
  changed["shieldNextAvaiable"] = now + safeMultiply(coolDown, kHour);
  return protection(call);
}

BSONObject protectOver(Call& call) {
  Field battles = call.changePlayer()["battles"];
  battles["protectUntil"] = 0;
  battles["protected"] = false;
  return protection(call);
}

}  // namespace

void addAttacks(Realm& realm) {
  realm.services[service::normalBattle.name] = inUse(normalBattle);
  realm.services[service::updateBattleResult.name] = inUse(updateBattleResult);
  realm.services[service::protectStart.name] = inUse(protectStart);
  realm.services[service::protectOver.name] = inUse(protectOver);
}
