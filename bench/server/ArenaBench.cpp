// What the server works until 300 players, who all march, have heard what has happened on the real-time map in a second,
// and for how long at most nobody else is answered meanwhile. At 2.1 GHz: 110 ms and 9 ms.
#include <benchmark/benchmark.h>

#include "bench/Worked.h"
#include "server/RTSArena.h"
#include "tests/shared/Onlooker.h"

namespace {

constexpr const char* kArena = "world1";
constexpr int kAll = 300, kBrothers = 30;

struct Marcher : Onlooker {
  using Onlooker::Onlooker;
  // From one rally point to the next, where nobody fights. False: he is still on his way.
  bool marchOn(Realm& realm) {
    const std::string to = "rally" + std::to_string(realm.random.between(1, 6));
    if (arrives > realm.time.now() || to == at) return false;
    BSONObject answer = march(realm, kArena, at, to, 100);
    if (answer["request"] != "success") throw std::runtime_error(answer.Print());
    at = to;
    arrives = answer["callbackMarchData"]["channelMarchEnd"].GetNumber();
    return true;
  }
  std::string at = std::string(kCamp);
  int64_t arrives = 0;
};

enum Measured { all, longest };

void tellAll(benchmark::State& state, Measured what) {
  TestServer server;
  standStill(server);
  std::vector<std::unique_ptr<Marcher>> players;
  for (int n = 0; n < kAll; ++n)
    players.push_back(std::make_unique<Marcher>(server, "player" + std::to_string(n),
                                                "brotherhood" + std::to_string(n / kBrothers), kArena));
  server.with([&](Realm& realm) {
    for (auto& player : players) player->marchOn(realm);
    for (auto& player : players) player->ask(realm, service::getRTSArenaStandardData, {{"uaid", kArena}});
  });

  auto workedThere = [&] { return server.with([](Realm&) { return worked(); }); };
  // A second passes, and all hear of it: seconds of the server's work.
  auto pass = [&] {
    const double begun = server.with([&](Realm& realm) {
      do realm.time.move(kSecond);
      while (std::ranges::count_if(players, [&](auto& player) { return player->marchOn(realm); }) == 0);
      realm.store.save();
      return worked();
    });
    double last = begun, most = 0;
    for (int heard = 0; heard < kAll;) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      for (auto& player : players)
        while (player->hear()) ++heard;
      if (what == all) continue;
      const double now = workedThere();
      most = std::max(most, now - std::exchange(last, now));
    }
    return what == all ? workedThere() - begun : most;
  };
  for (int n = 0; n < 3; ++n) pass();  // until all are on their way
  for (auto _ : state) state.SetIterationTime(pass());
}
BENCHMARK_CAPTURE(tellAll, all, all)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(10);
BENCHMARK_CAPTURE(tellAll, longest, longest)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(10);

}  // namespace
