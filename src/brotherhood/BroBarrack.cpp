/*
 * Trains and raises the brotherhood's army and lends its units to the player. Training and
 * upgrades are tried on a copy of the record, and what the rules report as told is sent to the
 * server. A loan travels as a parcel instead: its answer comes back to the handlers that the
 * constructor registers, which store the units or show why there are none.
 */
#include "brotherhood/BroBarrack.h"

#include "brotherhood/BrotherhoodRules.h"
#include "core/Accounts.h"
#include "core/ByLevel.h"
#include "core/Deeds.h"
#include "core/Membership.h"
#include "core/Parcels.h"
#include "core/Sync.h"
#include "engine/Platform.h"
#include "storage/Database.h"

namespace {

constexpr Good kBroUnit{.name = "broUnit", .path = "brotherhood.units.#.own", .ids = kUnitTypes, .text = "#"};
// This room is not stored as a number but worked out from the brotherhood's record whenever it is
// asked for.
constexpr Good kBroRoom{
    .name = "broRoom",
    .text = "Population",
    .picture = "iconHouse",
    .price = Good::Price::room,
    .amount = [](const DataEngine& i, std::string_view) { return broPopulationLeft(i.d.db["brotherhood"]); }};

RoutineOf<bool> trainForAll(DataEngine& i, const TrainedArmy& army, TrainOrder order) {
  // The order is checked again here, whatever the caller has checked, and broTrain() can still
  // refuse it afterwards.
  if (whyNotTrain(i, army, order)) co_return false;
  // broTrain() works on this copy, so a refusal or a lost request leaves no half-made change in
  // the real record.
  BSONObject copy = i.brotherhood.record();
  BroChange change = broTrain(copy, i.d.db, order);
  if (change.why) co_return false;
  co_return co_await i.brotherhood.request(service::brotherhoodTrain, std::move(change.told));
}

}  // namespace

// constinit has it ready before any code runs, so other globals can point to it whatever the order
// of their files.
constinit const TrainedArmy kBroArmy{
    .record = "brotherhood.units.#",
    .unit = &kBroUnit,
    .money = &good::broMoney,
    .timeSand = &good::broTimeSand,
    .room = &kBroRoom,
    .barracks = "brotherhood.Barrack",
    .isReduced = false,
    .whyNot = [](const DataEngine& i) { return i.brotherhood.whyNot(bro::train); },
    .train = trainForAll,
    .success = "BroTroopsTrained"};

// The handlers keep `this`, so the object has to live, at the same place, as long as parcels may
// call them.
BroBarrack::BroBarrack(DataEngine& i) : i_(i) {
  i.parcels.add(service::brotherhoodBorrowUnits,
                {.arrived = [this](FieldView request, FieldView answer) { borrowed(request, answer); },
                 .refused =
                     [this](FieldView, FieldView answer) {
                       // A refusal can bring a newer record. It is taken over only while he is a
                       // member, as he may have left during the wait.
                       if (isPlayerInBrotherhood(i_)) replaceBroData(i_, answer["brotherhood"]);
                       i_.accounts.showErrorInfo(answer);
                     }});
}

// --- Its levels

FieldView BroBarrack::nextLevel() const {
  FieldView record = i_.brotherhood.record();
  return nextBroBarrack(record, record["Barrack"]);
}

Value BroBarrack::mostPopulation() const {
  Value most = 0;
  FieldView barracks = i_.brotherhood.record()["Barrack"];
  // Goes up from level 1 until one is missing, so the levels must have no gap. Limits of 100, 150
  // and 200 give 200, as the last one found and not as the greatest; without levels it is 0.
  for (Value lv = 1; FieldView level = byLevel(barracks, "lv", lv); ++lv)
    most = level["maxPopulation"].GetNumber();
  return most;
}

Refusal BroBarrack::whyNotUpgrade() const {
  FieldView record = i_.brotherhood.record(), next = nextLevel();
  // Comes first, because the cost below is that of the next level.
  if (!next) return {Refusal::lastLevel};
  if (Refusal why = i_.brotherhood.whyNot(bro::raise)) return why;
  return lackingIn(record, broBarrackCost(next));
}

Refusal BroBarrack::upgrade() {
  if (Refusal why = whyNotUpgrade()) return why;
  // The upgrade is made on a copy to learn what to tell the server and whether the rules refuse
  // it.
  BSONObject copy = i_.brotherhood.record();
  BroChange change = upgradeBroBarrack(copy, i_.d.db, copy["Barrack"]);
  if (change.why) return change.why;
  return i_.brotherhood.change(bro::raise, service::brotherhoodBarrackUpgrade, std::move(change.told), {},
                               [this] { i_.shell.toast(i_.lng.getText("BroBarrackUpgraded"), "green"); });
}

// --- Loans

Value BroBarrack::mostToBorrow(std::string_view type) const {
  FieldView db = i_.d.db, unit = i_.brotherhood.record()["units"][type];
  Value one = unitPopulation(db, type, unit["unitPhase"].GetNumber());
  // Both the stock and the room set a limit: with 40 units, room for 80 and 4 places for each
  // unit, 20 can come. A result below zero becomes 0.
  return std::max<Value>(0, std::min(unit["own"].GetNumber(), safeDivide(borrowRoom(db, db), one)));
}

Refusal BroBarrack::whyNotBorrow(const BroLoan& loan) const {
  if (Refusal why = i_.brotherhood.whyNot(bro::borrow)) return why;
  return whyNotLend(i_.brotherhood.record(), i_.d.db, i_.d.db, loan);
}

// No goods leave with the request: its success brings the units.
Refusal BroBarrack::borrow(const BroLoan& loan) {
  if (Refusal why = whyNotBorrow(loan)) return why;
  // The phase is that of the brotherhood's units, not of the player's own. At 4 places each, 10
  // units are sent as a borrowPopulation of 40.
  Value one = unitPopulation(i_.d.db, loan.type,
                             i_.brotherhood.record()["units"][loan.type]["unitPhase"].GetNumber());
  return i_.parcels.send(service::brotherhoodBorrowUnits, {}, "borrowUnits",
                         {{"username", i_.d.username},
                          {"unitType", loan.type},
                          {"amount", loan.amount},
                          {"borrowPopulation", safeMultiply(one, loan.amount)}});
}

void BroBarrack::borrowed(FieldView request, FieldView answer) {
  BSONObject lent = answer["broArmy"];
  if (!lent) {  // not every server tells them
    // The loan is worked out on a copy, since only the player's share is wanted from it; the
    // brotherhood's record comes from the answer.
    BSONObject copy = i_.brotherhood.record();
    const BroLoan loan{request["unitType"].str(), request["amount"].GetNumber()};
    lent = lendBroUnits(copy, i_.d.db, loan, i_.d.username, i_.d.serverTime);
  }
  // Replaces broArmy as a whole and adds nothing to what stood there.
  i_.d.db["units"]["broArmy"] = lent;
  i_.sync.setUnits();
  // Stands after the loan was worked out, because the new record may already be without the lent
  // units. If he has left by now, he keeps the units, but the record is not taken over.
  if (isPlayerInBrotherhood(i_)) replaceBroData(i_, answer["brotherhood"]);
  i_.shell.toast(i_.lng.getText("BroBorowed"), "green");
  i_.deeds.did(deed::borrowUnits);
}
