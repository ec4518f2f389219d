/*
 * Checks and carries out what a player can do for the council: pay respect, donate from the
 * treasury and activate a policy. Each action first asks its own "why not" method, so a panel and
 * the action refuse for the same reasons. Respect goes out as a parcel and pays its gems only when
 * the answer arrives, while donations and policies go through the brotherhood's change. The
 * council's records are read from the shared database.
 */
#include "nation/CouncilRules.h"

#include "brotherhood/BrotherhoodRules.h"
#include "core/Analytics.h"
#include "core/Council.h"
#include "core/Deeds.h"
#include "core/Format.h"
#include "core/GemPrices.h"
#include "core/Goods.h"
#include "core/Membership.h"
#include "core/NotYet.h"
#include "core/Parcels.h"
#include "storage/Database.h"
#include "storage/GameSettings.h"

// The handler holds this object's address, so the object has to stay alive and in place as long as
// answers can come. The council records are taken over before the reward is given.
CouncilRules::CouncilRules(DataEngine& i) : i_(i) {
  i.parcels.add(service::payRespectToCouncil, {.arrived = [this](FieldView request, FieldView answer) {
                  takeCouncils(i_.d.db, answer);
                  respected(request);
                }});
}

// --- Respect

Value CouncilRules::respectPrice() const { return getCouncilRespectPrice(i_.d.db); }

Value CouncilRules::respectUntil() const {
  return FieldView(i_.d.db)["playerInfo"]["councilTributeUntil"].GetNumber();
}

Refusal CouncilRules::whyWait() const {
  // At the very moment of respectUntil the wait is over.
  return i_.d.serverTime < respectUntil() ? notYet(i_, respectUntil()) : Refusal();
}

Refusal CouncilRules::whyNotPayRespect() const {
  if (Refusal why = whyWait()) return why;
  // The pause begins only when the answer is handled. Until then this check keeps a second payment
  // from being sent.
  if (i_.parcels.isUnderway(service::payRespectToCouncil))
    return {.reason = Refusal::upgrading, .key = "MsgTooFast"};
  return i_.goods.lacking({{good::money, respectPrice()}});
}

// The gems are drawn now and travel in the request. respected reads them from there, so the reward
// is not drawn a second time.
Refusal CouncilRules::payRespect() {
  if (Refusal why = whyNotPayRespect()) return why;
  return i_.parcels.send(service::payRespectToCouncil, {{good::money, respectPrice()}}, "payRespect",
                         {{"count", 1}, {"gem", drawReward()}});
}

// A random part of what the gold is worth in gems, at least 5, but never above the maximum, which
// is applied last. If the gold is worth 40 and the maximum is 15, a fraction of 0.25 gives 10, one
// of 0.05 gives 2 and is raised to 5, and one of 0.5 gives 20 and is cut to 15.
Value CouncilRules::drawReward() {
  constexpr Value kLeast = 5;
  double worth = static_cast<double>(calcResourceToGem(i_, respectPrice(), good::money));
  Value most = FieldView(i_.d.db)["gameSettings"]["maxCouncilGem"].GetNumber();
  return std::min(most, std::max(kLeast, roundEven(i_.random.fraction() * worth)));
}

// The pause counts from the payment: the answer can come late.
void CouncilRules::respected(FieldView request) {
  Value pause = safeMultiply(i_.gameSettings.getConstInt("COUNCIL_TRIBUTE_CD"), kHour);
  Field playerInfo = i_.d.db["playerInfo"];
  // The time kept under the key of the request is when it was paid; if there is none, the server's
  // present time is used. With a pause of 8 hours, a payment at 10:00 answered at 10:05 allows the
  // next one at 18:00.
  Value paid = playerInfo["syncKeys"][request["syncKey"].text()].GetNumber(i_.d.serverTime);
  playerInfo["councilTributeUntil"] = safeAdd(paid, pause);
  const Value gems = request["gem"].GetNumber();
  i_.goods.incGem(gems, "payRespect");
  i_.deeds.did(deed::payRespect);
  i_.shell.toast(i_.lng.getText("SaluteReward", {std::to_string(gems)}), "green");
  i_.analytics.event("gemCouncilRespect", "", "", gems);
  i_.analytics.event("payRespectToCouncil", "", "", 1);
  i_.analytics.event("payRespectToCouncilGem", "", "", gems);
}

// --- What presidents do

Value CouncilRules::donatable() const { return i_.brotherhood.record()["civilizationRes"].GetNumber(); }

// A seat in the council is asked for first, then the player's right to donate, so a member of a
// brotherhood without a seat is told about the seat.
Refusal CouncilRules::whyNotDonate() const {
  if (!isBrotherhoodInCouncil(i_.d.db, getUBID(i_)))
    return {.reason = Refusal::locked, .key = "SCDonateBroNotIn"};
  if (i_.brotherhood.whyNot(bro::donateToCouncil))
    return {.reason = Refusal::locked, .key = "SCDonateLeaderOnly"};
  return {};
}

// An empty treasury is reported before an amount below 1, since no choice of amount would help
// there.
Refusal CouncilRules::whyNotDonate(Value civilizationRes) const {
  if (Refusal why = whyNotDonate()) return why;
  if (donatable() < 1) return {.reason = Refusal::missing, .key = "TreasuryEmpty"};
  return civilizationRes < 1 ? Refusal{Refusal::missing} : Refusal();
}

Refusal CouncilRules::donate(Value civilizationRes) {
  if (Refusal why = whyNotDonate(civilizationRes)) return why;
  // Asking for more than there is gives all there is: 500 with 300 in the treasury sends 300.
  Value count = std::min(civilizationRes, donatable());
  return i_.brotherhood.change(bro::donateToCouncil, service::donateCivToCouncil, {{"count", count}});
}

// Concerns the state of the nation only, not who asks; activatePolicy checks the player. What has
// not been earned is refused with the number it requires.
Refusal CouncilRules::whyNotReady(int policy) const {
  FieldView db = i_.d.db, row = getCouncilPolicy(db, policy);
  if (getCouncilPolicyRequireCheck(db, policy)) return {};
  if (!isPolicyEarned(db, policy))
    return {.reason = Refusal::missing,
            .key = row["requireType"] == 1 ? "NeedsRespect" : "NeedsCivilization",
            .value = getNumberText(row["requireNum"].GetNumber(), i_.lng)};
  // The policy is earned but its turn has not come. The search gives the first one that is not
  // active: with 1 and 2 active, a request for 4 names 3.
  int first = 1;
  while (getCouncilPolicy(db, first)["status"] == 1) ++first;
  return {.reason = Refusal::locked, .key = "PolicyOrder", .value = std::to_string(first)};
}

Refusal CouncilRules::activatePolicy(int policy) {
  FieldView db = i_.d.db;
  if (Refusal why = whyNotReady(policy)) return why;
  // A policy can be ready and yet not open any more, for instance when it is active already or its
  // time has not come; the answer then is simply that it is gone.
  if (!isCouncilPolicyOpen(db, policy, i_.d.serverTime)) return {Refusal::gone};
  if (!hasFirstSeat(db, getUBID(i_)) || i_.brotherhood.whyNot(bro::enact))
    return {.reason = Refusal::locked, .key = "PolicyLeaderHint"};
  return i_.brotherhood.change(bro::enact, service::councilActivatePolicy,
                               {{"policyID", "policy" + std::to_string(policy)}});
}
