// What a frame with a long list costs, beside one with a short list: rows that nobody sees must be free. Each
// row has a time that changes, and everything is laid out and drawn as for a window.
// At 2.1 GHz: 0.018 ms, with 20 rows or 1000.
#include <benchmark/benchmark.h>

#include "engine/Button.h"
#include "engine/Platform.h"
#include "engine/RowList.h"
#include "tests/shared/TestFolder.h"
#include "ui/PlayerLine.h"

namespace {

class Row : public Node {
 public:
  explicit Row(Parent parent) : Node(parent, {0, 0, 0, look::line}) {}
  void bind(int number) {
    player_.set({.nation = "FR", .name = "Player " + std::to_string(number), .vip = 5});
  }

 private:
  PlayerLine player_{this, {8, 4, 300, 56}};
  Text time_{this, [this] { return std::to_string(platform().clock.seconds()); }, {320, 4, 160, 56}};
  Button invite_{this, "Invite", {}, {500, 4, 120, look::touch}};
};

void frameWithAList(benchmark::State& state) {
  TestFolder folder;
  Platform platform({.data = folder.path, .assets = "assets", .hidden = true, .printLog = false});
  auto& list = platform.play<Root>().make<RowList<Row>>(Box{30, 92, 900, 536});
  list.fill(static_cast<int>(state.range(0)), [](Row& row, int i) { row.bind(i); });
  platform.frame(Platform::step);
  for (auto _ : state) platform.frame(Platform::step);
}
BENCHMARK(frameWithAList)->Arg(20)->Arg(1000)->Unit(benchmark::kMicrosecond)->MinWarmUpTime(0.2);

}  // namespace
