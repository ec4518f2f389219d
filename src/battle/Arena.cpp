/*
 * Runs the arena: the list of opponents, the price of searches and attacks, and the chest. A list
 * that was searched for is put in place as soon as it is paid, while one that comes with a
 * battle's result waits in next_ until frame finds no battle going on. The attack counter drives
 * the price, which goes from time sand to gems, and starts over with each period. The rows at the
 * end connect all this to the general battle code.
 */
#include "battle/Arena.h"

#include "battle/BattleRules.h"
#include "battle/Offered.h"
#include "core/Analytics.h"
#include "core/Band.h"
#include "core/Goods.h"
#include "core/Loot.h"
#include "core/NotYet.h"
#include "core/Opponents.h"
#include "core/Period.h"
#include "core/Ranks.h"
#include "core/StartOptions.h"
#include "core/Sync.h"
#include "engine/Platform.h"
#include "net/RemoteDatabaseX.h"
#include "storage/Database.h"

// A declaration is enough here, as the panel is only named as the type to open.
class CtlArenaMatchUI;

namespace {

// Both counters start at 1 and not at 0, since they number the attempt that comes next.
constexpr Period kPeriod{
    .until = "nextReset", .fresh = R"({"searchTimes":1,"attackTimes":1})", .length = 20 * kHour};

FieldView record(const DataEngine& i) { return FieldView(i.d.db)["playerInfo"]["arena"]; }
FieldView control(const DataEngine& i) { return FieldView(i.d.db)["gameSettings"]["arenaControl"]; }

// Of the attack that comes next; the first one is 1.
Value attackTimes(const DataEngine& i) {
  // The counter is read through kPeriod with the server's time and not straight from the record,
  // so that one from a past period doesn't raise the price. Less than 1 counts as 1.
  return std::max<Value>(1, kPeriod.read(record(i), i.d.serverTime)["attackTimes"].GetNumber());
}

Value product(FieldView settings, std::initializer_list<const char*> factors, Value times) {
  for (const char* factor : factors) {
    // A missing factor makes the price unknown instead of leaving it out, which would make it too
    // low. With factors 50 and 2 and times 3, the result is 300.
    if (!settings[factor]) return Cost::unknown;
    times = safeMultiply(times, settings[factor].GetNumber());
  }
  return times;
}

Value palaceFactor(const DataEngine& i) {
  // At least 1, because a factor of 0 would make the search and the attack free.
  return std::max<Value>(1, i.d.db["buildings"]["palaceLv"].GetNumber());
}

// Who has exactly the price can't attack.
Refusal whyNotAttack(const DataEngine& i) {
  // The extra 1 is only for this check: at a price of 300 the player needs 301, but the price that
  // is shown stays 300.
  Cost more = i.battle.arena.getArenaAttackCost();
  more.add({*more.lots()[0].good, 1});
  return i.goods.lacking(more);
}

void countAttack(DataEngine& i, FieldView report) {
  // The price is read before the counter goes up below; afterwards it would be that of the next
  // attack. Only gems are reported.
  if (Lot paid = i.battle.arena.getArenaAttackCost().lots()[0]; paid.good == &good::gem)
    i.analytics.event("GemCostArenaAttack", "", "", -paid.amount);
  Field arena = kPeriod.enter(i.d.db["playerInfo"]["arena"], i.d.serverTime);
  arena["attackTimes"].IncNumber(1);
  i.sync.setArenaData();
  // His place has changed. The answer brings a new list; if it was lost, he gets one when he enters.
  if (report["stars"] > 0) i.battle.arena.forget();
}

}  // namespace

Arena::Arena(DataEngine& i) : i_(i) {
  i.r.answer(service::updateArenaBattleResult, [this](const BSONObject& answer, Handled) { take(answer); });
  i.ranks.told.connect([this] { followRanking(); });
}

