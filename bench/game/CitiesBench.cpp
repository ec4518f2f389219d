// What the main thread works in the frame in which the server's answer with all cities of the world war comes.
// At 2.1 GHz: 0.17 ms.
#include <benchmark/benchmark.h>

#include "bench/game/Frames.h"
#include "core/Cities.h"
#include "nation/NationRules.h"
#include "net/RemoteDatabaseX.h"
#include "tests/shared/PlayedGame.h"

namespace {

void takeAllCities(benchmark::State& state) {
  TestServer server;
  TestFolder device;
  PlayedGame game(server, device.path);
  if (!game.signIn(grownLogsIn)) return state.SkipWithError("There is no main screen");
  DataEngine& i = game.engine();
  if (!game.hand.waitUntil([&] { return i.nation.news.isHere(); })) return state.SkipWithError("No cities");
  bool isTold = false;
  i.cities.told.connect([&] { isTold = true; });
  for (auto _ : state) {
    i.r.request(service::queryCitiesData);
    double last = 0;
    for (isTold = false; !isTold;) {
      double begun = worked();
      game.platform.frame(Platform::step);
      last = worked() - begun;
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    state.SetIterationTime(last);
  }
}
BENCHMARK(takeAllCities)->Unit(benchmark::kMicrosecond)->UseManualTime()->Iterations(50);

}  // namespace
