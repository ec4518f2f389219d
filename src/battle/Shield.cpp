/*
 * Buys hours of protection so that the request outlasts a broken link. addShieldTime() checks the
 * hours and stores them under kAsked; finishShield() asks the server and pays once it has agreed.
 * resumeShield() runs that second half again for hours still without an answer.
 */
#include "battle/Shield.h"

#include "core/Analytics.h"
#include "core/Ask.h"
#include "core/Deeds.h"
#include "core/Goods.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

namespace {

constexpr std::string_view kAsked = "shieldAsked";  // the hours, until the server has answered

Value left(const DataEngine& i, std::string_view until) {
  return std::max<Value>(0, FieldView(i.d.db)["battles"][until].GetNumber() - i.d.serverTime);
}

}  // namespace

Value getShieldCountdown(const DataEngine& i) { return left(i, "protectUntil"); }
Value getShieldAvaiableCountdown(const DataEngine& i) { return left(i, "shieldNextAvaiable"); }

// An hour has 3600 seconds, so 8 hours cost 28800 of time sand.
Cost shieldPrice(Value hours) { return {{good::timeSand, safeMultiply(hours, kHour / kSecond)}}; }

Refusal whyNotShield(const DataEngine& i, Value hours) {
  if (hours < 1) return {Refusal::gone};
  if (getShieldAvaiableCountdown(i) > 0) return {.reason = Refusal::locked, .key = "ShieldFailed"};
  return i.goods.lacking(shieldPrice(hours));
}

static RoutineOf<bool> finishShield(DataEngine& i) {
  Value hours = FieldView(i.d.db)["playerInfo"][kAsked].GetNumber();
  // Nothing is waiting, so a resume ends here without a word to the player.
  if (hours == 0) co_return false;
  BSONObject parameters{{"addHours", hours}};
  auto answer = co_await ask(i, service::protectStart, std::move(parameters));
  if (!answer) co_return false;  // the server may have begun it: the next start asks again
  // An answer settles the request even if it is a refusal; hours left here would be asked for
  // again.
  i.d.db["playerInfo"].RemoveField(kAsked);
  bool isThere = (*answer)["request"] == "success";
  auto protect = [&] {
    for (const char* member : {"protectUntil", "protected", "shieldNextAvaiable"})
      i.d.db["battles"][member] = FieldView(*answer)[member];
  };
  // The new times are handed to spend() instead of being written here, so that protection comes
  // together with its payment.
  if (isThere) isThere = i.goods.spend(shieldPrice(hours), "shield", protect);
  if (!isThere) {
    // Saves that kAsked is gone; otherwise a restart could find it and ask again.
    i.d.syncLocalDB();
    i.shell.toast(i.lng.getText("ShieldFailed"), "red");
    co_return false;
  }
  i.deeds.did(deed::shield);
  i.analytics.event("Shield", "Activate", "Shield", hours);
  co_return true;
}

RoutineOf<bool> addShieldTime(DataEngine& i, Value hours) {
  if (Refusal why = whyNotShield(i, hours)) {
    i.shell.toast(why.text(i.lng), "red");
    co_return false;
  }
  i.d.db["playerInfo"][kAsked] = hours;
  // Saved before the request leaves, or the hours would be lost if the game ended during the wait.
  i.d.syncLocalDB();
  co_return co_await finishShield(i);
}

Routine resumeShield(DataEngine& i) { co_await finishShield(i); }
