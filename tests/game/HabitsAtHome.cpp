/*
 * Plays the part of a player at home: each function looks for one thing that the rules allow now,
 * does it and tells whether it did. Most walk over candidates with any, which stops at the first
 * success, so a call does one thing and the table at the end says how often it may be repeated in
 * a visit. Many calls of the game return the reason why not, so an empty answer means success and
 * is turned round with an exclamation mark.
 */
#include "tests/game/Habits.h"

#include "army/Magic.h"
#include "army/Research.h"
#include "army/Training.h"
#include "battle/Stamina.h"
#include "city/Bank.h"
#include "city/BlackSuite.h"
#include "city/Cemetery.h"
#include "city/City.h"
#include "city/Evolution.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "core/HonorChest.h"
#include "core/Messages.h"
#include "core/Ranks.h"
#include "core/ScrollKind.h"
#include "core/ScrollPower.h"
#include "core/Strategies.h"
#include "inventory/InventoryRules.h"
#include "inventory/PlayerItems.h"
#include "king/Advantage.h"
#include "king/Exchange.h"
#include "king/KingRules.h"
#include "quests/QuestRules.h"
#include "shop/Casino.h"
#include "shop/ShopItem.h"
#include "tests/city/TestCity.h"

namespace {

// --- The city

// What is ready within the minute he waits for, if nobody is free to build.
void waitForBuilders(PlayedGame& game) {
  City& city = game.engine().city;
  constexpr Value kPatience = 60'000;
  if (city.getBuildingUpgradeQuota() > 0) return;
  // One more than his patience stands for nobody being ready in time, so the check below fails if
  // no building is under way.
  Value soonest = kPatience + 1;
  for (const Building& building : city.buildings())
    if (building.isUpgrading()) soonest = std::min(soonest, building.upgradeLeft());
  // Milliseconds become whole seconds, and one is added for what the division drops: 12,300 left
  // means resting 13 seconds.
  if (soonest <= kPatience) rest(game, toInt(soonest / 1'000) + 1);
}

bool build(PlayedGame& game) {
  City& city = game.engine().city;
  waitForBuilders(game);
  return any(allBuildingKinds(), [&](const BuildingKind* kind) {
    // Returning false only passes on to the next kind, as does a kind for which there is no free
    // place.
    if (city.whyNotBuild(*kind) || city.getBuildingUpgradeQuota() < 1) return false;
    std::optional<Point> at = freePlace(city, *kind);
    return at && city.build(*kind, *at);
  });
}

// Palace and barrack first, for they open all else, and then what costs least.
bool upgrade(PlayedGame& game) {
  City& city = game.engine().city;
  waitForBuilders(game);
  auto price = [&](const Building& building) {
    return building.kind() == kind::palace || building.kind() == kind::barrack
               ? 0
               : building.level(building.lv() + 1)["buildMaterial"].GetNumber();
  };
  std::optional<std::string> best;
  // Only a lower price replaces the best one, so among equals the first stays. The test for an
  // empty best has to come first, since the price of the best is looked up through it.
  for (const Building& building : city.buildings())
    if (!building.whyNotUpgrade() && (!best || price(building) < price(city[*best]))) best = building.id();
  return best && !city[*best].upgrade();
}

bool print(PlayedGame& game) {
  return any(game.engine().city.buildings(), [](const Building& building) { return Bank(building).print(); });
}

bool summon(PlayedGame& game) {
  return any(game.engine().city.buildings(), [](const Building& building) {
    // The level is asked before a Cemetery is made of the building, so one that is still at level
    // 0 is left alone.
    return building.kind() == kind::cemetery && building.lv() > 0 && Cemetery(building).summon();
  });
}

bool trainSpies(PlayedGame& game) {
  DataEngine& i = game.engine();
  // The building has to be found before BlackSuite is made; without it there is nothing to train.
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

bool train(PlayedGame& game) { return trainArmy(game, kCityArmy); }

bool research(PlayedGame& game) {
  return any(kStrategies, [&](const Strategy& strategy) { return !research(game.engine(), strategy.name); });
}

bool castSpell(PlayedGame& game) {
  DataEngine& i = game.engine();
  // He casts only while he holds the price of three spells, so that magic does not eat up his last
  // gems.
  if (i.goods.held(good::gem) < 3 * kSpellPrice) return false;
  return any(allSpells(), [&](const std::string& spell) {
    return getMagicCountdown(i, spell) == 0 && !castSpell(i, spell);
  });
}

// --- Scrolls and items

// Those that take least come first, and of them those of the newest unit.
std::vector<std::string> scrolls(const DataEngine& i) {
  std::vector<std::pair<int, std::string>> all;
  eachScroll(i.d.db, [&](const ScrollKind& kind, const std::string& id, FieldView) {
    all.emplace_back(scrollPowerToQuality(FieldView(i.d.db)[kind.section][id]["power"].GetNumber()), id);
  });
  // Reversing first and then sorting stably puts the later ones ahead within a quality. From a of
  // 1, b of 2 and c of 1 come c, a, b.
  std::ranges::reverse(all);
  std::ranges::stable_sort(all, {}, &std::pair<int, std::string>::first);
  std::vector<std::string> ids;
  for (auto& [quality, id] : all) ids.push_back(std::move(id));
  return ids;
}

bool activateScroll(PlayedGame& game) {
  DataEngine& i = game.engine();
  return any(scrolls(i), [&](const std::string& id) { return !i.inventory.activate(id); });
}

// What he has many of.
bool upgradeScroll(PlayedGame& game) {
  DataEngine& i = game.engine();
  return any(scrolls(i), [&](const std::string& id) {
    // With 9 or fewer he keeps them for activating and crafting.
    return i.inventory.held(id).amount > 9 && !i.inventory.upgrade.start(id, 1);
  });
}

bool craft(PlayedGame& game) {
  DataEngine& i = game.engine();
  return any(scrolls(i), [&](const std::string& id) {
    if (!isCompound(id)) return false;
    const Cost parts = i.inventory.craftingCost(id);
    // He must hold at least two of each part, whatever the recipe takes; whether that is enough is
    // left to craft itself.
    return std::ranges::all_of(parts.lots(),
                               [&](const Lot& lot) { return i.goods.held(*lot.good, lot.id) > 1; }) &&
           !i.inventory.craft(id);
  });
}

bool sell(PlayedGame& game) {
  DataEngine& i = game.engine();
  // The ids are copied first, because selling changes the rows that would otherwise be walked
  // over.
  std::vector<std::string> all;
  for (auto [id, row] : FieldView(i.d.db)["items"]) all.push_back(id);
  return any(all, [&](const std::string& id) {
    return i.inventory.held(id).amount > 10 && !i.inventory.sell(id, 1, 1);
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
  // The first upgrade that goes through ends all three loops, so a call raises one attribute of
  // one advantage.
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
    // All open slots are read before any is filled, so that no advantage is put into a second
    // slot.
    for (Value slot = 0; slot < i.king.slots.open(*kind); ++slot)
      standing.insert(i.king.slots.at(*kind, slot));
    for (Value slot = 0; slot < i.king.slots.open(*kind); ++slot) {
      if (!i.king.slots.at(*kind, slot).empty()) continue;
      for (std::string_view id : kind->advantages) {
        std::string name(id);
        // Skips those that stand already and those whose main attribute is still below level 1.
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
    // A special chest is asked about first: its reward comes from beginTapping and has to be
    // granted here, while open takes care of the others.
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

// --- What is there to be collected

bool collectQuests(PlayedGame& game) {
  Tasks& tasks = game.engine().quests.tasks;
  // The tasks are checked first, so that what he has just achieved counts among the rewards.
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
    // Claiming is not asked for its result, so this check alone decides whether the habit has done
    // something.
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
  // The rank comes from the server, so he waits up to three seconds for it. Whether it came is not
  // asked: success is judged by the reward being no longer ready.
  game.hand.waitUntil([&] { return i.ranks.playerHonorRank().has_value(); }, 3);
  getHonorRewards(i);
  return !isHonorRewardsReady(i);
}

bool collectLetter(PlayedGame& game) {
  DataEngine& i = game.engine();
  // Only the first letter that can be claimed is tried. Returning at once also ends the walk over
  // messages that claiming may change.
  for (FieldView letter : FieldView(i.d.db)["interact"]["messages"])
    if (canClaim(letter)) return claimMessage(i, letter["umid"].text());
  return false;
}

// --- Shops and the casino

bool buy(DataEngine& i, const ShopKind& kind, Value left) {
  return any(listed(i, kind), [&](const ShopItem& item) {
    // Passes over what is free and what would leave him with less than he wants to keep: at a
    // price of 50 and 200 to keep, he must hold 250.
    if (item.whyNot() || item.price().amount < 1 || i.goods.held(*kind.paidWith) < item.price().amount + left)
      return false;
    item.ask();
    return i.gemUsage.doGemUsage();
  });
}

bool shopForGems(PlayedGame& game) {
  DataEngine& i = game.engine();
  constexpr Value kSaved = 200;
  std::array kinds{&shop::resource, &shop::playerItemV2, &shop::playerItem, &shop::item};
  // Turns the list to a random start, so that the first shop does not get all his gems. From a
  // start of 2 the order is playerItem, item, resource, playerItemV2.
  std::ranges::rotate(kinds, kinds.begin() + i.random.below(std::ssize(kinds)));
  return any(kinds, [&](const ShopKind* kind) { return buy(i, *kind, kSaved); });
}

bool shopForCoins(PlayedGame& game) {
  DataEngine& i = game.engine();
  // The second shop is tried only if the first has sold him nothing.
  return buy(i, shop::arena, 0) || buy(i, shop::brotherhood, 0);
}

bool gamble(PlayedGame& game) {
  DataEngine& i = game.engine();
  if (i.d.db["buildings"]["palaceLv"] <
      i.d.db["gameSettings"]["pvpControl"]["casinoUnlockPalaceLv"].GetNumber())
    return false;
  return any(std::array{&bet::vip, &bet::goldOnce, &bet::gemOnce},
             [&](const Bet* bet) { return i.random.fraction() < 0.5 && !placeBet(i, *bet); });
}

}  // namespace

// A row without a number is done once in a visit, and one without true is not begun again before
// he leaves. The numbers are upper limits: an act that returns false had nothing left to do.
const std::vector<Habit> kHabitsAtHome{
    {"quests", collectQuests, 5},
    {"the day's reward", collectDay},
    {"goals of the day", collectGoals, 19},
    {"missions", collectMissions, 9},
    {"stamina's chest", collectStamina, 9},
    {"honour's chest", collectHonor},
    {"letters", collectLetter, 20},
    {"open a chest", openChest, 5},
    {"prepare a chest", prepareChest},
    {"build", build, 10, true},
    {"upgrade", upgrade, 10, true},
    {"evolve", evolve, 1, true},
    {"print", print, 3, true},
    {"summon", summon},
    {"research", research, 1, true},
    {"train spies", trainSpies, 5},
    {"send spies", sendSpies},
    {"activate scrolls", activateScroll, 15, true},
    {"craft", craft, 3},
    {"upgrade scrolls", upgradeScroll},
    {"train", train, 3},
    {"items", usePlayerItem, 5},
    {"sell", sell, 3},
    {"rule", rule, 4},
    {"the king's slots", fillSlots, 8},
    {"exchange", exchange},
    {"casino", gamble, 3},
    {"shop for gems", shopForGems},
    {"shop for coins", shopForCoins, 3},
    {"spell", castSpell},
};
