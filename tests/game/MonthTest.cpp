// Three players live through a month on one server: one by the book, one lazy, one who presses at random. Whatever a
// level opens is used. Nobody is ever stuck, nothing that he has turns absurd, the server knows the same of him as his
// device, and nothing grows for ever. The first day is that of the guide, which has tests of its own.
//
//   MONTH=7 ./test Month            plays another month, in which the first one comes three times a day
//   MONTH=7 DAYS=90 ./test Month    plays on
#include <malloc.h>

#include "core/BattleReports.h"
#include "server/Players.h"
#include "tests/game/MonthPlayers.h"
#include "tests/shared/Holdings.h"
#include "tests/shared/Presses.h"

#ifdef __SANITIZE_ADDRESS__
extern "C" size_t __sanitizer_get_current_allocated_bytes();
#endif

namespace {

using namespace std::literals;

// --- What must not grow for ever, in bytes and microseconds

using Sizes = std::map<std::string, double>;

double heapInUse() {
#ifdef __SANITIZE_ADDRESS__
  return static_cast<double>(__sanitizer_get_current_allocated_bytes());
#else
  return static_cast<double>(mallinfo2().uordblks);
#endif
}

double secondsOfThisThread() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

double frameTime(PlayedGame& game) {
  constexpr int kFrames = 5;
  double least = 1;
  for (int n = 0; n < 5; ++n) {
    const double begin = secondsOfThisThread();
    game.hand.advance(kFrames * Platform::step);
    least = std::min(least, (secondsOfThisThread() - begin) / kFrames);
  }
  return least;
}

double sizeOf(const std::filesystem::path& folder) {
  double all = 0;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
    if (entry.is_regular_file()) all += static_cast<double>(entry.file_size());
  return all;
}

// --- What is a player's own

constexpr std::array kOwned{"playerInfo.gem",
                            "playerInfo.money",
                            "playerInfo.material",
                            "playerInfo.timeSand",
                            "playerInfo.prestige",
                            "playerInfo.items",
                            "playerInfo.king",
                            "playerInfo.civilizationRes",
                            "playerInfo.arenaCoin",
                            "playerInfo.broCoin",
                            "playerInfo.expedition",
                            "playerInfo.arena",
                            "scrolls",
                            "compoundScrolls",
                            "items",
                            "units",
                            "civilizations",
                            "strategies",
                            "tasks",
                            "missions",
                            "bet",
                            "buildings"};

Holdings ownedBy(FieldView player) {
  Holdings all;
  for (const char* place : kOwned) addHoldings(fieldAt(player, place), all);
  return all;
}

// Nobody owes anything, and nobody is richer than the game can show.
std::string absurdities(FieldView player) {
  constexpr Value kMost = 1'000'000'000, kMoment = 1'000'000'000'000;
  std::string all;
  const std::function<void(FieldView)> look = [&](FieldView field) {
    for (FieldView member : field) look(member);
    if (field.IsNumber() && (field < 0 || (field >= kMost && field < kMoment)))
      all += field.path() + ": " + field.Print() + '\n';
  };
  for (const char* place : kOwned)
    if (place != "buildings"sv) look(fieldAt(player, place));  // these stand left and right of the middle
  return all;
}

struct Month : testing::Test {
  const int days = std::getenv("DAYS") ? std::atoi(std::getenv("DAYS")) : 30;

  TestServer server;
  const Value begin = server.time.now();
  const char* const wanted = std::getenv("MONTH");
  const uint64_t seed = wanted ? std::strtoull(wanted, nullptr, 10) : 1;
  Sizes secondWeek, lastWeek;  // of who has most

  Month() {
    server.with([this](Realm& realm) { realm.random = Random(seed); });
  }

  void visit(MonthPlayer& player, int day, int hour) {
    SCOPED_TRACE(player.name + " on day " + std::to_string(day) + " at " + std::to_string(hour));
    server.with([&](Realm& realm) { realm.time.move(begin + day * kDay + hour * kHour - realm.time.now()); });
    auto measure = [&](const std::string& what, double size) {
      Sizes* week = day > days - 8 ? &lastWeek : day > 6 && day < 15 ? &secondWeek : nullptr;
      if (week) (*week)[what] = std::max((*week)[what], size);
    };
    BSONObject left;
    {
      PlayedGame game(server, player.device.path);
      ASSERT_TRUE(player.enters(game)) << game.hand.screen();
      const uint64_t visitSeed = seed * 1'000'000 + static_cast<uint64_t>(100 * day + hour);
      game.engine().random = Random(visitSeed);
      player.random = Random(visitSeed + 50);
      player.visit(game, day);
      EXPECT_EQ(absurdities(game.engine().d.db), "");
      if (!game.platform.device.quitting()) {
        goBack(game);
        measure("a frame", 1e6 * frameTime(game));
        EXPECT_TRUE(game.quit()) << game.hand.screen();
      }
      EXPECT_EQ(game.platform.errors(), "");
      left = game.engine().d.db;
    }
    for (auto [name, section] : FieldView(left))
      if (name != "battles") measure(name, static_cast<double>(section.Print().size()));
    for (const char* reports : {"attackReports", "defenseReports"})  // some are much longer than others
      EXPECT_LE(FieldView(left)["battles"][reports].Count(), kMostDefenseReports) << reports;
    measure("the heap", heapInUse());
    measure("the server's files", sizeOf(server.options.data));
    compareWithServer(left);
  }

  void compareWithServer(FieldView player) {
    const std::string uuid = player["playerInfo"]["uuid"].text();
    const Holdings known =
        server.with([&](Realm& realm) { return ownedBy(realm.store.read(record::player, uuid)); });
    std::string differs;
    for (const auto& [path, value] : ownedBy(player))
      if (auto there = known.find(path); there == known.end() || there->second != value)
        differs +=
            path + ": " + value + ", on the server " + (there == known.end() ? "none" : there->second) + '\n';
    EXPECT_EQ(differs, "");
  }
};

TEST_F(Month, KeepsThreePlayersBusy) {
  ByTheBook book(wanted != nullptr);
  Lazy lazy;
  AtRandom random;
  const std::array<MonthPlayer*, 3> players{&book, &lazy, &random};
  for (int day = 0; day < days; ++day) {
    if (day == 4) server.type("fight Alba " + book.username);  // so that he can take revenge
    for (int hour = 8; hour < 22; ++hour)
      for (MonthPlayer* player : players)
        if (player->comes(day, hour)) visit(*player, day, hour);
  }
  for (const MonthPlayer* player : players) std::cout << player->table() << '\n';

  EXPECT_EQ(book.neverDone(), "");
  for (size_t n = 0; n < 6; ++n)  // what he does shifts with how soon the server answers
    EXPECT_NE(book.visits.at(n).news + book.visits.at(n + 1).news, "")
        << "in sessions " << n + 1 << " and the next";
  const size_t visitsADay = wanted ? 3 : 1;
  for (size_t n = visitsADay; n < book.visits.size(); ++n)
    EXPECT_GT(book.visits[n].levels, book.visits[n - visitsADay].levels) << "on day " << book.visits[n].day;
  EXPECT_NE(lazy.visits.at(5).news, "") << "after a week without the game";
  for (const MonthPlayer* player : players) {
    for (const auto& visit : player->visits)
      EXPECT_GT(visit.deeds, 0) << player->name << " on day " << visit.day;
    EXPECT_GT(player->visits.back().levels, player->visits.at(player->visits.size() / 2).levels)
        << player->name;
  }
  for (const auto& [what, size] : lastWeek) EXPECT_LE(size, 1.5 * secondWeek[what] + 2'000) << what;
}

}  // namespace
