// How many battles one core fights in a second. Both sides have six types of units, and all strategies, spells and
// items. At 2.1 GHz: 29,000 whole battles, and 150,000 of armies that are ready.
#include <benchmark/benchmark.h>

#include "tests/combat/Examples.h"

namespace {

// Extends the example player so that each battle has the widest choice of strategies, buffs and
// items. Both sides get the same data.
struct Veterans : Examples {
  Veterans() {
    Field units = grown["units"];
    // The planes take over the data of the ships, so that air units fight too.
    units["airForce"] = units["navy"];
    grown["strategies"] = BSONObject::obj();
    for (const Strategy& strategy : kStrategies)
      grown["strategies"][strategy.name] = BSONObject{{"strength", 500}, {"valid", true}};
    grown["buff"] = BSONObject::obj();
    for (const ScrollBuff& buff : kScrollBuffs) grown["buff"][buff.name] = BSONObject{{"valid", true}};
    settings["itemControl"] = BSONObject::obj();
    for (const char* what : {"Atk", "Health"})
      for (const char* length : {"1Day", "7Day"}) {
        // Builds names such as "allAtk1Day" and, for each unit type, the type followed by
        // "Atk1Day".
        addItem(std::string("all") + what + length);
        for (std::string_view type : kUnitTypes) addItem(std::string(type) + what + length);
      }
  }
  // An item needs both entries: the one in the player's buffs and its effect in the settings.
  void addItem(const std::string& name) {
    grown["buff"][name] = 2'000'000;
    settings["itemControl"][name] = BSONObject{{"buffEffect", 10}};
  }
};

void WholeBattles(benchmark::State& state) {
  const Veterans veterans;
  // The fixed seed gives each run the same sequence of draws.
  Random random(1);
  for (auto _ : state) {
    Encounter encounter = veterans.meet(veterans.grown, veterans.grown);
    Battle battle = prepareBattle(encounter);
    // The report is timed too, and DoNotOptimize keeps the compiler from dropping the unused
    // result.
    benchmark::DoNotOptimize(writeReport(encounter, battle, battle.fight(random), random, {"u1", 5}));
  }
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(WholeBattles);

void BattlesOfReadyArmies(benchmark::State& state) {
  const Veterans veterans;
  // Prepared once, outside the loop, so that only fight() is timed.
  const Battle battle = prepareBattle(veterans.meet(veterans.grown, veterans.grown));
  Random random(1);
  for (auto _ : state) benchmark::DoNotOptimize(battle.fight(random));
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(BattlesOfReadyArmies);

}  // namespace
