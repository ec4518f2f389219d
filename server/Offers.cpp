/*
 * Records whom a player may attack and for how long, and shows those opponents as they stand now.
 * An offer lies in the asker's "offers" record under the opponent's id, with a mode and an end.
 * hold also marks the opponent's account, share leaves him free for others, and keep stores a made
 * opponent inside the offer itself. find accepts an offer only in its own mode and before its end,
 * prolong renews or drops offers, and release takes them back.
 */
#include "server/Offers.h"

#include "combat/Army.h"
#include "combat/Offer.h"
#include "core/Losses.h"
#include "server/Mail.h"
#include "server/Realm.h"

namespace {

// A number that doesn't exist is left alone. Neither a result nor an amount goes below 0: 50 less
// 80 gives 0, and an amount of -20 takes nothing.
void lose(Field number, Value amount) {
  if (number) number.SetNumber(std::max<Value>(0, number.GetNumber() - std::max<Value>(0, amount)));
}

// Only battles of these two modes take resources and borrowed troops from a defender.
bool isRobbery(FieldView report) {
  return report["mode"] == battle::normal.name || report["mode"] == battle::target.name;
}

// Of the troops that his device knows those that have fallen.
void takeLosses(FieldView account, Field units) {
  for (FieldView report : account["attackReports"]) {
    loseUnits(units, report["unitsLost"]);
    loseBorrowedUnits(units, report["broUnitsLost"]);
  }
  for (FieldView report : account["reports"]) {
    // Arena battles cost the defender no troops.
    if (report["mode"] == battle::arena.name) continue;
    loseUnits(units, report["defenderUnitsLost"]);
    if (isRobbery(report)) loseBorrowedUnits(units, report["defenderBroUnitsLost"]);
  }
}

}  // namespace

namespace offers {

// Works on a copy: the stored player stays as his device knows him, and the losses are subtracted
// anew at each call.
BSONObject standing(Realm& realm, std::string_view uuid) {
  BSONObject player = realm.store.read(record::player, uuid);
  FieldView account = realm.store.read(record::account, uuid);
  Field playerInfo = player["playerInfo"];
  takeLosses(account, player["units"]);
  for (FieldView report : account["reports"]) {
    if (!isRobbery(report)) continue;
    lose(playerInfo["money"]["curPoints"], report["oppLootMoney"].GetNumber());
    lose(playerInfo["material"]["curPoints"], report["oppLootMaterial"].GetNumber());
    lose(playerInfo["civilizationRes"]["curPoints"], report["oppLootCivRes"].GetNumber());
  }
  return player;
}

Value armyWorth(Realm& realm, std::string_view uuid) {
  FieldView units = realm.store.read(record::player, uuid)["units"],
            account = realm.store.read(record::account, uuid);
  // Without reports nothing can be missing, which spares the copy.
  if (account["reports"].Count() + account["attackReports"].Count() == 0) return calcArmyValue(units);
  BSONObject left = units;
  takeLosses(account, left);
  return calcArmyValue(left);
}

bool isShielded(Realm& realm, std::string_view uuid) {
  return realm.store.read(record::player, uuid)["battles"]["protectUntil"] > realm.time.now();
}

bool isHeld(Realm& realm, std::string_view uuid, std::string_view asker) {
  FieldView held = realm.store.read(record::account, uuid)["heldFor"];
  // A hold of the asker's own doesn't count, nor does one that has run out; old marks therefore
  // need no clearing.
  return held["uuid"] != asker && held["until"] > realm.time.now();
}

// Writes both sides with the same end. It doesn't ask isHeld: an earlier mark of somebody else is
// replaced, so the caller has to look first.
void hold(Realm& realm, std::string_view asker, const BattleMode& mode, const std::string& uuid) {
  int64_t until = realm.time.now() + time;
  realm.store.change(record::offers, asker)[uuid] = BSONObject{{"mode", mode.name}, {"until", until}};
  realm.store.change(record::account, uuid)["heldFor"] = BSONObject{{"uuid", asker}, {"until", until}};
}

void holdWanted(Realm& realm, std::string_view asker, const std::string& uuid, const std::string& urid) {
  // hold writes the whole offer anew, so the report's id can only be added after it.
  hold(realm, asker, battle::target, uuid);
  realm.store.change(record::offers, asker)[uuid]["broURID"] = urid;
}

void share(Realm& realm, std::string_view asker, const BattleMode& mode,
           const std::vector<std::string>& ids) {
  const int64_t now = realm.time.now();
  Field offers = realm.store.change(record::offers, asker);
  // Offers of this mode that still run get the full time again; those that have run out are not
  // revived.
  for (Field offer : offers)
    if (offer["mode"] == mode.name && offer["until"] >= now) offer["until"] = now + time;
  for (const std::string& id : ids) offers[id] = BSONObject{{"mode", mode.name}, {"until", now + time}};
}

bool isShared(Realm& realm, std::string_view asker, const BattleMode& mode, const std::string& id) {
  FieldView offer = realm.store.read(record::offers, asker)[id];
  return offer["mode"] == mode.name && offer["until"] >= realm.time.now();
}

void keep(Realm& realm, std::string_view asker, const BattleMode& mode, const std::string& id,
          FieldView made) {
  // The opponent's data lies in the offer, and find returns it from there instead of looking for a
  // player.
  realm.store.change(record::offers, asker)[id] =
      BSONObject{{"mode", mode.name}, {"until", realm.time.now() + time}, {"made", made}};
}

void release(Realm& realm, std::string_view asker, const std::string& id) {
  realm.store.change(record::offers, asker).RemoveField(id);
  // The mark may belong to somebody else by now, if this asker's time had run out; then it stays.
  if (realm.store.read(record::account, id)["heldFor"]["uuid"] == asker)
    realm.store.change(record::account, id).RemoveField("heldFor");
}

void prolong(Realm& realm, std::string_view asker, const BattleMode& mode, int made) {
  int64_t now = realm.time.now();
  std::vector<std::string> gone;
  Field offers = realm.store.change(record::offers, asker);
  // Goes from the last to the first, so that the count spares the newest made ones. With made = 3
  // and five of them, the last three are prolonged and the first two go. One that has run out is
  // sorted out before the count and uses up no place.
  for (Value n = offers.Count(); n-- > 0;) {
    Field offer = offers[n];
    bool isMade = offer.HasField("made");
    if (offer["until"] < now ||
        (offer["mode"] == mode.name && (isMade ? made-- <= 0 : !realm.players.isThere(offer.key()))))
      gone.push_back(offer.key());
    else if (offer["mode"] == mode.name && isMade)
      offer["until"] = now + time;
    else if (offer["mode"] == mode.name)
      hold(realm, asker, mode, offer.key());
  }
  // Released only after the loop, because release removes entries from the very list that it walks
  // through.
  for (const std::string& id : gone) release(realm, asker, id);
}

BSONObject find(Realm& realm, std::string_view asker, const BattleMode& mode, const std::string& id) {
  FieldView offer = realm.store.read(record::offers, asker)[id];
  if (!isShared(realm, asker, mode, id)) return {};
  if (offer.HasField("made")) return offer["made"];
  if (!hearsOfAttacks(realm, id)) return {};
  // Calculated at each call, so losses since the offer was made are included.
  BSONObject player = standing(realm, id);
  if (FieldView urid = offer["broURID"]) {
    player["isBroRevenge"] = true;
    player["broURID"] = urid;
  }
  return player;
}

}  // namespace offers
