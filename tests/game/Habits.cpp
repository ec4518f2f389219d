#include "tests/game/Habits.h"

#include "army/Magic.h"
#include "army/Research.h"
#include "army/Training.h"
#include "battle/BattleRules.h"
#include "battle/Campaign.h"
#include "battle/Shield.h"
#include "battle/Stamina.h"
#include "brotherhood/BrotherhoodRules.h"
#include "city/Bank.h"
#include "city/BlackSuite.h"
#include "city/Cemetery.h"
#include "city/City.h"
#include "city/Evolution.h"
#include "core/Cities.h"
#include "core/Council.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "core/HonorChest.h"
#include "core/Membership.h"
#include "core/Messages.h"
#include "core/Opponents.h"
#include "core/Parcels.h"
#include "core/RTSX.h"
#include "core/Ranks.h"
#include "core/ScrollKind.h"
#include "core/Sync.h"
#include "inventory/InventoryRules.h"
#include "inventory/PlayerItems.h"
#include "king/Advantage.h"
#include "king/Exchange.h"
#include "king/KingRules.h"
#include "nation/CityLists.h"
#include "nation/CityLoot.h"
#include "nation/Deployment.h"
#include "nation/NationRules.h"
#include "quests/QuestRules.h"
#include "shop/Casino.h"
#include "shop/ShopItem.h"
#include "social/SocialRules.h"
#include "tests/city/TestCity.h"
#include "worldmap/WorldMapRules.h"

void rest(PlayedGame& game, int seconds) {
  for (; seconds > 0; --seconds) {
    game.platform.frame(1);
    game.hand.settle();
  }
}

