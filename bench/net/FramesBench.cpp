// A request with all of a large player's data, encoded and decoded, beside the bare steps that this takes. At 2.1 GHz:
// 35 ms, 1.04 times as long as those.
#include "net/Frames.h"

#include <benchmark/benchmark.h>

#include <iomanip>

#include "storage/Packing.h"
#include "tests/shared/PlayerTree.h"

namespace {

constexpr std::string_view kKey = "PALISADEPALISADE";

void encodeAndDecode(benchmark::State& state) {
  BSONObject naked{{"c", "bluebird"}, {"i", "s1"}, {"v", "1.0.0"}}, player(makePlayerTree());
  using Time = std::chrono::duration<double, std::milli>;
  auto timeOf = [](auto work) {
    auto start = std::chrono::steady_clock::now();
    benchmark::DoNotOptimize(work());
    return Time(std::chrono::steady_clock::now() - start);
  };

  Time whole = Time::max(), bare = Time::max();  // the best of each: other programs disturb the rest
  for (auto _ : state) {
    whole = std::min(whole, timeOf([&] {
                       std::string frame = encodeFrame(naked, player, kKey);
                       return secretPart(std::string_view(frame).substr(4), kKey);
                     }));
    bare = std::min(bare, timeOf([&] {
                      std::string cipher = packing::encrypt(packing::zip(player.Print()), kKey);
                      return BSONObject(*packing::unzip(*packing::decrypt(cipher, kKey)));
                    }));
  }

  std::ostringstream ratio;
  ratio << std::fixed << std::setprecision(2) << whole.count() << " ms: " << whole / bare
        << " times the bare steps";
  state.SetLabel(ratio.str());
}
BENCHMARK(encodeAndDecode)->Unit(benchmark::kMillisecond)->MinTime(2);

}  // namespace
