// What the main thread works for a frame of the real-time map: all of it, with 200 marches, while ten places change.
// At 2.1 GHz: 1.1 ms.
#include <benchmark/benchmark.h>

#include "bench/game/Frames.h"
#include "tests/shared/PlayedGame.h"
#include "worldmap/ArenaPatches.h"
#include "worldmap/RTSMap.h"
#include "worldmap/WorldMapRules.h"

namespace {

// Spreads the marches over the places by a fixed rule, so each run has the same map. With 37
// places, march 1 goes from place 1 to place (1 * 7 + 3) % 37 = 10, and march 40 starts from place
// 3.
void addMarches(DataEngine& i, int count) {
  Field cities = i.rtsArenaData["world1"]["cities"];
  const Value places = cities.Count();
  for (int n = 0; n < count; ++n) {
    const std::string from = cities[n % places].key(), to = cities[(n * 7 + 3) % places].key();
    cities[to].AddField("marchData", DataTree::obj());
    cities[to]["marchData"]["m" + std::to_string(n)] =
        BSONObject{{"sourceCity", from},
                   {"targetCity", to},
                   {"startTime", i.d.serverTime},
                   {"channelMarchEnd", i.d.serverTime + 3'600'000},
                   {"units", BSONObject{{"Tank", BSONObject{{"unitType", "cavalry"}, {"unitPhase", 3}}}}}};
  }
}

void wholeMap(benchmark::State& state) {
  TestServer server;
  TestFolder device;
  PlayedGame game(server, device.path);
  DataEngine& i = game.engine();
  if (!game.signIn(grownLogsIn)) return state.SkipWithError("There is no main screen");
  i.shell.enterRTS("world1");
  // The map must exist and the shell must have stopped waiting before its data can be changed.
  if (!game.hand.waitUntil([&] { return game.hand.seek<RTSMap>() && !i.shell.waiting(); }))
    return state.SkipWithError("There is no map");
  i.enableRTSUpdate = false;
  addMarches(i, 200);
  i.worldMap.placeChanged("");
  game.hand.wheel(game.hand.find<RTSMap>(), 100);
  game.hand.advance(3);

  Unseen window;
  window.take(game.platform.canvas.frame());  // the land is read once
  // Serves as the new value and also moves the choice of cities. At version 40 the ten cities are
  // those at 3 to 12, and in the next round those at 4 to 13.
  Value version = i.rtsArenaData["world1"]["ctl"]["version"].GetNumber();
  for (auto _ : state) {
    BSONObject updates = BSONObject::arr();
    for (int n = 0; n < 10; ++n) {
      const std::string city = i.rtsArenaData["world1"]["cities"][(version + n) % 37].key();
      updates.Add(BSONObject{{"cmd", "set"}, {"key", "cities." + city + ".deployTotal"}, {"value", version}});
    }
    ++version;
    // The updates are built before the clock starts, so only taking them in, the frame and the
    // drawing count.
    double begun = worked();
    for (const std::string& city : handleUpdates(i.rtsArenaData["world1"], updates))
      i.worldMap.placeChanged(city);
    game.platform.frame(Platform::step);
    window.take(game.platform.canvas.frame());
    // The time is taken before present(), which therefore does not count.
    state.SetIterationTime(worked() - begun);
    window.present();
  }
}
BENCHMARK(wholeMap)->Unit(benchmark::kMicrosecond)->UseManualTime()->MinWarmUpTime(0.2);

}  // namespace
