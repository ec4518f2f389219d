/*
 * Turns the name of a counter into a place in the player's data and compares the number found
 * there. findCounter looks the name up in a table of dotted paths, atLeast and is cut the path
 * into names, and read follows those names down from the data it is given. A Condition holds no
 * player data itself, so it can be asked again whenever the data has changed.
 */
#include "quests/Condition.h"

#include "city/Evolution.h"
#include "core/BuildingKind.h"
#include "core/Path.h"
#include "core/Strategies.h"

namespace {

// By their names, where the numbers lie.
std::map<std::string, Counter> allCounters() {
  std::map<std::string, Counter> all;
  // The key palaceLv, for one, leads to buildings.palaceLv.
  for (const BuildingKind* kind : allBuildingKinds())
    for (const char* what : {"Nr", "Lv"}) all[kind->key(what)] = {"buildings." + kind->key(what)};
  for (int n = 1; n <= kCivilizations; ++n) {
    std::string number = std::to_string(n), record = "civilizations.civilization" + number;
    all["civUnlocked" + number] = {record + ".unlocked"};
    all["civStat" + number] = {record + ".curStat"};
  }
  for (const Strategy& strategy : kStrategies) {
    std::string name(strategy.name);
    all[name] = {"strategies." + name + ".strength"};
  }
  for (const char* battle : {"matchBattle", "campaignBattle", "broBattle", "wwBattle"})
    for (const char* what : {"Count", "Won", "Lost"}) {
      std::string name = std::string(battle) + what;
      all[name] = {"playerInfo." + name};
    }
  all["broDonation"] = {"playerInfo.broDonation"};
  for (std::string name : {"gloryMedals", "expeditionCount", "wonCount"}) all[name] = {"battles." + name};
  all["ubid"] = {"interact.ubid"};  // of the player's brotherhood: whether he is in one
  return all;
}

}  // namespace

// With an empty place the given value itself is read. An empty text gives 0.
Value Condition::read(FieldView player) const {
  for (const std::string& name : place) player = player[name];
  if (player.IsNumber()) return player.GetNumber();
  return player.IsString() ? !player.str().empty() : player.b();
}

// Differs from atLeast by the flag alone, which makes holds compare with == and not >=.
Condition Counter::is(Value number) const {
  Condition condition = atLeast(number);
  condition.exactly = true;
  return condition;
}

Condition Counter::atLeast(Value number) const {
  Condition condition{.place = {}, .number = number};
  walkPath(path, "", [&](const std::string& name, bool) { condition.place.push_back(name); });
  return condition;
}

const Counter* findCounter(const std::string& name) {
  // Built on the first call and then kept, so the pointers handed out stay valid.
  static const std::map<std::string, Counter> kCounters = allCounters();
  auto found = kCounters.find(name);
  return found == kCounters.end() ? nullptr : &found->second;
}
