// How long a search for an opponent keeps the server from all others, where 5,000 players are known.
// At 2.1 GHz: 40 ms.
#include <benchmark/benchmark.h>

#include "server/Call.h"
#include "server/Examples.h"
#include "tests/shared/TestServer.h"

namespace {

void searchAmongMany(benchmark::State& state) {
  TestServer server;
  server.with([&](Realm& realm) {
    settleExamples(realm);
    const std::string grown = realm.players.find("grown");
    const BSONObject player = realm.store.read(record::player, grown);
    for (int n = 0; n < 5000; ++n) {
      std::string uuid = newGuid(), name = "Player" + std::to_string(n);
      realm.store.change(record::names)[name] = uuid;
      realm.store.change(record::account, uuid)["name"] = name;
      realm.store.change(record::player, uuid).Set(player);
    }
    Session session{.id = "s"};
    Call call{.realm = realm, .body = BSONObject::obj(), .session = session, .address = "", .uuid = grown};
    for (auto _ : state) benchmark::DoNotOptimize(realm.services.at(service::getRandomMatch.name)(call));
    realm.store.undo();
  });
}
BENCHMARK(searchAmongMany)->Unit(benchmark::kMillisecond);

}  // namespace
