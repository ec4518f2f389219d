// A check of 1,300 quests: it runs in a frame, and may take a thirtieth of it at most. At 2.1 GHz: 0.08 ms.
#include <benchmark/benchmark.h>

#include "quests/QuestRules.h"
#include "tests/shared/PlayedGame.h"

namespace {

void checkQuests(benchmark::State& state) {
  TestServer server;
  TestFolder device;
  PlayedGame game(server, device.path);
  if (!game.signIn(grownLogsIn)) return state.SkipWithError("There is no main screen");
  DataEngine& i = game.engine();
  Field tasks = i.d.db["Tasks"];
  const BSONObject given = tasks;
  for (int number = 1000; tasks.Count() < 1300;)
    for (auto [key, task] : FieldView(given))
      if (tasks.Count() < 1300) tasks["task" + std::to_string(number++)] = task;
  i.quests.start();
  for (auto _ : state) i.quests.tasks.checkTasks();
}
BENCHMARK(checkQuests)->Unit(benchmark::kMicrosecond);

}  // namespace
