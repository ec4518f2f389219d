/*
 * Fills up a player's stored tree with the records that the code expects. Each step of a table
 * names a record, a marker that shows it is complete, a function that builds the default members
 * and, for some, the sync mark to set. dbVersionCheck walks the table in order, merges what is
 * missing without replacing what is there, and sets the mark only if something was added. After
 * that come the inventory, the power, the first attributes of the units and a request to the
 * server.
 */
#include "core/Migration.h"

#include "core/ByLevel.h"
#include "core/InventoryUpgrade.h"
#include "core/KingRecord.h"
#include "core/Membership.h"
#include "core/Path.h"
#include "core/Period.h"
#include "core/StartOptions.h"
#include "core/Strategies.h"
#include "core/Sync.h"
#include "core/Units.h"
#include "core/Upload.h"
#include "engine/Platform.h"
#include "net/RemoteDatabaseX.h"
#include "storage/Database.h"
#include "storage/Languages.h"
#include "storage/LngManager.h"

namespace {

// {PREFIX+FROM: content, ... PREFIX+TO: content}
BSONObject numbered(std::string_view prefix, int from, int to, const FieldContent& content,
                    std::string_view ending = "") {
  BSONObject all;
  // Both ends count: "n" from 25 to 34 with the ending "Finished" gives ten members, n25Finished
  // to n34Finished.
  for (int n = from; n <= to; ++n)
    all[std::string(prefix).append(std::to_string(n)).append(ending)] = content;
  return all;
}

BSONObject forEachUnitType(const FieldContent& content) {
  BSONObject all;
  for (std::string_view type : kUnitTypes) all[type] = content;
  return all;
}

// Items that make troops stronger for a day or a week, and until when each does.
BSONObject timedBoosts() {
  BSONObject boosts;
  // The parts are joined in this order, as in lightInfantryAtk1Day. The step for `buff` has that
  // very name as its marker, so a change here must be made there too.
  auto add = [&](std::string_view whom, std::string_view what) {
    for (const char* length : {"1Day", "7Day"}) boosts[std::string(whom).append(what).append(length)] = 0;
  };
  for (std::string_view what : {"Atk", "Health"})
    for (std::string_view type : kUnitTypes) add(type, what);
  for (std::string_view what : {"Atk", "Health"}) add("all", what);
  return boosts;
}

BSONObject dailyResourceControl(const DataEngine& i) {
  BSONObject control{{"nextRefresh", i.d.serverTime + Period::day}};
  // Eight counters from zero, such as moneyProduction and civResLoot.
  for (const char* what : {"Production", "Loot"})
    for (const char* resource : {"money", "material", "civRes", "timeSand"})
      control[std::string(resource) + what] = 0;
  Value level = i.d.db["buildings"]["palaceLv"].GetNumber();
  FieldView limits = byPalace(i.d.db["gameSettings"]["resControlv2"], level);
  // Without limits the record would be useless, so none is made. dbVersionCheck catches this and
  // logs it, and as the marker is still missing, the next start tries again.
  if (!limits) throw DataTreeError("there are no limits for the palace level " + std::to_string(level));
  for (const char* name :
       {"moneyLimit", "materialLimit", "moneySupress", "materialSupress", "moneySupressRatio",
        "materialSupressRatio", "moneyMax", "materialMax", "moneyMaxRatio", "materialMaxRatio"})
    control[name] = limits[name];
  return control;
}

BSONObject newStrategies(const DataEngine&) {
  BSONObject all;
  // This step has no marker, so a strategy that is added to `kStrategies` reaches old players at
  // their next start, while those they have keep their progress.
  for (const Strategy& strategy : kStrategies)
    all[strategy.name] =
        BSONObject{{"raw", 10}, {"strength", 10}, {"upgrading", false}, {"upgradeUntil", 0}, {"valid", 1}};
  return all;
}

BSONObject rts(const DataEngine& i) {
  BSONObject items;
  // Each kind has five grades, accelerate1 to accelerate5 and so on, and the player starts with
  // one of each.
  for (const char* item : {"accelerate", "bomb", "bigBomb", "nuke", "bio"})
    items.Absorb(numbered(item, 1, 5, BSONObject{{"unlocked", 1}, {"own", 1}, {"cd", 0}}));
  // If a part of `rts` is there already, the merge keeps it, and these values only fill the gaps.
  return {{"maxPopulation", i.d.db["playerInfo"]["maxPopulation"].GetNumber()},
          {"currentPopulation", 0},
          {"units", forEachUnitType(BSONObject{{"own", 0}})},
          {"items", items}};
}

// How many stars of its units a barrack needs for a level.
BSONObject barrackStars(const DataEngine& i) {
  BSONObject stars;
  for (int level = 1; level <= 22; ++level) {
    std::string lv = "lv" + std::to_string(level);
    // A level that the settings lack is passed over. Otherwise the merge would create it with
    // nothing but `starNeed`.
    if (!i.d.db["Buildings"]["Barrack"][lv]) continue;
    // Levels 1 and 2 need 2 stars, 3 to 5 need 3, 6 to 9 need 4, and from 10 on it is 5.
    stars[lv] = BSONObject{{"starNeed", level < 3 ? 2 : level < 6 ? 3 : level < 10 ? 4 : 5}};
  }
  return stars;
}

struct Step {
  std::string_view into;    // the record that gets what it lacks of the members,
  std::string_view marker;  // unless it has this one; none: they are always looked for
  // A plain function pointer, so that the table can be constexpr. The lambdas in it can't capture
  // anything and get the engine as their argument.
  BSONObject (*members)(const DataEngine&);
  // Null for records that need no mark here; dbVersionCheck tests it before the call.
  void (SyncMarks::*mark)() = nullptr;
};

using I = const DataEngine&;

// In this order: some records stand in earlier ones.
constexpr Step kSteps[] = {
    {"playerInfo", "dailyTask",
     [](I) {
       BSONObject task{{"current", 0}, {"rewarded", false}};
       return BSONObject{{"dailyTask", numbered("task", 1, 19, task)}};
     }},
    {"playerInfo.notice", "n34Finished", [](I) { return numbered("n", 25, 34, false, "Finished"); }},
    {"playerInfo", "nextShareNotice",
     [](I) {
       return BSONObject{{"nextShareNotice", 0}};
     }},
    {"playerInfo", "storeReviewed",
     [](I i) {
       return BSONObject{{"storeReviewed", false},
                         {"storeReviewDeclined", 0},
                         {"storeReviewNextNotice", i.d.serverTime + 2 * kMinute}};
     }},
    {"playerInfo", "fbImageCache",
     [](I) {
       return BSONObject{{"fbImageCache", DataTree::arr()}};
     }},
    {"Buildings.Barrack", "lv1.starNeed", barrackStars},
    {"playerInfo", "vip",
     [](I) {
       BSONObject vip{{"currentPoints", 1},
                      {"matchWinStreak", 0},
                      {"winNations", DataTree::arr()},
                      {"vipBetLeft", 0},
                      {"vipNextRefresh", 0}};
       return BSONObject{{"vip", vip}};
     }},
    {"playerInfo", "winRate",
     [](I) {
       return BSONObject{{"winRate", 65}};
     }},
    {"playerInfo", "rateBattles",
     [](I) {
       return BSONObject{{"rateBattles", DataTree::arr()}};
     }},
    {"playerInfo", "dailyResourceControl",
     [](I i) {
       return BSONObject{{"dailyResourceControl", dailyResourceControl(i)}};
     }},
    {"playerInfo", "",  // one of before lacks what has come since
     [](I) {
       return BSONObject{{"king", newKing()}};
     },
     &SyncMarks::setKingData},
    {"playerInfo", "arena",
     [](I i) {
       BSONObject arena{{"searchTimes", 1},
                        {"attackTimes", 1},
                        {"arenaCoin", 0},
                        {"arenaNextReward", 0},
                        {"nextReset", i.d.serverTime + 20 * kHour}};
       return BSONObject{{"arena", arena}};
     },
     &SyncMarks::setArenaData},
    {"playerInfo", "helpDisable",
     [](I) {
       return BSONObject{{"helpDisable", DataTree::obj()}};
     }},
    {"playerInfo", "dailyRewards",
     [](I i) {
       BSONObject rewards{{"nextReset", i.d.serverTime + 20 * kHour}};
       // Each name gets the ending "Rewarded", as in donateRewarded, and starts as not yet
       // rewarded.
       for (const char* what : {"donate", "campaign", "match", "arena", "worldWar", "broWar", "train",
                                "trainSpy", "upgradeBuilding", "checkMission", "checkCouncil", "checkShop",
                                "checkShield", "checkBuilding", "checkInventory", "checkBroUI"})
         rewards[std::string(what) + "Rewarded"] = false;
       return BSONObject{{"dailyRewards", rewards}};
     },
     &SyncMarks::setDailyRewards},
    {"playerInfo", "pvpData",
     [](I i) {
       BSONObject pvpData{{"nextReset", i.d.serverTime + Period::day}};
       pvpData.Absorb(numbered("s", 1, 9, false, "Rewarded"));
       pvpData.Absorb(BSONObject{{"maxAddon", 0}, {"usedStamina", 0}, {"currentStamina", 100}});
       return BSONObject{{"pvpData", pvpData}};
     }},
    {"playerInfo", "broCoin",
     [](I) {
       return BSONObject{{"broCoin", 0}};
     }},
    {"playerInfo", "expedition",
     [](I i) {
       BSONObject expedition{{"units", forEachUnitType(BSONObject{{"own", 0}})},
                             {"nextAvailable", i.d.serverTime},
                             {"nextReset", i.d.serverTime + Period::day},
                             {"gemResetTimes", 0}};
       return BSONObject{{"expedition", expedition}};
     },
     &SyncMarks::setExpedition},
    {"playerInfo", "lngVersions",
     [](I) {
       BSONObject versions;
       for (const Language& language : kLanguages) versions[language.version] = 0;
       return BSONObject{{"lngVersions", versions}};
     }},
    {"playerInfo", "translationHelped",
     [](I) {
       return BSONObject{{"translationHelped", false}};
     }},
    {"playerInfo", "items",
     [](I) {
       BSONObject items{{"ShadowCard", 0}, {"box1", 0}, {"box2", 0}, {"box3", 0}};
       // The same names stand in two records: here the zero is how many he has, in `buff` it is
       // the time until which the effect lasts.
       items.Absorb(timedBoosts());
       return BSONObject{{"items", items}};
     },
     &SyncMarks::setPlayerItems},
    {"buff", "lightInfantryAtk1Day", [](I) { return timedBoosts(); }, &SyncMarks::setBuff},
    {"units", "broArmy",
     [](I) {
       return BSONObject{{"broArmy", DataTree::obj()}};
     }},
    {"playerInfo", "nextFreeChatReset",
     [](I i) {
       return BSONObject{
           {"nextFreeChatReset", i.d.serverTime + Period::day}, {"chatWorldSend", 0}, {"chatNationSend", 0}};
     }},
    {"playerInfo", "honorNextReward",
     [](I i) {
       return BSONObject{{"honorNextReward", i.d.serverTime}};
     }},
    {"playerInfo", "advancedBuff",
     [](I) {
       BSONObject buffs;
       for (const char* name :
            {"StaminaLimit", "StaminaUnlimited", "DoubleLoot", "DoubleGold", "DoubleMaterial",
             "ReduceBuildingTime", "ReduceScrollTime", "ReduceScrollTime2", "ReduceWWTS", "ReduceWWTS2"})
         buffs[name] = 0;
       return BSONObject{{"advancedBuff", buffs}};
     }},
    {"playerInfo", "rts.items",  // of the rest the server knows a part
     [](I i) {
       return BSONObject{{"rts", rts(i)}};
     }},
    {"playerInfo", "syncKeys",
     [](I) {
       return BSONObject{{"syncKeys", DataTree::obj()}};
     }},
    {"strategies", "", newStrategies, &SyncMarks::setStrategy},
    {"citiesCache", "",
     [](I) {
       return BSONObject{
           {"occupied", DataTree::arr()}, {"fav", DataTree::obj()}, {"favList", DataTree::arr()}};
     }},
};

// Merges defaults into a record, at any depth. A value that is there wins over the default: {a: 5}
// merged with {a: 0, b: 0} becomes {a: 5, b: 0}.
bool addMissing(Field to, FieldView members) {
  bool added = false;
  for (auto [name, member] : members) {
    if (!to[name]) {
      to[name] = member;
      added = true;
    } else if (member.IsObject()) {
      // Only objects are entered; a list that exists stays as it is, even if the default differs.
      // The `|=` keeps an earlier true and still makes the call.
      added |= addMissing(to[name], member);
    }
  }
  return added;
}

// What every unit can do from the start. Who has no attack speed would never strike.
void giveFirstAttributes(DataEngine& i) {
  constexpr std::pair<std::string_view, int> kAttributes[] = {
      {"atkSpeed", 50}, {"atkAccuracy", 50}, {"atkSplash", 20}, {"atkCriticalOdd", 20}, {"miss", 20}};
  for (std::string_view type : kUnitTypes) {
    Field unit = i.d.db["units"][type];
    // A speed of 0 tells that the unit has not got its attributes yet. Then all five are written,
    // so this must not run for units whose speed is set.
    if (!unit || unit["atkSpeed"] != 0) continue;
    for (auto [name, value] : kAttributes) unit[name] = value;
    i.sync.setUnits();
  }
}

void askForNewInventory(DataEngine& i) {
  // Only the president's game asks, and only until the brotherhood's record has `inventoryV2`, so
  // that not every member sends the request at each start.
  if (!isPresident(i) || i.d.db["brotherhood"].HasField("inventoryV2")) return;
  i.r.request(service::brotherhoodUpgradeInventoryV2);
}

}  // namespace