namespace {

// What he asked the server for has come.
bool waits(PlayedGame& game) {
  game.hand.advance(Platform::step);
  return game.hand.waitUntil([&] { return !game.engine().shell.waiting(); });
}

template <class Kinds, class Act>
bool any(const Kinds& kinds, Act act) {
  return std::ranges::any_of(kinds, act);
}

// --- The city

// What is ready within the minute he waits for, if nobody is free to build.
void waitForBuilders(PlayedGame& game) {
  City& city = game.engine().city;
  constexpr Value kPatience = 60'000;
  if (city.getBuildingUpgradeQuota() > 0) return;
  Value soonest = kPatience + 1;
  for (const Building& building : city.buildings())
    if (building.isUpgrading()) soonest = std::min(soonest, building.upgradeLeft());
  if (soonest <= kPatience) rest(game, toInt(soonest / 1'000) + 1);
}

bool build(PlayedGame& game) {
  City& city = game.engine().city;
  waitForBuilders(game);
  return any(allBuildingKinds(), [&](const BuildingKind* kind) {
    if (city.whyNotBuild(*kind) || city.getBuildingUpgradeQuota() < 1) return false;
    std::optional<Point> at = freePlace(city, *kind);
    return at && city.build(*kind, *at);
  });
}

// The palace first, for it opens all else, and then what costs least.
bool upgrade(PlayedGame& game) {
  City& city = game.engine().city;
  waitForBuilders(game);
  auto price = [&](const Building& building) {
    return building.kind() == kind::palace ? 0 : building.level(building.lv() + 1)["buildMaterial"].GetNumber();
  };
  std::optional<std::string> best;
  for (const Building& building : city.buildings())
    if (!building.whyNotUpgrade() && (!best || price(building) < price(city[*best]))) best = building.id();
  return best && !city[*best].upgrade();
}

bool print(PlayedGame& game) {
  return any(game.engine().city.buildings(), [](const Building& building) { return Bank(building).print(); });
}

bool summon(PlayedGame& game) {
  return any(game.engine().city.buildings(), [](const Building& building) {
    return building.kind() == kind::cemetery && building.lv() > 0 && Cemetery(building).summon();
  });
}

bool trainSpies(PlayedGame& game) {
  DataEngine& i = game.engine();
  return i.city.find(kind::blackSuite) && !BlackSuite(i).train(1);
}

bool sendSpies(PlayedGame& game) {
  DataEngine& i = game.engine();
  return i.city.find(kind::blackSuite) && !BlackSuite(i).march();
}

bool evolve(PlayedGame& game) {
  for (int n = 1; n <= kCivilizations; ++n)
    if (!evolve(game.engine(), std::to_string(n))) return true;
  return false;
}

// --- The army

// Of all types equally many, as far as room and half of his goods go.
bool train(PlayedGame& game) {
  DataEngine& i = game.engine();
  TrainOrder order{};
  for (Value count = 1; count < 1'000; count *= 2) {
    TrainOrder more{};
    for (std::string_view type : kUnitTypes) more[type] = i.d.db["units"][type]["unitPhase"] > 0 ? count : 0;
    if (whyNotTrain(i, kCityArmy, more)) break;
    order = more;
  }
  if (whyNotTrain(i, kCityArmy, order)) return false;
  game.platform.game().start([&i, order]() -> Routine { std::ignore = co_await trainAtOnce(i, kCityArmy, order); });
  return waits(game);
}

bool research(PlayedGame& game) {
  return any(kStrategies, [&](const Strategy& strategy) { return !research(game.engine(), strategy.name); });
}

bool castSpell(PlayedGame& game) {
  DataEngine& i = game.engine();
  if (i.goods.held(good::gem) < 5 * kSpellPrice) return false;
  return any(allSpells(), [&](const std::string& spell) {
    return getMagicCountdown(i, spell) == 0 && !castSpell(i, spell);
  });
}

// --- Scrolls and items

std::vector<std::string> scrolls(const DataEngine& i) {
  std::vector<std::string> all;
  for (const ScrollKind& kind : kScrollKinds)
    for (auto [id, record] : FieldView(i.d.db)[kind.section]) all.push_back(id);
  return all;
}

bool activateScroll(PlayedGame& game) {
  DataEngine& i = game.engine();
  return any(scrolls(i), [&](const std::string& id) { return !i.inventory.activate(id); });
}

bool upgradeScroll(PlayedGame& game) {
  DataEngine& i = game.engine();
  return any(scrolls(i), [&](const std::string& id) { return !i.inventory.upgrade.start(id, 1); });
}

bool craft(PlayedGame& game) {
  DataEngine& i = game.engine();
  std::vector<std::string> all;
  for (auto [id, row] : FieldView(i.d.db)["CompoundScrolls"]) all.push_back(id);
  return any(all, [&](const std::string& id) { return !i.inventory.craft(id); });
}

bool sell(PlayedGame& game) {
  DataEngine& i = game.engine();
  std::vector<std::string> all;
  for (auto [id, row] : FieldView(i.d.db)["items"]) all.push_back(id);
  return any(all, [&](const std::string& id) {
    return i.inventory.held(id).amount > 20 && !i.inventory.sell(id, 1, 1);
  });
}

bool usePlayerItem(PlayedGame& game) {
  DataEngine& i = game.engine();
  std::vector<std::string> all;
  for (auto [id, row] : FieldView(i.d.db)["playerInfo"]["items"]) all.push_back(id);
  return any(all, [&](const std::string& id) { return !usePlayerItem(i, id); });
}

// --- The king

bool rule(PlayedGame& game) {
  DataEngine& i = game.engine();
  for (const KingKind* kind : kingKinds())
    for (std::string_view id : kind->advantages)
      for (const Attribute* attribute : attribute::all)
        if (!Advantage(i, *kind, std::string(id)).upgrade(*attribute)) return true;
  return false;
}

// The best ones stand in the slots.
bool fillSlots(PlayedGame& game) {
  DataEngine& i = game.engine();
  for (const KingKind* kind : kingKinds()) {
    std::set<std::string> standing;
    for (Value slot = 0; slot < i.king.slots.open(*kind); ++slot) standing.insert(i.king.slots.at(*kind, slot));
    for (Value slot = 0; slot < i.king.slots.open(*kind); ++slot) {
      if (!i.king.slots.at(*kind, slot).empty()) continue;
      for (std::string_view id : kind->advantages) {
        std::string name(id);
        if (standing.contains(name) || Advantage(i, *kind, name).level(attribute::main) < 1) continue;
        i.king.slots.put(*kind, slot, name);
        return true;
      }
    }
  }
  return false;
}

bool exchange(PlayedGame& game) {
  DataEngine& i = game.engine();
  return any(kingStock(i), [&](const Lot& lot) {
    return getQuality(lot) == 1 && lot.amount > 30 && !exchangeItem(i, lot, 2);
  });
}

bool openChest(PlayedGame& game) {
  DataEngine& i = game.engine();
  for (Value id = 0; id < i.king.chests.list().Count(); ++id) {
    if (i.king.chests.isReady(id) && i.king.chests.isSpecial(id)) {
      i.goods.grant(i.king.chests.beginTapping(id), "specialChest");
      return true;
    }
    if (!i.king.chests.open(id)) return true;
  }
  return false;
}

bool prepareChest(PlayedGame& game) {
  DataEngine& i = game.engine();
  for (Value id = 0; id < i.king.chests.list().Count(); ++id)
    if (!i.king.chests.prepare(id)) return true;
  return false;
}

// --- Battles

bool fightTheOneOnShow(PlayedGame& game) {
  DataEngine& i = game.engine();
  if (Refusal why = i.battle.attacks.attack()) {
    if (std::getenv("WHY")) std::cout << "attack: " << why.reason << why.key << std::endl;
    i.battle.search.leave();
    return false;
  }
  rest(game, 12);
  return true;
}

bool fight(PlayedGame& game, const AttackMode& mode) {
  DataEngine& i = game.engine();
  if (Refusal why = i.battle.search.begin(mode)) {
    if (std::getenv("WHY")) std::cout << "search: " << why.reason << why.key << std::endl;
    return false;
  }
  return game.hand.waitUntil([&] { return i.battle.search.mode(); }, 3) && fightTheOneOnShow(game);
}

bool matchBattle(PlayedGame& game) { return fight(game, attack::normal); }

bool campaign(PlayedGame& game) { return fight(game, attack::campaign); }

bool isOpen(const DataEngine& i, const BattleWay& way) {
  return i.d.db["buildings"]["palaceLv"] >= i.d.db["gameSettings"]["pvpControl"][way.palaceLv].GetNumber();
}

bool arena(PlayedGame& game) {
  DataEngine& i = game.engine();
  Arena& arena = i.battle.arena;
  if (!isOpen(i, way::arena) || arena.chancesLeft() < 1) return false;
  arena.enter();
  if (!i.opponents.isOppCacheValid("arena") && arena.list()) std::ignore = arena.search();
  waits(game);
  FieldView opponents = arena.list()["matchData"];
  return opponents.Count() > 0 && !arena.choose(opponents[0].key()) && fightTheOneOnShow(game);
}

bool arenaChest(PlayedGame& game) {
  Arena& arena = game.engine().battle.arena;
  if (!isOpen(game.engine(), way::arena) || !arena.isArenaRewardsReady()) return false;
  arena.enter();
  waits(game);
  arena.getArenaRewards();
  return !arena.isArenaRewardsReady();
}

bool expedition(PlayedGame& game) {
  DataEngine& i = game.engine();
  Expedition& expedition = i.battle.expedition;
  if (!isOpen(i, way::expedition) || expedition.enter()) return false;
  waits(game);
  TrainOrder order{};
  for (std::string_view type : kUnitTypes) order[type] = i.d.db["units"][type]["unitPhase"] > 0 ? 20 : 0;
  game.platform.game().start([&i, order]() -> Routine {
    std::ignore = co_await trainAtOnce(i, kExpeditionArmy, order);
  });
  waits(game);
  if (expedition.startBattle()) return false;
  rest(game, 55);
  for (size_t n = 0; n < 5; ++n) expedition.claimRewards(n);
  expedition.confirmQuit();
  return true;
}

bool revenge(PlayedGame& game) {
  DataEngine& i = game.engine();
  for (const Report& report : i.battle.reports(Report::defender)) {
    if (!report.canRevenge() || report.revenge()) continue;
    waits(game);
    return i.battle.search.mode() && fightTheOneOnShow(game);
  }
  return false;
}

bool shield(PlayedGame& game) {
  DataEngine& i = game.engine();
  constexpr Value kHours = 2;
  if (whyNotShield(i, kHours) || i.goods.held(good::timeSand) < 4 * kHours * 3'600) return false;
  game.platform.game().start([&i]() -> Routine { std::ignore = co_await addShieldTime(i, kHours); });
  return waits(game) && getShieldCountdown(i) > 0;
}

// --- What is there to be collected

bool collectQuests(PlayedGame& game) {
  Tasks& tasks = game.engine().quests.tasks;
  tasks.checkTasks();
  return tasks.getAllRewards() > 0;
}

bool collectDay(PlayedGame& game) { return game.engine().quests.daily.getDailyRewards(); }

bool collectGoals(PlayedGame& game) {
  DailyTasks& daily = game.engine().quests.daily;
  return any(daily.all(), [&](const std::string& goal) { return daily.claimRewards(goal); });
}

bool collectMissions(PlayedGame& game) {
  Missions& missions = game.engine().quests.missions;
  return any(kMissionKinds, [&](const MissionKind& kind) {
    if (!missions.isMissionClaimable(kind)) return false;
    missions.claimMissionRewards(kind);
    return true;
  });
}

bool collectStamina(PlayedGame& game) {
  DataEngine& i = game.engine();
  if (readyPvPReward(i) == 0) return false;
  claimPvPReward(i);
  return true;
}

bool collectHonor(PlayedGame& game) {
  DataEngine& i = game.engine();
  if (!isHonorRewardsReady(i)) return false;
  i.ranks.ask();
  game.hand.waitUntil([&] { return i.ranks.playerHonorRank().has_value(); }, 3);
  getHonorRewards(i);
  return !isHonorRewardsReady(i);
}

bool collectLetter(PlayedGame& game) {
  DataEngine& i = game.engine();
  for (FieldView letter : FieldView(i.d.db)["interact"]["messages"])
    if (canClaim(letter)) return claimMessage(i, letter["umid"].text());
  return false;
}

// --- Shops and the casino

bool buy(DataEngine& i, const ShopKind& kind, Value left) {
  return any(listed(i, kind), [&](const ShopItem& item) {
    if (item.whyNot() || item.price().amount < 1 || i.goods.held(*kind.paidWith) < item.price().amount + left)
      return false;
    item.ask();
    return i.gemUsage.doGemUsage();
  });
}

bool shopForGems(PlayedGame& game) {
  DataEngine& i = game.engine();
  constexpr Value kSaved = 400;
  return any(std::array{&shop::resource, &shop::playerItemV2, &shop::playerItem, &shop::item},
             [&](const ShopKind* kind) { return buy(i, *kind, kSaved); });
}

bool shopForCoins(PlayedGame& game) {
  DataEngine& i = game.engine();
  return buy(i, shop::arena, 0) || buy(i, shop::brotherhood, 0);
}

bool bet(PlayedGame& game) {
  DataEngine& i = game.engine();
  if (i.d.db["buildings"]["palaceLv"] < i.d.db["gameSettings"]["pvpControl"]["casinoUnlockPalaceLv"].GetNumber())
    return false;
  return any(std::array{&bet::vip, &bet::goldOnce, &bet::gemOnce},
             [&](const Bet* bet) { return i.random.fraction() < 0.5 && !placeBet(i, *bet); });
}

// --- Others

bool talk(PlayedGame& game) {
  DataEngine& i = game.engine();
  bool isSaid = false;
  for (const ChatKind* kind : {&chat::world, &chat::nation, &chat::brotherhood})
    isSaid |= i.social.chat.isOpen(*kind) && i.social.chat.price(*kind) == 0 && i.social.chat.send(*kind, "Hello!");
  return isSaid;
}

// Who can pay for it founds one. Others ask the first that they see.
bool joinBrotherhood(PlayedGame& game) {
  DataEngine& i = game.engine();
  if (isPlayerInBrotherhood(i) || i.city.find(kind::foreignMinistry).lv() < 1) return false;
  std::string found;
  game.platform.game().start([&]() -> Routine {
    Answer answer = co_await i.brotherhood.getList();
    if (answer)
      for (FieldView one : (*answer)["brotherhoodData"])
        if (!i.brotherhood.hasApplied(one["ubid"].text())) found = one["ubid"].text();
  });
  waits(game);
  if (!found.empty() && !i.brotherhood.apply(found)) return waits(game);
  Refusal why = i.brotherhood.create({.name = "Wall " + i.d.username.substr(0, 8), .icon = "bro1", .desc = "Together"});
  return !why && waits(game) && isPlayerInBrotherhood(i);
}

bool acceptMembers(PlayedGame& game) {
  BrotherhoodRules& brotherhood = game.engine().brotherhood;
  return any(brotherhood.applicants(), [&](FieldView applicant) {
    return !brotherhood.accept(applicant.key()) && waits(game);
  });
}

bool donate(PlayedGame& game) {
  DataEngine& i = game.engine();
  std::vector<Lot> goods;
  for (const Good* good : {&good::money, &good::material, &good::timeSand, &good::civilizationRes})
    if (Value part = i.goods.held(*good) / 10; part > 0) goods.push_back({good, "", part});
  return isPlayerInBrotherhood(i) && !i.brotherhood.donate(goods) && waits(game);
}

bool raiseBoost(PlayedGame& game) {
  BrotherhoodRules& brotherhood = game.engine().brotherhood;
  return any(brotherhood.buffs(),
             [&](const BroBuff& buff) { return !brotherhood.upgradeBuff(buff.index) && waits(game); });
}

bool beginWar(PlayedGame& game) { return !game.engine().brotherhood.war.search() && waits(game); }

bool broWar(PlayedGame& game) {
  return isPlayerInBrotherhood(game.engine()) && fight(game, attack::broWar);
}

bool payRespect(PlayedGame& game) { return !game.engine().nation.council.payRespect() && waits(game); }

bool enact(PlayedGame& game) {
  CouncilRules& council = game.engine().nation.council;
  std::ignore = council.donate(council.donatable() / 2);
  waits(game);
  for (int policy = 1; policy <= kPolicies; ++policy)
    if (!council.activatePolicy(policy)) return waits(game);
  return false;
}

PerUnit<Value> partOfArmy(const DataEngine& i, Value part) {
  PerUnit<Value> troops{};
  for (std::string_view type : kUnitTypes) troops[type] = i.d.db["units"][type]["own"].GetNumber() / part;
  return troops;
}

bool deploy(PlayedGame& game) {
  DataEngine& i = game.engine();
  for (CityList list : {CityList::nearby, CityList::special, CityList::major})
    for (const std::string& city : listCities(i, list))
      if (isCityAtWar(i, city) && !i.nation.deploy(city, partOfArmy(i, 4))) return waits(game);
  return false;
}

bool lootCity(PlayedGame& game) {
  DataEngine& i = game.engine();
  return any(listCities(i, CityList::occupied), [&](const std::string& city) { return !occupiedCityLoot(i, city); });
}

// The real-time map: he joins an arena, and his troops set out to a rally point and on.
bool enterMap(PlayedGame& game) {
  DataEngine& i = game.engine();
  i.worldMap.getRTSInitData();
  game.hand.advance(0.2);
  std::string uaid, type;
  for (FieldView arena : i.worldMap.arenaList)
    if (!i.worldMap.playerArenas[arena["uaid"].text()]) uaid = arena["uaid"].text(), type = arena["arenaType"].text();
  if (uaid.empty() || i.worldMap.joinArena(uaid, type)) return false;
  waits(game);
  if (!game.hand.waitUntil([&] { return i.activeUAID == uaid && i.worldMap.arena(); }, 3)) return false;
  PerUnit<Value> troops = partOfArmy(i, 4);
  WorldMapRules::Deployment march{.sourceCity = "camp", .targetCity = "rally1"};
  for (std::string_view unit : kUnitTypes) march.units[std::string(unit)] = troops[unit];
  bool isSent = !i.worldMap.deploy(march) && waits(game);
  rest(game, 3);
  i.shell.exitRTS();
  game.hand.advance(0.5);
  return isSent;
}

constexpr Habit kHabits[] = {
    {"quests", collectQuests, 5},
    {"the day's reward", collectDay},
    {"goals of the day", collectGoals, 19},
    {"missions", collectMissions, 9},
    {"stamina's chest", collectStamina, 9},
    {"honour's chest", collectHonor},
    {"letters", collectLetter, 20},
    {"open a chest", openChest, 5},
    {"prepare a chest", prepareChest},
    {"build", build, 10},
    {"upgrade", upgrade, 10},
    {"evolve", evolve},
    {"print", print, 3},
    {"summon", summon},
    {"train", train, 3},
    {"research", research},
    {"train spies", trainSpies, 5},
    {"send spies", sendSpies},
    {"activate scrolls", activateScroll, 5},
    {"craft", craft, 3},
    {"upgrade scrolls", upgradeScroll},
    {"items", usePlayerItem, 5},
    {"sell", sell, 3},
    {"rule", rule, 4},
    {"the king's slots", fillSlots, 8},
    {"exchange", exchange},
    {"match battle", matchBattle, 3},
    {"campaign", campaign, 5},
    {"arena", arena, 3},
    {"arena's chest", arenaChest},
    {"expedition", expedition},
    {"revenge", revenge},
    {"brotherhood", joinBrotherhood},
    {"accept members", acceptMembers, 5},
    {"donate", donate},
    {"raise boosts", raiseBoost, 3},
    {"begin a war", beginWar},
    {"war of brotherhoods", broWar, 3},
    {"respect", payRespect},
    {"enact", enact},
    {"deploy", deploy},
    {"loot a city", lootCity, 3},
    {"the real-time map", enterMap},
    {"chat", talk},
    {"casino", bet, 3},
    {"shop for gems", shopForGems},
    {"shop for coins", shopForCoins, 3},
    {"spell", castSpell},
    {"shield", shield},
};

}  // namespace

std::span<const Habit> allHabits() { return kHabits; }
