// What a save of all sections of a large player costs the main thread, beside the time until it is on the disk. At
// 2.1 GHz: 1.9 ms of 16 ms.
#include <benchmark/benchmark.h>

#include <iomanip>

#include "engine/Platform.h"
#include "storage/Database.h"
#include "tests/shared/PlayerTree.h"
#include "tests/shared/TestFolder.h"

namespace {

class Store : public Root {
 public:
  explicit Store(Platform& platform) : Root(platform), accounts(platform), d(*this, nucleus, accounts) {}

  Nucleus nucleus;
  LocalAccounts accounts;
  Database d;
};

void saveOfAllSections(benchmark::State& state) {
  TestFolder folder;
  Platform platform({.data = folder.path, .assets = "assets", .hidden = true, .printLog = false});
  auto& store = platform.play<Store>();
  store.d.setPlayer(makePlayerTree(), "PERMKEYPERMKEYAB");

  using Time = std::chrono::duration<double, std::milli>;
  auto now = [] { return Time(std::chrono::steady_clock::now().time_since_epoch()); };
  Time best = Time::max(), wholeOfBest{};  // other programs disturb the rest
  for (auto _ : state) {
    store.d.db.setAllWritable();
    Time start = now(), mainThread{};
    store.d.syncLocalDB();
    store.nucleus.update();  // the gate opens: the sections are taken, and the job begins
    mainThread = now() - start;
    while (!store.nucleus.idle()) {
      std::this_thread::sleep_for(std::chrono::microseconds(100));
      Time look = now();
      platform.routines.beginFrame();
      platform.routines.frame();
      mainThread += now() - look;
    }
    if (mainThread < best) best = mainThread, wholeOfBest = now() - start;
  }

  std::ostringstream shares;
  shares << std::fixed << std::setprecision(1) << "main thread " << best.count()
         << " ms: " << 100 * (best / wholeOfBest) << " % of the save, "
         << best.count() / (Platform::step * 10) << " % of a frame";
  state.SetLabel(shares.str());
}
BENCHMARK(saveOfAllSections)->Unit(benchmark::kMillisecond)->UseRealTime()->MinWarmUpTime(0.5);

}  // namespace
