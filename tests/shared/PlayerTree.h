// A player who has played for long: all 28 sections, some 1 MB of JSON text, and the same each time.
#pragma once

#include <random>

#include "datatree/XSONObject.h"

// Builds one big player record from made-up values that come in a fixed sequence. make() first
// gives each section an empty object, then fills the sections in loops over the small builders
// below. These draw their numbers, ids and moments from one shared generator, so the order of the
// draws decides what comes later: a draw that is added, dropped or moved changes the tree from
// there on. A second make() on the same maker goes on in the sequence and gives another tree.
class PlayerTreeMaker {
 public:
  XSONObject make() {
    XSONObject db;
    // A section that no line below fills is there as an empty object, not missing.
    for (const Section& section : kSections) db[section.name] = DataTree::obj();
    db["playerInfo"] = playerInfo();
    for (const char* type : kUnitTypes) db["units"][type] = unit();
    for (int i = 0; i < 180; ++i) db["scrolls"][guid()] = scroll();
    for (int i = 1; i <= 300; ++i) db["buildings"][std::to_string(i)] = building();
    // The count lies in the same object as the buildings "1" to "300" and has to follow the loop
    // above.
    db["buildings"]["buildingCount"] = 300;
    db["battles"] = BSONObject{{"attackReports", DataTree::arr()}, {"defenseReports", DataTree::arr()}};
    // Odd turns go to the attacks and even ones to the defences, 250 each.
    for (int i = 0; i < 500; ++i) db["battles"][i % 2 ? "attackReports" : "defenseReports"].Add(report());
    db["interact"]["messages"] = DataTree::arr();
    for (int i = 0; i < 500; ++i) db["interact"]["messages"].Add(message());
    for (int i = 0; i < 300; ++i)
      db["citiesCache"][guid()] = BSONObject{{"na", "城市"}, {"st", below(5)}, {"co", "CN"}};
    // Twelve sections of 30 entries each, under keys such as items1 to items30.
    for (const char* section :
         {"items", "tasks", "missions", "strategies", "intel", "campaigns", "civilizations",
          "compoundScrolls", "councils", "bet", "buff", "brotherhood"}) {
      for (int i = 1; i <= 30; ++i) {
        db[section][section + std::to_string(i)] =
            BSONObject{{"lv", below(30)}, {"curStat", below(4)}, {"validUntil", time()}, {"unlock", coin()}};
      }
    }
    db["gameSettings"]["constControl"] = table(200, {"value", "version"});
    // The keys with a capital are tables by level, apart from the player's own "buildings" above.
    // Their 30 rows cover each level that building() can draw.
    for (const char* type : kBuildingTypes) {
      db["Buildings"][type] = table(30, {"price", "time", "auto", "maxTimeSand", "exp", "requiredPalaceLv"});
    }
    for (const char* section :
         {"Strategies", "CompoundScrolls", "Civilizations", "Tasks", "Units", "Campaigns", "Scrolls"}) {
      db[section] = table(40, {"atk", "health", "price", "unitPhase"});
    }
    db.initWriteSignals();
    return db;
  }

 private:
  // scroll() picks from these with below(6), a number that has to follow the length of this list.
  static constexpr std::array kUnitTypes{"lightInfantry", "heavyInfantry", "cavalry",
                                         "longRange",     "airForce",      "navy"};
  // building() picks from these with below(12), which has to follow the length in the same way.
  static constexpr std::array kBuildingTypes{"Palace",       "Barrack",         "Bank",         "Camp",
                                             "Cemetery",     "Factory",         "Treasury",     "Warehouse",
                                             "EvolutionLab", "ForeignMinistry", "Intelligence", "BlackSuite"};

  // Gives 0 to end - 1, so end has to be above 0. A plain remainder gives the same values with any
  // standard library, which std::uniform_int_distribution does not promise.
  Value below(Value end) { return static_cast<Value>(random() % static_cast<std::uint64_t>(end)); }
  bool coin() { return below(2) == 1; }
  // Falls within the 86,400,000 milliseconds after a fixed moment. The clock is not asked, or the
  // tree would differ from run to run.
  Value time() { return 1'767'225'600'000 + below(86'400'000); }

  std::string guid() {
    std::string id = "00000000-0000-4000-8000-000000000000";
    for (char& c : id) {
      // Only the zeros are replaced, 30 of them, so the hyphens and the fixed 4 and 8 stay where a
      // version 4 id has them.
      if (c == '0') c = "0123456789abcdef"[below(16)];
    }
    return id;
  }

