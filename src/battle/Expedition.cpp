/*
 * Runs a chain of battles by the server's clock. enter() opens the panel, asking the server for
 * opponents first if the list is empty; startBattle() closes the way and makes the first battle
 * due, and frame() calls fight() whenever one is. fight() settles a battle at once, but the
 * queries hold its result back until the battle's time is over. Units, closing time and resets are
 * kept in the player's database record, while the course of a run is only in run_.
 */
#include "battle/Expedition.h"

#include "battle/BattleRules.h"
#include "battle/Offered.h"
#include "combat/Army.h"
#include "core/Accounts.h"
#include "core/GemPrices.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "core/Loot.h"
#include "core/Opponents.h"
#include "core/Path.h"
#include "core/Period.h"
#include "core/Sync.h"
#include "engine/Platform.h"
#include "storage/Database.h"

class CtlExpeditionUI;

namespace {

// The purchase is valid while fewer than this many were made in the period, so the sixth is the
// last.
constexpr Value kMostResets = 6;
constexpr Period kResets{.until = "nextReset", .fresh = R"({"gemResetTimes":0})"};

FieldView record(const DataEngine& i) { return FieldView(i.d.db)["playerInfo"]["expedition"]; }
Value closedUntil(const DataEngine& i) { return record(i)["nextAvailable"].GetNumber(); }
// Never negative, so 0 means open: closed until 5000 at server time 7000 gives 0, not -2000.
Value left(const DataEngine& i) { return std::max<Value>(0, closedUntil(i) - i.d.serverTime); }
Value resets(const DataEngine& i) {
  return kResets.read(record(i), i.d.serverTime)["gemResetTimes"].GetNumber();
}

void renewResets(DataEngine& i) {
  if (!kResets.renew(i.d.db["playerInfo"]["expedition"], i.d.serverTime)) return;
  i.sync.setExpedition();
  i.d.syncLocalDB();
}

// The count is brought into the current period before 1 is added to it. With nextAvailable at 0,
// left() is 0 at once.
void reopen(DataEngine& i) {
  Field expedition = kResets.enter(i.d.db["playerInfo"]["expedition"], i.d.serverTime);
  expedition["nextAvailable"] = 0;
  expedition["gemResetTimes"].IncNumber(1);
  i.sync.setExpedition();
}

// Such units need no room in the city. The sliders go over five times as much as there is.
constexpr Good kUnit{.name = "expeditionUnit",
                     .path = "playerInfo.expedition.units.#.own",
                     .ids = kUnitTypes,
                     .text = "#",
                     .changed = [](DataEngine& i, std::string_view) { i.sync.setExpedition(); }};
// Only bounds the sliders, since kExpeditionArmy does not need room: a maxPopulation of 200 gives
// 1000.
constexpr Good kRoom{.name = "expeditionRoom",
                     .text = "Population",
                     .picture = "iconHouse",
                     .price = Good::Price::room,
                     .amount = [](const DataEngine& i, std::string_view) {
                       return safeMultiply(5, i.d.db["playerInfo"]["maxPopulation"].GetNumber());
                     }};

// Training ends with the start, because run_.army and run_.worth are taken there. Units added
// later would be missing from the price of a resurrection and from the army it brings back.
Refusal whyNotTrainNow(const DataEngine& i) {
  return i.battle.expedition.status() == Expedition::preparing ? Refusal() : Refusal{Refusal::locked};
}

}  // namespace

constinit const TrainedArmy kExpeditionArmy{.record = "units.#",
                                            .unit = &kUnit,
                                            .money = &good::money,
                                            .timeSand = &good::timeSand,
                                            .room = &kRoom,
                                            .needsRoom = false,
                                            .whyNot = whyNotTrainNow,
                                            .event = "ExpeditionTrainCost",
                                            .success = "TrainSuccess",
                                            .endsPanel = true};

// The name under purchase must match the mode that the constructor of Expedition registers in
// gemUsage.
const BattleWay way::expedition{.name = "Expedition",
                                .palaceLv = "expeditionUnlockPalaceLv",
                                .enter = [](DataEngine& i) { return i.battle.expedition.enter(); },
                                .load = renewResets,
                                .closed = {.title = "CampaignCD",
                                           .until = closedUntil,
                                           .purchase = "clearExpeditionCD",
                                           .question = "GemRequestGeneral"}};

