/*
 * Gives a simulated player the things he can do against or together with others, each as a
 * function that takes the running game and tells whether it came off. Calls into the engine's
 * rules give back a reason when they refuse, so a truthy result ends the attempt and `!` in front
 * of a call reads as "accepted". After an accepted call most functions let `waits` run before they
 * look at the outcome. The table at the end puts them in order, some with a number of repetitions,
 * and whoever works through it can stop repeating at the first false. They share one game, so
 * troops and goods spent by an earlier habit are gone for a later one.
 */
#include "tests/game/Habits.h"

#include "army/Training.h"
#include "battle/BattleRules.h"
#include "battle/Campaign.h"
#include "battle/Shield.h"
#include "brotherhood/BrotherhoodRules.h"
#include "city/City.h"
#include "core/Cities.h"
#include "core/Council.h"
#include "core/Goods.h"
#include "core/Membership.h"
#include "core/Opponents.h"
#include "core/Sync.h"
#include "nation/CityLists.h"
#include "nation/CityLoot.h"
#include "nation/Deployment.h"
#include "nation/NationRules.h"
#include "social/SocialRules.h"
#include "worldmap/WorldMapRules.h"

namespace {

// --- Battles

bool fightTheOneOnShow(PlayedGame& game) {
  // A refused attack leaves the search again, so that the opponent on show does not stay open for
  // the next habit. An accepted one rests in steps of 5 for as long as the reason against a new
  // attack is "BattleNeedWait", twelve times at most, and counts as done even if that reason still
  // stands afterwards.
  DataEngine& i = game.engine();
  if (i.battle.attacks.attack()) {
    i.battle.search.leave();
    return false;
  }
  for (int n = 0; n < 12 && i.battle.attacks.whyNot().key == "BattleNeedWait"; ++n) rest(game, 5);
  return true;
}

bool fight(PlayedGame& game, const AttackMode& mode) {
  DataEngine& i = game.engine();
  // An accepted search is not yet an opponent: `mode()` has to become set before there is anybody
  // to attack, and if it does not in time, no attack is tried.
  if (i.battle.search.begin(mode)) return false;
  return game.hand.waitUntil([&] { return i.battle.search.mode(); }, 3) && fightTheOneOnShow(game);
}

bool matchBattle(PlayedGame& game) { return fight(game, attack::normal); }

bool campaign(PlayedGame& game) { return fight(game, attack::campaign); }

bool isOpen(const DataEngine& i, const BattleWay& way) {
  // `way.palaceLv` is not a level but the key under which the settings hold the level needed. A
  // palace exactly at that level is enough.
  return i.d.db["buildings"]["palaceLv"] >= i.d.db["gameSettings"]["pvpControl"][way.palaceLv].GetNumber();
}

bool arena(PlayedGame& game) {
  DataEngine& i = game.engine();
  Arena& arena = i.battle.arena;
  if (!isOpen(i, way::arena) || arena.chancesLeft() < 1) return false;
  arena.enter();
  // A new search is made only if the cached opponents are no longer valid and a list is there
  // already. Its result is ignored, because what counts is whether `matchData` has somebody in it
  // after the wait.
  if (!i.opponents.isOppCacheValid("arena") && arena.list()) std::ignore = arena.search();
  waits(game);
  FieldView opponents = arena.list()["matchData"];
  // The count is checked first, so that `opponents[0]` is not touched in an empty list. The key of
  // the entry, not its content, is what `choose` takes.
  return opponents.Count() > 0 && !arena.choose(opponents[0].key()) && fightTheOneOnShow(game);
}

bool arenaChest(PlayedGame& game) {
  Arena& arena = game.engine().battle.arena;
  if (!isOpen(game.engine(), way::arena) || !arena.isArenaRewardsReady()) return false;
  arena.enter();
  waits(game);
  arena.getArenaRewards();
  // The claim's own result is not used: the chest counts as taken only when it is no longer ready.
  return !arena.isArenaRewardsReady();
}

bool expedition(PlayedGame& game) {
  DataEngine& i = game.engine();
  Expedition& expedition = i.battle.expedition;
  if (!isOpen(i, way::expedition) || expedition.enter()) return false;
  waits(game);
  trainArmy(game, kExpeditionArmy);
  if (expedition.startBattle()) return false;
  rest(game, 55);
  // Claims the rewards numbered 0 to 4 without looking at the results, so a claim that is refused
  // does not keep the later ones or the quitting from happening. From here on the habit counts as
  // done, however the battle went.
  for (size_t n = 0; n < 5; ++n) expedition.claimRewards(n);
  expedition.confirmQuit();
  return true;
}

bool revenge(PlayedGame& game) {
  DataEngine& i = game.engine();
  for (const Report& report : i.battle.reports(Report::defender)) {
    // Reports that allow no revenge, or whose revenge is refused, are passed over. The first one
    // accepted decides the result, even if the fight then fails, and no second report is tried in
    // the same call.
    if (!report.canRevenge() || report.revenge()) continue;
    waits(game);
    return i.battle.search.mode() && fightTheOneOnShow(game);
  }
  return false;
}

bool shield(PlayedGame& game) {
  DataEngine& i = game.engine();
  constexpr Value kHours = 2;
  // For 2 hours he must hold 4 * 2 * 3,600 = 28,800 timeSand, otherwise he leaves it.
  if (whyNotShield(i, kHours) || i.goods.held(good::timeSand) < 4 * kHours * 3'600) return false;
  game.platform.game().start([&i]() -> Routine { std::ignore = co_await addShieldTime(i, kHours); });
  return waits(game) && getShieldCountdown(i) > 0;
}

// --- Others

bool talk(PlayedGame& game) {
  DataEngine& i = game.engine();
  bool isSaid = false;
  // Goes on to the next kind after a success, since `|=` still evaluates its right side. Within a
  // kind `&&` stops early, so nothing is sent where the chat is closed or costs something.
  for (const ChatKind* kind : {&chat::world, &chat::nation, &chat::brotherhood})
    isSaid |=
        i.social.chat.isOpen(*kind) && i.social.chat.price(*kind) == 0 && i.social.chat.send(*kind, "Hello!");
  return isSaid;
}

// Once he can pay for it. Who joins another's never learns what leaders do.
bool foundBrotherhood(PlayedGame& game) {
  DataEngine& i = game.engine();
  if (isPlayerInBrotherhood(i) || i.city.find(kind::foreignMinistry).lv() < 1) return false;
  // `substr` takes fewer than eight characters if the username is shorter, so the name has at most
  // 13.
  const std::string name = "Wall " + i.d.username.substr(0, 8);
  return !i.brotherhood.create({.name = name, .icon = "bro1", .desc = "Together"}) && waits(game) &&
         isPlayerInBrotherhood(i);
}

bool acceptMembers(PlayedGame& game) {
  BrotherhoodRules& brotherhood = game.engine().brotherhood;
  return any(brotherhood.applicants(),
             [&](FieldView applicant) { return !brotherhood.accept(applicant.key()) && waits(game); });
}

bool donate(PlayedGame& game) {
  DataEngine& i = game.engine();
  std::vector<Lot> goods;
  // Offers a tenth of each, so 500 held gives 50, and leaves out a good of which there is nothing
  // to give. Membership is tested only below, before anything is sent.
  for (const Good* good : {&good::money, &good::material, &good::timeSand, &good::civilizationRes})
    if (Value part = i.goods.held(*good) / 10; part > 0) goods.push_back({good, "", part});
  return isPlayerInBrotherhood(i) && !i.brotherhood.donate(goods) && waits(game);
}

bool raiseBoost(PlayedGame& game) {
  BrotherhoodRules& brotherhood = game.engine().brotherhood;
  return any(brotherhood.buffs(),
             [&](const BroBuff& buff) { return !brotherhood.upgradeBuff(buff.index) && waits(game); });
}

bool trainForAll(PlayedGame& game) { return trainArmy(game, kBroArmy); }

bool raiseBarrack(PlayedGame& game) { return !game.engine().brotherhood.barrack.upgrade() && waits(game); }

bool borrow(PlayedGame& game) {
  BroBarrack& barrack = game.engine().brotherhood.barrack;
  return any(kUnitTypes, [&](std::string_view type) {
    // Asks for as much of a type as the barrack says can be borrowed. A refusal for one type does
    // not rule out the others.
    return !barrack.borrow({std::string(type), barrack.mostToBorrow(type)}) && waits(game);
  });
}

// Within a minute the server has found somebody.
bool beginWar(PlayedGame& game) {
  DataEngine& i = game.engine();
  if (i.brotherhood.war.search()) return false;
  waits(game);
  // The rest is longer than the minute the search may take. The beat is asked for afterwards, so
  // that the news of an opponent can arrive while `waitUntil` looks for it.
  rest(game, 70);
  i.sync.beatSoon();
  return game.hand.waitUntil([&] { return !i.brotherhood.war.whyNotAttack(); }, 3);
}

bool broWar(PlayedGame& game) { return isPlayerInBrotherhood(game.engine()) && fight(game, attack::broWar); }

bool payRespect(PlayedGame& game) { return !game.engine().nation.council.payRespect() && waits(game); }

bool enact(PlayedGame& game) {
  CouncilRules& council = game.engine().nation.council;
  // Half of what can be given goes to the council first, and a refusal does not matter. Then
  // policies are tried from 1 upwards and the first accepted ends the habit: if 1 and 2 are
  // refused and 3 is not, 4 is never asked for.
  std::ignore = council.donate(council.donatable() / 2);
  waits(game);
  for (int policy = 1; policy <= kPolicies; ++policy)
    if (!council.activatePolicy(policy)) return waits(game);
  return false;
}

// `part` is a divisor: 1 gives the whole army, 4 a quarter, so 200 of a type become 50.
PerUnit<Value> partOfArmy(const DataEngine& i, Value part) {
  PerUnit<Value> troops{};
  for (std::string_view type : kUnitTypes) troops[type] = i.d.db["units"][type]["own"].GetNumber() / part;
  return troops;
}

// All of them, to the city at war that is easiest to take.
bool deploy(PlayedGame& game) {
  DataEngine& i = game.engine();
  std::string weakest;
  Value stars = 100;
  // Only a city whose `st` is below 100 can be chosen. The comparison is strict, so with 40, 25
  // and 25 the first 25 wins, and a nearby city wins over a major one with the same value.
  for (CityList list : {CityList::nearby, CityList::major})
    for (const std::string& city : listCities(i, list))
      if (Value its = i.cities.cityData[city]["st"].GetNumber(); its < stars && !whyNotDeploy(i, city))
        weakest = city, stars = its;
  if (weakest.empty()) return false;
  // Trains only once there is a target, and before `partOfArmy` reads the numbers, so that
  // whatever has been added by then marches too.
  trainArmy(game, kCityArmy);
  return !i.nation.deploy(weakest, partOfArmy(i, 1)) && waits(game);
}

bool lootCity(PlayedGame& game) {
  DataEngine& i = game.engine();
  return any(listCities(i, CityList::occupied),
             [&](const std::string& city) { return !occupiedCityLoot(i, city); });
}

// The real-time map: he enters an arena, and joins it if he is not in it yet. Troops set out to a rally point.
bool enterMap(PlayedGame& game) {
  DataEngine& i = game.engine();
  i.worldMap.getRTSInitData();
  game.hand.advance(0.2);
  // Leaves before the draw below, which needs at least one arena to pick from.
  if (i.worldMap.arenaList.Count() == 0) return false;
  FieldView arena = i.worldMap.arenaList[i.random.below(i.worldMap.arenaList.Count())];
  const std::string uaid = arena["uaid"].text();
  if (i.worldMap.playerArenas[uaid])
    i.shell.enterRTS(uaid);
  else if (i.worldMap.joinArena(uaid, arena["arenaType"].text()))
    return false;
  waits(game);
  // Entering and joining meet here: either way the chosen arena must have become the active one,
  // with its data present, before troops can be sent.
  if (!game.hand.waitUntil([&] { return i.activeUAID == uaid && i.worldMap.arena(); }, 3)) return false;
  trainArmy(game, kCityArmy);
  PerUnit<Value> troops = partOfArmy(i, 4);
  WorldMapRules::Deployment march{.sourceCity = "camp", .targetCity = "rally1"};
  for (std::string_view unit : kUnitTypes) march.units[std::string(unit)] = troops[unit];
  // The result is kept rather than returned at once, so that he leaves the map again even when the
  // march is refused.
  bool isSent = !i.worldMap.deploy(march) && waits(game);
  rest(game, 3);
  i.shell.exitRTS();
  game.hand.advance(0.5);
  return isSent;
}

}  // namespace

// What comes seldom comes first, while there are troops.
const std::vector<Habit> kHabitsWithOthers{
    {"brotherhood", foundBrotherhood},
    {"accept members", acceptMembers, 5},
    {"donate", donate},
    {"raise boosts", raiseBoost, 3},
    {"its barrack", raiseBarrack},
    {"its army", trainForAll},
    {"borrow", borrow},
    {"begin a war", beginWar},
    {"war of brotherhoods", broWar, 3},
    {"revenge", revenge},
    {"match battle", matchBattle, 3},
    {"campaign", campaign, 5},
    {"arena", arena, 3},
    {"arena's chest", arenaChest},
    {"expedition", expedition},
    {"respect", payRespect},
    {"enact", enact},
    {"deploy", deploy},
    {"loot a city", lootCity, 3},
    {"the real-time map", enterMap},
    {"chat", talk},
    {"shield", shield},
};
