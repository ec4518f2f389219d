// A game is killed while it saves, again and again, and each time the next one finds a sound player.
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "storage/SectionFiles.h"
#include "tests/storage/StoreGame.h"

namespace {

constexpr int kDeaths = 50;

// Plays without pause from what is on the disk: money and buildings always change together. Each save that is
// complete is reported by its amount.
[[noreturn]] void playUntilKilled(const std::filesystem::path& folder, int report) {
  StoreRun run(folder);
  if (run.load() != Database::Loaded::complete) _exit(1);
  auto money = [&run] { return run.d.db["playerInfo"]["money"].GetNumber(); };
  run.game.start([&]() -> Routine {
    for (int n = 1;; ++n) {
      if (n % 3 == 0) run.d.db.setAllWritable();
      Value before = money();
      if (!co_await run.d.save() || write(report, &before, sizeof before) != sizeof before) _exit(1);
    }
  });
  while (true) {
    run.d.db["playerInfo"]["money"].IncNumber(1);
    run.d.db["buildings"]["count"].IncNumber(1);
    run.d.syncLocalDB();
    run.frame(Platform::step);
  }
}

TEST(Kill, NoMomentOfASaveLosesAnythingThatWasSaved) {
  TestFolder folder;
  {
    StoreRun run(folder.path);
    XSONObject player = smallPlayer();
    player["playerInfo"]["money"] = 0;
    player["buildings"]["count"] = 0;
    run.d.setPlayer(player, kPermKey);
    ASSERT_TRUE(run.save());
  }
  Log log(false);
  Files files(folder.path, "", log);
  Random random(7);
  Value saved = 0, last = 0;
  int inTheMiddle = 0;
  for (int death = 0; death < kDeaths; ++death) {
    SCOPED_TRACE(death);
    int report[2];
    ASSERT_EQ(pipe(report), 0);
    pid_t child = fork();
    if (child == 0) playUntilKilled(folder.path, report[1]);
    close(report[1]);
    // It lives for some saves.
    ASSERT_EQ(read(report[0], &saved, sizeof saved), ssize_t{sizeof saved}) << "the game ended by itself";
    usleep(static_cast<useconds_t>(random.below(200'000)));
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    while (read(report[0], &saved, sizeof saved) > 0) {
    }
    close(report[0]);

    inTheMiddle += files.exists("pi.bytes.new") || files.exists("saved.txt");
    XSONObject db = SectionFiles(files, "").load(kPermKey);
    Value money = db["playerInfo"]["money"].GetNumber();
    EXPECT_EQ(db["buildings"]["count"], money);
    EXPECT_GE(money, saved);
    EXPECT_GT(money, last);
    last = money;
  }
  EXPECT_GT(inTheMiddle, 0);
}

}  // namespace