Expedition::Expedition(DataEngine& i) : i_(i) {
  // The price takes the time left times the resets made plus 3. With two hours left and one reset
  // made, (1 + 3) * 2 = 8 hours are charged; the factor goes from 3 up to 8.
  i.gemUsage.add({.mode = "clearExpeditionCD",
                  .valid = [&i](FieldView) { return left(i) > 0 && resets(i) < kMostResets; },
                  .price = [&i](FieldView) { return calcTimeToGem(i, safeMultiply(left(i), resets(i) + 3)); },
                  .effect = [&i](FieldView) { reopen(i); },
                  .event =
                      [](FieldView) {
                        return GemPurchase::Event{"clearExpeditionCD", "", 1};
                      }});
  // These callbacks keep this, so the Expedition must stay at its address as long as gemUsage can
  // call them.
  i.gemUsage.add({.mode = "expeditionResurrect",
                  .valid = [this](FieldView) { return canResurrect(); },
                  .price = [this](FieldView) { return getExpeditionResurrectPrice(); },
                  .effect = [this](FieldView) { resurrect(); },
                  .event = [](FieldView) { return GemPurchase::Event{"gemBuyExpeditionResurrect"}; }});
}

// --- The opponents

FieldView Expedition::opponents() const { return i_.opponents.expeditionOppList; }

// The check for the closing time comes before prepare(), which wipes run_: a refused entry leaves
// the run as it is. An empty refusal does not mean that the panel is open yet, as ask() may still
// be waiting for the server.
Refusal Expedition::enter() {
  if (left(i_) > 0) return {.reason = Refusal::locked, .key = "CampaignCD"};
  prepare();
  if (opponents()) {
    i_.shell.open<CtlExpeditionUI>();
  } else if (asking_ == 0) {
    i_.platform.game().start(ask());
  }
  return {};
}

Routine Expedition::ask() {
  // Counts in asking_ until the routine ends, whichever way it leaves, so that enter() does not
  // ask twice at a time.
  Busy asking(asking_);
  BSONObject parameters{{"nation", i_.accounts.getPlayerNation()}};
  // The leading colons are needed, as the member ask() hides the global function here.
  auto answer = co_await ::ask(i_, service::getExpeditionMatch, std::move(parameters));
  FieldView found = offered(i_, answer);
  if (!found) co_return;
  i_.opponents.expeditionOppList = found;
  i_.shell.open<CtlExpeditionUI>();
}

// --- The army

FieldView Expedition::army() const { return record(i_)["units"]; }

// The stock already lacks the fallen when a battle has just been settled. For a battle due at 20 s
// this gives the army that went in until 30 s, and what is left of it from then on.
FieldView Expedition::knownArmy() const {
  const bool isFighting = !run_.battles.empty() && i_.d.serverTime < run_.battles.back().until;
  return isFighting ? FieldView(run_.fighting) : army();
}

// Sets the number of each type, also where it is 0, so an empty argument clears the army. Sending
// the change is left to the caller.
void Expedition::setArmy(const PerUnit<Value>& own) {
  for (std::string_view type : kUnitTypes)
    putAt(i_.d.db, "playerInfo.expedition.units.#", BSONObject{{"own", PerUnit<Value>(own)[type]}}, type);
}

void Expedition::save() {
  i_.sync.setExpedition();
  i_.d.syncLocalDB();
}

// He fights as at home, with other numbers. What his brotherhood has lent him stays there.
BSONObject Expedition::attacker() const {
  FieldView db = i_.d.db;
  BSONObject attacker = BSONObject::obj();
  for (const char* section : {"playerInfo", "strategies", "buff", "battles"}) attacker[section] = db[section];
  attacker["units"] = BSONObject::obj();
  for (std::string_view type : kUnitTypes) {
    attacker["units"][type] = db["units"][type];
    // Only the number is the expedition's own; the rest of the unit's record comes from home.
    attacker["units"][type]["own"] = army()[type]["own"].GetNumber();
  }
  return attacker;
}

// --- A run

void Expedition::prepare() { run_ = {}; }

// Only the lack of troops names a key; a wrong status, a closed way or missing opponents give a
// bare lock.
Refusal Expedition::whyNotStart() const {
  auto isThere = [&](std::string_view type) { return army()[type]["own"] > 0; };
  if (run_.status != preparing || left(i_) > 0 || !opponents()) return {Refusal::locked};
  if (std::ranges::none_of(kUnitTypes, isThere)) return {.reason = Refusal::locked, .key = "BattleNeedTroop"};
  return {};
}

