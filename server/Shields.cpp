// While a player is shielded, nobody can attack him.
#include "server/Call.h"
#include "server/Features.h"
#include "server/Versions.h"

namespace {

BSONObject protection(Call& call) {
  FieldView battles = call.player()["battles"];
  return {{"request", "success"},
          {"protectUntil", battles["protectUntil"].GetNumber()},
          {"protected", battles["protectUntil"] > call.realm.time.now()},
          {"shieldNextAvaiable", battles["shieldNextAvaiable"].GetNumber()}};
}

BSONObject protectStart(Call& call) {
  constexpr Value kMost = 30 * 24;
  Value now = call.realm.time.now(), hours = call.body["addHours"].GetNumber();
  FieldView battles = call.player()["battles"];
  if (hours < 1 || hours > kMost) return failed("noSuchShield");
  // If this answer gets lost, the next device pays; a heartbeat tells when it is done.
  call.changePlayer()["playerInfo"]["shieldAsked"] = hours;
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

// A game of an earlier version never says that it has paid.
void forgetAsked(Call& call) {
  if (!call.body["playerData"].HasField("shieldAsked"))
    call.changePlayer()["playerInfo"].RemoveField("shieldAsked");
}

}  // namespace

void addShields(Realm& realm) {
  realm.services[service::protectStart.name] = inUse(protectStart);
  realm.services[service::protectOver.name] = inUse(protectOver);
  realm.heartbeatDues.push_back(forgetAsked);
}