void Arena::frame() {
  // The list isn't exchanged during a battle. exchange empties next_ first, so each waiting list
  // is put in place once.
  if (next_ && !FieldView(i_.d.db)["battles"]["matchBattling"].b()) put(*std::exchange(next_, {}));
  if (!kPeriod.renew(i_.d.db["playerInfo"]["arena"], i_.d.serverTime)) return;
  i_.sync.setArenaData();
  i_.d.syncLocalDB();
}

// --- The list

FieldView Arena::list() const { return i_.opponents.arenaMatchData; }

Cost Arena::getArenaSearchCost() const {
  // Without a list the search is free, and so it is for the first one, whose list enter renews.
  if (!list() || isFirst()) return {};
  return {
      {good::timeSand, product(control(i_)["attackControl"], {"baseTS", "palaceRatio"}, palaceFactor(i_))}};
}

// Nobody stands above the first one.
Refusal Arena::whyNotSearch() const {
  if (isFirst()) return {.reason = Refusal::locked, .key = "ArenaTop1Notice"};
  return i_.goods.lacking(getArenaSearchCost());
}

Refusal Arena::search() {
  if (Refusal why = whyNotSearch()) return why;
  // While a request is under way, another press starts none and is not refused either, so that the
  // player doesn't pay twice.
  if (asking_ == 0) i_.platform.game().start(ask());
  return {};
}

// Who was the first one can have lost his place by now.
void Arena::enter() {
  if ((!list() || isFirst()) && asking_ == 0) i_.platform.game().start(ask());
}

Routine Arena::ask() {
  // This lives until the routine ends, also when it leaves early, and keeps asking_ above zero
  // meanwhile. Otherwise search and enter could start a second request.
  Busy asking(asking_);
  auto answer = co_await ::ask(i_, service::getArenaMatch);
  FieldView found = offered(i_, answer);
  if (!found) co_return;
  // Worked out only now, because an answer without opponents costs nothing, and before put,
  // because the price depends on the list that put replaces.
  const Cost price = found["matchData"].Count() > 0 ? getArenaSearchCost() : Cost();
  if (!i_.goods.spend(price, "arenaSearch", [&] { put(found); }))
    i_.shell.toast(i_.lng.getText("DeployPlayerTSHint"), "red");
}

void Arena::put(BSONObject list) {
  i_.opponents.arenaMatchData = std::move(list);
  ++number_;
  // The ranking is asked for again only if it was loaded before.
  if (i_.ranks.list("arenaRank")) i_.ranks.ask();  // he may have another place there
}

// Who was the first one hears of his new place with a new list.
void Arena::followRanking() {
  if (!list() || isFirst()) return;
  for (FieldView fighter : i_.ranks.list("arenaRank"))
    if (fighter["username"] == i_.d.username) i_.opponents.arenaMatchData["arenaRank"] = fighter["rank"];
}

// Leaves an empty list waiting instead of clearing the present one at once, so a battle that still
// runs keeps its list. A list that take stores before the next frame replaces the empty one.
void Arena::forget() { next_.emplace(); }

void Arena::take(FieldView answer) {
  // The result of a battle can reach this through the service's answer or through the attack
  // mode's row. An answer without success or without opponents leaves next_ as it was.
  if (answer["request"] == "success" && answer["oppPlayers"].IsObject()) next_ = answer["oppPlayers"];
}

// --- An attack

Cost Arena::getArenaAttackCost() const {
  FieldView settings = control(i_)["attackControl"];
  const Value times = attackTimes(i_);
  // With a maxTSTimes of 5, the fifth attack still costs time sand and the sixth costs gems. The
  // sand grows with the number of the attack and the palace: factors 100, 2 and 1, third attack,
  // palace level 4 make 100 * 2 * 1 * 12 = 2400.
  if (times <= settings["maxTSTimes"].GetNumber())
    return {{good::timeSand, product(settings, {"baseTS", "palaceRatio", "timeRatio"},
                                     safeMultiply(times, palaceFactor(i_)))}};
  // Without a maximum the price is unknown, not unlimited.
  if (!settings["gemMax"]) return {{good::gem, Cost::unknown}};
  // The gems grow by a power: with a gemRatio of 2 and a gemBase of 2, the sixth attack comes to 2
  // * 64 = 128, and a gemMax of 100 holds it at 100.
  double gems = static_cast<double>(settings["gemRatio"].GetNumber()) *
                std::pow(static_cast<double>(settings["gemBase"].GetNumber()), static_cast<double>(times));
  return {{good::gem, std::min(settings["gemMax"].GetNumber(), roundEven(gems))}};
}