void dbVersionCheck(DataEngine& i) {
  for (const Step& step : kSteps) {
    // Each step has its own try, so one that fails is logged and the later ones still run.
    try {
      Field into = fieldAt(Field(i.d.db), step.into);
      // If the marker is there, the members are not even built. So a member that is added to such
      // a step later does not reach players who have the marker: it needs a step of its own, or
      // one with an empty marker.
      if (!step.marker.empty() && fieldAt(FieldView(into), step.marker)) continue;
      // The order matters: the merge has to run whether or not there is a mark, and the mark is
      // set only for a real change, so that an ordinary start does not mark these sections.
      if (addMissing(into, step.members(i)) && step.mark) (i.sync.*step.mark)();
    } catch (const std::exception& error) {
      i.platform.log.fail(" dbVersionCheck 初始化失败 " + std::string(step.marker) + ": " + error.what());
    }
  }
  i.platform.guard("inventoryUpgrade", [&] { inventoryUpgrade(i); });
  i.platform.guard("updatePower", [&] { i.units.updatePower(); });
  if (i.lng.lngName() == "CN")
    i.d.db["playerInfo"].AddField(upgradeNoticed(i.options.link.clientVersion), false);
  giveFirstAttributes(i);
  askForNewInventory(i);
  // The step for `pvpData` carries no mark. It is set here instead, at each start, whether or not
  // anything was added.
  i.sync.setPVPData();
}