Refusal Expedition::startBattle() {
  if (Refusal why = whyNotStart()) return why;
  // Due now, so the next frame() fights the first battle. The worth and the army are noted here
  // because fight() soon changes the stock.
  run_ = {.status = running, .due = i_.d.serverTime, .worth = calcArmyValue(attacker()["units"])};
  for (std::string_view type : kUnitTypes) run_.army[type] = army()[type]["own"].GetNumber();
  // The day counts from the start of the run, not from its end, and quitting does not shorten it.
  i_.d.db["playerInfo"]["expedition"]["nextAvailable"] = i_.d.serverTime + Period::day;
  i_.deeds.did(deed::expeditionBattle);
  save();
  return {};
}

// One battle a call at most. After a gap the following calls catch up, one battle each.
void Expedition::frame() {
  if (run_.status == running && i_.d.serverTime >= run_.due) fight();
}

void Expedition::fight() {
  const auto number = static_cast<Value>(run_.battles.size());
  // The battles fought so far give the index of the next opponent: of five, number 4 is the last,
  // as 4 + 1 >= 5.
  const bool isLast = number + 1 >= opponents().Count();
  BSONObject own = attacker();
  Encounter encounter = i_.battle.meet(battle::expedition, opponents()[number].key());
  encounter.attacker = own;
  Battle battle = i_.battle.prepare(encounter);
  BSONObject report = writeReport(encounter, battle, battle.fight(i_.random), i_.random, {});

  const int stars = toInt(report["stars"].GetNumber());
  run_.battles.push_back({.until = run_.due + battleTime, .stars = stars});
  // Counted from the old due time, not from now, so late frames do not stretch the run: battles
  // due at 0, 10 and 20 s keep these times even if they are fought at 25 s.
  run_.due += battleTime;
  // Must come before setArmy(), or knownArmy() would give away the losses.
  run_.fighting = army();
  PerUnit<Value> survivors{};
  // After a defeat or the last victory the survivors stay at zero for each type, so the stock is
  // emptied.
  if (isLast || stars < 1) {
    run_.status = over;
  } else {
    // 100 units with 30 lost go on as 70; the floor keeps the stock from falling below zero.
    for (std::string_view type : kUnitTypes)
      survivors[type] =
          std::max<Value>(0, army()[type]["own"].GetNumber() - report["unitsLost"][type].GetNumber());
  }
  setArmy(survivors);
  save();
}

// The pointer leads into run_.battles. Do not keep it across fight(), resurrect() or anything that
// resets the run.
const Expedition::Fought* Expedition::fought(size_t opponent) const {
  return opponent < run_.battles.size() ? &run_.battles[opponent] : nullptr;
}

bool Expedition::hasChest(size_t opponent) const {
  const Fought* battle = fought(opponent);
  return battle && battle->stars > 0 && !battle->isOpened && i_.d.serverTime >= battle->until;
}

void Expedition::claimRewards(size_t opponent) {
  if (!hasChest(opponent)) return;
  // Marked before the goods are granted, so a second call finds no chest.
  run_.battles[opponent].isOpened = true;
  i_.goods.grant(i_.loot().open(chest::expedition), "expedition", Goods::Telling::popup,
                 chest::expedition.picture);
}

// Does not look at the time, unlike hasChest(). The exchange tests and marks in one step, so
// calling this twice grants each chest once; lost battles are not marked.
void Expedition::claimAll() {
  for (Fought& battle : run_.battles)
    if (battle.stars > 0 && !std::exchange(battle.isOpened, true))
      i_.goods.grant(i_.loot().open(chest::expedition), "expedition");
}

// --- After a lost battle

bool Expedition::isLost(size_t opponent) const {
  const Fought* battle = fought(opponent);
  return battle && battle->stars < 1 && i_.d.serverTime >= battle->until;
}

// After five victories the run is over too, but its last battle is not lost. isLost() also waits
// for the end of the battle, so the offer cannot betray the result early.
bool Expedition::canResurrect() const {
  return run_.status == over && !run_.battles.empty() && isLost(run_.battles.size() - 1);
}

// Priced by the worth at the start, since the stock is empty after a defeat.
Value Expedition::getExpeditionResurrectPrice() const {
  return getArmyPrice(i_.d.db["gameSettings"], run_.worth, "gemPriceExpeditionMax");
}

// Removing the lost battle makes fight() meet the same opponent again: after a defeat in the
// third, two battles remain and the next index is 2. The whole starting army returns, and chests
// of earlier victories stay.
void Expedition::resurrect() {
  constexpr Value kPause = 500;
  run_.battles.pop_back();
  run_.status = running;
  run_.due = i_.d.serverTime + kPause;
  setArmy(run_.army);
  i_.sync.setExpedition();
}

// Emptying the list of opponents makes the next enter() ask the server for new ones.
void Expedition::confirmQuit() {
  run_ = {};
  setArmy({});
  i_.opponents.expeditionOppList = {};
  save();
}