  BSONObject playerInfo() {
    BSONObject info{{"uuid", guid()},
                    {"username", "player@example.com"},
                    {"password", "secret"},
                    {"name", "李明"},
                    {"nation", "CN"},
                    {"gem", below(10'000)},
                    {"honor", below(5000)},
                    {"lv", 42},
                    {"exp", below(1'000'000)},
                    {"serverTime", time()},
                    {"syncKeys", DataTree::obj()}};
    // curPoints stays below 5,000,000,000, so no store holds more than its maxPoints. Such amounts
    // do not fit into 32 bits.
    for (const char* good : {"money", "material", "timeSand", "civilizationRes"}) {
      info[good] =
          BSONObject{{"curPoints", below(5'000'000'000)}, {"maxPoints", 5'000'000'000}, {"doubleUntil", 0}};
    }
    return info;
  }

  BSONObject unit() {
    return {{"unitPhase", 1 + below(4)}, {"own", below(2000)},    {"star", below(6)},
            {"atk", below(900)},         {"health", below(9000)}, {"price", below(5000)},
            {"trainTime", below(90)},    {"armor", below(100)},   {"currentPower", below(99)},
            {"currentPowerMax", 100}};
  }

  BSONObject scroll() {
    return {{"type", kUnitTypes[static_cast<std::size_t>(below(6))]},
            {"lv", below(30)},
            {"own", below(9)},
            {"unlock", coin()},
            {"levels", table(5, {"atk", "health"})}};
  }

  // x and y run from -2000 to 1999, and rotation is 0, 90, 180 or 270.
  BSONObject building() {
    return {{"type", kBuildingTypes[static_cast<std::size_t>(below(12))]},
            {"lv", 1 + below(30)},
            {"upgrading", coin()},
            {"upgradeUntil", time()},
            {"harvestTime", time()},
            {"x", below(4000) - 2000},
            {"y", below(4000) - 2000},
            {"rotation", 90 * below(4)},
            {"maxUpgrade", false}};
  }

  BSONObject report() {
    BSONObject report{{"urid", std::to_string(time())},
                      {"mode", "normal"},
                      {"opponent", guid()},
                      {"name", "Zoë \\\"Z\\\""},
                      {"stars", below(4)},
                      {"handled", coin()},
                      {"validTimestamp", time()},
                      {"oppLootMoneyWithReward", below(900'000)},
                      {"oppLootMaterialWithReward", below(900'000)},
                      {"oppLootTimeSand", below(900)},
                      {"expGained", below(5000)},
                      {"msg", ""},
                      {"units", DataTree::obj()},
                      {"oppUnits", DataTree::obj()}};
    // Each number is drawn by itself, so lost may be more than sent: a report has the right shape,
    // but its numbers need not agree.
    for (const char* side : {"units", "oppUnits"}) {
      for (const char* type : kUnitTypes) {
        report[side][type] =
            BSONObject{{"unitPhase", below(5)}, {"sent", below(3000)}, {"lost", below(3000)},
                       {"killed", below(3000)}, {"atk", below(900)},   {"health", below(9000)}};
      }
    }
    return report;
  }

  BSONObject message() {
    return {{"from", guid()},
            {"time", time()},
            {"read", coin()},
            {"text", "兄弟会的战争明天开始，请大家准备好军队和资源。\\n城市需要更多的防御！"}};
  }

  // {"lv1":{...},"lv2":{...}}: values that grow from level to level.
  BSONObject table(int levels, std::initializer_list<std::string_view> columns) {
    BSONObject table;
    for (int level = 1; level <= levels; ++level) {
      BSONObject row;
      // The range grows with the level: 100 to 1,099 at level 1, 3,000 to 32,970 at level 30.
      // Ranges overlap, so a single value can be lower than the one before it.
      for (std::string_view column : columns) row[column] = level * (100 + below(1000));
      table["lv" + std::to_string(level)] = std::move(row);
    }
    return table;
  }

  // The fixed seed is what makes the tree the same each time.
  std::mt19937_64 random{1};
};

// Takes a new maker for each call, so each call starts the sequence afresh and gives an equal
// tree.
inline XSONObject makePlayerTree() { return PlayerTreeMaker().make(); }
