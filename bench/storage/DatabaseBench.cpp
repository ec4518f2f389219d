// What a save of all sections of a large player costs the main thread, beside the time until it is on the
// disk.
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

  using Clock = std::chrono::steady_clock;
  Clock::duration whole{}, mainThread{};
  auto onMainThread = [&](auto work) {
    auto start = Clock::now();
    work();
    mainThread += Clock::now() - start;
  };
  for (auto _ : state) {
    store.d.db.setAllWritable();
    auto start = Clock::now();
    onMainThread([&] {
      store.d.syncLocalDB();
      store.nucleus.update();  // the gate opens: the sections are taken, and the job begins
    });
    while (!store.nucleus.idle()) {
      std::this_thread::sleep_for(std::chrono::microseconds(100));
      onMainThread([&] {
        platform.routines.beginFrame();
        platform.routines.frame();
      });
    }
    whole += Clock::now() - start;
  }

  std::chrono::duration<double, std::milli> once = mainThread;
  once /= static_cast<double>(state.iterations());
  std::ostringstream shares;
  shares << std::fixed << std::setprecision(1) << "main thread " << once.count()
         << " ms: " << 100. * static_cast<double>(mainThread.count()) / static_cast<double>(whole.count())
         << " % of the save, " << once.count() / (Platform::step * 10) << " % of a frame";
  state.SetLabel(shares.str());
}
BENCHMARK(saveOfAllSections)->Unit(benchmark::kMillisecond)->UseRealTime()->MinWarmUpTime(0.5);

}  // namespace
