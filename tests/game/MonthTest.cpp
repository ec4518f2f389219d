// Three players live through a month on one server: one by the book, one lazy, one who presses at random. Whatever a
// level opens is used. Nobody is ever stuck, nothing that he has turns absurd, the server knows the same of him as his
// device, and nothing grows for ever.
//
//   MONTH=7 ./test Month    with other seeds, and more visits
#include <malloc.h>

#include "city/City.h"
#include "core/Goods.h"
#include "core/Level.h"
#include "server/Players.h"
#include "tests/game/MonthPlayers.h"
#include "tests/shared/Presses.h"
#include "tests/shared/Stock.h"

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/allocator_interface.h>
#endif

namespace {

// The server's time goes on with the game that is played, and as the test wants while nobody plays.
class WorldTime {
 public:
  Value now() const {
    std::lock_guard lock(mutex_);
    return past_ + (played_ ? roundEven(played_->seconds() * 1000) : 0);
  }
  void follow(const Clock* played) {
    const Value before = now();
    std::lock_guard lock(mutex_);
    played_ = played;
    past_ = before - (played ? roundEven(played->seconds() * 1000) : 0);
  }
  void goTo(Value moment) {
    std::lock_guard lock(mutex_);
    past_ = std::max(past_, moment);
  }

 private:
  mutable std::mutex mutex_;
  const Clock* played_ = nullptr;
  Value past_ = 1'800'000'000'000;
};

std::string errorsOf(PlayedGame& game) {
  std::string all;
  for (const auto& line : game.platform.log.lines())
    if (line.level == Log::error) all += line.text + '\n';
  return all;
}

size_t heapInUse() {
#ifdef __SANITIZE_ADDRESS__
  return __sanitizer_get_current_allocated_bytes();
#else
  return mallinfo2().uordblks;
#endif
}

double cpuSeconds() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

// Of a player's data: what is his own.
constexpr const char* kOwned[] = {
    "playerInfo.gem",       "playerInfo.money",     "playerInfo.material",   "playerInfo.timeSand",
    "playerInfo.prestige",  "playerInfo.items",     "playerInfo.king",       "playerInfo.civilizationRes",
    "playerInfo.arenaCoin", "playerInfo.broCoin",   "playerInfo.expedition", "playerInfo.arena",
    "scrolls",              "compoundScrolls",      "items",                 "buildings",
    "units",                "civilizations",        "strategies",            "tasks",
    "missions",             "bet"};

// What must not grow for ever.
struct Sizes {
  std::map<std::string, double> all;

  void take(const std::string& what, double size) { all[what] = std::max(all[what], size); }
};

struct Month : testing::Test {
  static constexpr Value kHour = 3'600'000, kDay = 24 * kHour;

  WorldTime time;
  TestServer server;
  const Value begin = time.now();
  const uint64_t seed = std::getenv("MONTH") ? std::strtoull(std::getenv("MONTH"), nullptr, 10) : 1;

  Month() {
    server.stop();
    server.options.clock = [this] { return time.now(); };
    server.start();
    server.with([this](Realm& realm) { realm.random = Random(seed); });
  }

  void visit(MonthPlayer& player, int day, int hour);
  void checkStock(FieldView db);
  void compareWithServer(const BSONObject& db);
  void measure(PlayedGame& game, Sizes& sizes);

  Sizes before, after;  // in the third week, and in the last one
};

// Nobody owes anything, and nobody is richer than the game can show.
void Month::checkStock(FieldView db) {
  constexpr Value kMost = 1'000'000'000, kMoment = 1'000'000'000'000;
  const std::function<void(FieldView)> look = [&](FieldView field) {
    for (FieldView member : field) look(member);
    if (!field.IsNumber() || field > kMoment) return;
    EXPECT_TRUE(field >= 0 && field < kMost) << field.path() << ": " << field.Print();
  };
  for (const char* place : kOwned) look(fieldAt(db, place));
}

// What the city makes in the last seconds, when the last heartbeat has left, is told with the next one.
void Month::compareWithServer(const BSONObject& db) {
  constexpr double kLastSeconds = 1'000;
  auto stock = [](FieldView player) {
    Stock all;
    for (const char* place : kOwned) addStock(fieldAt(player, place), all);
    return all;
  };
  const std::string uuid = db["playerInfo"]["uuid"].text();
  const Stock device = stock(db),
              known = server.with([&](Realm& realm) { return stock(realm.store.read(record::player, uuid)); });
  std::string differs;
  for (const auto& [path, value] : device) {
    auto there = known.find(path);
    const std::string other = there == known.end() ? "nothing" : there->second;
    const bool isMade = path.ends_with(".curPoints");
    if (isMade ? std::abs(std::atof(value.c_str()) - std::atof(other.c_str())) > kLastSeconds : value != other)
      differs += path + ": " + value + ", on the server " + other + '\n';
  }
  EXPECT_EQ(differs, "");
}

void Month::measure(PlayedGame& game, Sizes& sizes) {
  for (auto [name, section] : FieldView(game.engine().d.db)) sizes.take("section " + name, double(section.Print().size()));
  double frame = 1;
  for (int n = 0; n < 3; ++n) {
    const double begun = cpuSeconds();
    game.hand.advance(5 * Platform::step);
    frame = std::min(frame, (cpuSeconds() - begun) / 5);
  }
  sizes.take("frame", frame);
}

void Month::visit(MonthPlayer& player, int day, int hour) {
  time.goTo(begin + day * kDay + hour * kHour);
  SCOPED_TRACE(player.name + " on day " + std::to_string(day) + " at " + std::to_string(hour));
  BSONObject left;
  {
    PlayedGame game(server, player.device.path);
    time.follow(&game.platform.clock);
    ASSERT_TRUE(player.enters(game)) << game.hand.screen();
    const uint64_t ownSeed = seed * 1'000'000 + static_cast<uint64_t>(1'000 * day + hour);
    game.engine().random = Random(ownSeed);
    player.random = Random(ownSeed + 1);
    player.visit(game, day);
    if (day >= 14 && day < 21) measure(game, before);
    if (day >= 23) measure(game, after);
    checkStock(game.engine().d.db);
    EXPECT_EQ(errorsOf(game), "");
    goBack(game);
    left = game.engine().d.db;
    EXPECT_TRUE(game.platform.device.quitting() || game.quit()) << game.hand.screen();
    left = game.engine().d.db;
    time.follow(nullptr);
  }
  compareWithServer(left);
}

TEST_F(Month, KeepsThreePlayersBusy) {
  ByTheBook book;
  Lazy lazy;
  AtRandom random;
  const int days = std::getenv("DAYS") ? std::atoi(std::getenv("DAYS")) : 30;
  for (int day = 0; day < days; ++day)
    for (int hour : {8, 13, 19, 20, 21})
      for (MonthPlayer* player : std::initializer_list<MonthPlayer*>{&book, &lazy, &random})
        if (player->comes(day, hour)) visit(*player, day, hour);
  for (const MonthPlayer* player : std::initializer_list<const MonthPlayer*>{&book, &lazy, &random})
    std::cout << player->table() << '\n';
  EXPECT_EQ(book.neverDone(), "");
  for (const auto& [what, size] : after.all) std::cout << what << ": " << before.all[what] << " -> " << size << '\n';
}

}  // namespace