Value Arena::chancesLeft() const {
  // The coming attack is itself one of the chances, hence the 1: with a limit of 5 and the third
  // attack next, 3 are left. Beyond the limit it stays 0.
  return std::max<Value>(0, control(i_)["attackControl"]["maxTSTimes"].GetNumber() - attackTimes(i_) + 1);
}

Value Arena::nextReset() const { return record(i_)["nextReset"].GetNumber(); }

Refusal Arena::choose(const std::string& id) {
  // An opponent from an outdated list is refused first, before the conditions of the attack are
  // looked at.
  if (!i_.opponents.isOppCacheValid("arena")) return {.reason = Refusal::gone, .key = attack::arena.gone};
  if (Refusal why = i_.battle.search.whyNot(attack::arena)) return why;
  i_.battle.search.show(attack::arena, id);
  return {};
}

// --- The chest

bool Arena::isArenaRewardsReady() const {
  // With allowDebug the chest is ready at any time.
  return i_.options.allowDebug || i_.d.serverTime >= arenaNextReward();
}

Value Arena::arenaNextReward() const { return record(i_)["arenaNextReward"].GetNumber(); }

Refusal Arena::whyNotArenaRewards() const {
  if (!isArenaRewardsReady()) return notYet(i_, arenaNextReward());
  // The place in the list decides the reward, so without a list there is nothing to reckon with.
  if (!list()) return {.reason = Refusal::gone, .key = "RankNotReady"};
  return {};
}

void Arena::getArenaRewards() {
  if (whyNotArenaRewards()) return;
  FieldView pays = control(i_)["rewardControl"];
  const Value place = list()["arenaRank"].GetNumber();
  // 0 is the upper half of the ranking, 1 the lower one.
  const Value half =
      roundEven(safeDivide(static_cast<double>(place), static_cast<double>(list()["arenaSize"].GetNumber())));
  // Place 20 of 100 gives 0.2 and so half 0, place 80 gives 0.8 and so half 1. If the settings
  // name no star for it, the chest still has one.
  const int star = std::max(1, bandBetween(pays, "star", half));
  BSONObject rewards =
      i_.loot().open(chest::king(star), {{{"type", "arenaCoin"}, {"amount", rankPays(pays, place, "Coin")}},
                                         {{"type", "gem"}, {"amount", rankPays(pays, place, "Gem")}}});
  // The wait counts from the moment of opening, not from when the chest became ready, so chests
  // don't pile up. It is set before the goods are granted.
  i_.d.db["playerInfo"]["arena"]["arenaNextReward"] = i_.d.serverTime + 8 * kHour;
  i_.sync.setArenaData();
  i_.goods.grant(rewards, "arena", Goods::Telling::popup, chest::king(star).picture);
}

// --- Rows

const AttackMode attack::arena{
    .battle = battle::arena,
    .title = "Arena",
    .leadsBack = true,
    .notice = "ArenaNotice",
    .sentences = "Arena",
    .tellsCouncil = true,
    .gone = "ArenaListOld",
    .whyNot = whyNotAttack,
    .price = [](const DataEngine& i) { return i.battle.arena.getArenaAttackCost(); },
    .fought = deed::arenaBattle,
    .follow = countAttack,
    .answered = [](DataEngine& i, FieldView answer) { i.battle.arena.take(answer); }};

// The panel opens at once, and the empty Refusal says that nothing stood in the way.
const BattleWay way::arena{.name = "Arena", .palaceLv = "arenaUnlockPalaceLv", .enter = [](DataEngine& i) {
                             i.shell.open<CtlArenaMatchUI>();
                             return Refusal();
                           }};
