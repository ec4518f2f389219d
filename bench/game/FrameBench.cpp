// What the main thread works for the start, and for a frame from its first call to the last triangle that SDL
// gets: on the main screen of a city that has been played for days, and with a panel of 300 items.
// At 2.1 GHz: 27 ms, 0.26 ms and 0.39 ms, of the 33 ms that a frame has.
#include <benchmark/benchmark.h>

#include "bench/game/Frames.h"
#include "core/Goods.h"
#include "engine/Button.h"
#include "engine/RowList.h"
#include "tests/shared/PlayedGame.h"
#include "ui/IconAmount.h"
#include "ui/Panel.h"

namespace {

class Item : public Button {
 public:
  explicit Item(Parent parent) : Button(parent, {}, {}, {}, look::row) {}
  void bind(int number) {
    picture = number % 2 ? "iconGem" : "Hourglass";
    amount_.set(number);
  }

 private:
  IconAmount amount_{this, "IconMaterial", {4, 60, 72, 20}, look::small};
};

class Items : public Panel {
 public:
  explicit Items(UIEngine& u) : Panel(u, "Resources"_t) {
    items_.fill(300, [](Item& item, int number) { item.bind(number); });
  }

 private:
  RowList<Item> items_{this, {12, 66, 876, 458}, Size{80, 84}};
};

enum Shows { mainScreen, runningCounters, panelWith300Items };

void frame(benchmark::State& state, Shows what) {
  TestServer server;
  TestFolder device;
  PlayedGame game(server, device.path);
  if (!game.signIn(grownLogsIn)) return state.SkipWithError("There is no main screen");
  auto& u = game.hand.find<UIEngine>();
  u.add<Items>();
  if (what == panelWith300Items) u.open<Items>();
  Unseen window;
  Goods& goods = game.engine().goods;
  for (auto _ : state) {
    if (what == runningCounters)
      for (const Good* good :
           {&good::money, &good::material, &good::timeSand, &good::civilizationRes, &good::gem, &good::honor})
        goods.inc(*good, "", 7);
    double begun = worked();
    game.platform.frame(Platform::step);
    window.take(game.platform.canvas.frame());
    state.SetIterationTime(worked() - begun);
    window.present();
  }
}

// From the start of the program to the first picture of the main screen, for a player who comes back.
void start(benchmark::State& state) {
  TestServer server;
  TestFolder device;
  {
    PlayedGame first(server, device.path);
    if (!first.signIn(grownLogsIn)) return state.SkipWithError("There is no main screen");
  }
  for (auto _ : state) {
    double begun = worked();
    PlayedGame game(server, device.path);
    if (!game.reachesMain()) return state.SkipWithError("There is no main screen");
    state.SetIterationTime(worked() - begun);
  }
}
BENCHMARK(start)->Unit(benchmark::kMillisecond)->UseManualTime();

BENCHMARK_CAPTURE(frame, mainScreen, mainScreen)
    ->Unit(benchmark::kMicrosecond)
    ->UseManualTime()
    ->MinWarmUpTime(0.2);
BENCHMARK_CAPTURE(frame, runningCounters, runningCounters)
    ->Unit(benchmark::kMicrosecond)
    ->UseManualTime()
    ->MinWarmUpTime(0.2);
BENCHMARK_CAPTURE(frame, panelWith300Items, panelWith300Items)
    ->Unit(benchmark::kMicrosecond)
    ->UseManualTime()
    ->MinWarmUpTime(0.2);

}  // namespace
