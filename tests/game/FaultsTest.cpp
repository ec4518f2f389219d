// A player who buys and builds, and a server that gives and robs. Each is killed again and again, answers get
// lost, files are damaged and disks are full. In the end nothing is lost and nothing was counted twice.
//
// It takes some ten seconds, or as many as PALISADE_FAULTS says: scripts/faults.sh 600
#include <poll.h>
#include <sys/resource.h>

#include "core/Goods.h"
#include "core/Sync.h"
#include "game/Game.h"
#include "server/Mail.h"
#include "signin/CtlStartUI.h"
#include "tests/shared/PlayedGame.h"
#include "tests/shared/Program.h"

namespace {

namespace fs = std::filesystem;
using Clock = std::chrono::steady_clock;

// Hundreds of gifts can come before the robberies, or after them: he never has nothing, nor a full store.
constexpr Value kItemPrice = 10, kCampPrice = 5, kGift = 5, kLoot = 5;

BSONObject present(int n) {
  return {{"umid", "m" + std::to_string(n)},
          {"hide", true},
          {"rewards", BSONObject{{"gem", 20 + n % 50}, {"money", kGift}}}};
}
BSONObject robbery(int n) {
  return {{"urid", "r" + std::to_string(n)}, {"handled", false}, {"mode", "normal"}, {"oppLootMoney", kLoot}};
}

// --- The player

void buy(DataEngine& i) {
  i.goods.spend({{good::gem, kItemPrice}}, "test", [&] { i.goods.inc(good::item, "item1", 1); });
}
// Camps neither make nor store anything.
void build(DataEngine& i) {
  i.goods.spend({{good::material, kCampPrice}}, "test", [&] {
    Field buildings = i.d.db["buildings"];
    buildings["buildingCount"].IncNumber(1);
    std::string id = buildings["buildingCount"].Print();
    buildings[id] = BSONObject{{"type", "Camp"}, {"lv", 1}, {"upgrading", false}, {"x", 0}, {"y", 0}};
    i.sync.setBuilding();
  });
}

// The game as a process of its own. Its time runs fast, so that it waits for nothing long.
class Player {
 public:
  Player(const StartOptions& options, const fs::path& device, uint64_t seed) {
    int report[2];
    if (::pipe2(report, O_CLOEXEC) != 0) throw std::runtime_error("no pipe");
    id_ = ::fork();
    if (id_ == 0) play(options, device, seed, report[1]);
    ::close(report[1]);
    plays_ = report[0];
  }
  ~Player() {
    ::kill(id_, SIGKILL);
    ::waitpid(id_, nullptr, 0);
    ::close(plays_);
  }
  Player(const Player&) = delete;

  pid_t id() const { return id_; }
  // Until he has bought something in his city, and all of it is on the disk.
  bool plays() const {
    pollfd wait{.fd = plays_, .events = POLLIN};
    char word = 0;
    return ::poll(&wait, 1, 120'000) == 1 && ::read(plays_, &word, 1) == 1;
  }

 private:
  // Where the game gives up, as when the server is away for long, he starts it again. Who has to sign in is
  // locked out.
  [[noreturn]] static void play(const StartOptions& options, const fs::path& device, uint64_t seed,
                                int report) {
    endWithTest();
    for (Random random(seed);;) {
      Platform platform(testOptions(device));
      platform.play<Game>(std::cref(options));
      std::function<bool()> saved;
      bool hasBought = false;
      for (; !platform.device.quitting(); ::usleep(1000)) {
        platform.frame(Platform::step);
        DataEngine& i = static_cast<Game&>(platform.game()).engine();
        if (!i.enableHeartbeat) {
          if (!Hand(platform).seek<CtlStartUI>()) continue;
          std::cerr << Hand(platform).screen() << std::endl;
          ::_exit(1);
        }
        if (random.below(20) == 0) {
          buy(i);
          hasBought = true;
        }
        if (random.below(40) == 0) build(i);
        if (!saved && hasBought) saved = i.d.savedSoFar();
        if (report >= 0 && saved && saved() && ::write(report, "!", 1) == 1)
          ::close(std::exchange(report, -1));
      }
    }
  }

  pid_t id_;
  int plays_;
};

// --- What happens to him

// From now on no file of the program can be longer than this, as on a full disk.
void limitFiles(pid_t program, rlim_t bytes) {
  rlimit limit{};
  ASSERT_EQ(::prlimit(program, RLIMIT_FSIZE, nullptr, &limit), 0);
  limit.rlim_cur = std::min(bytes, limit.rlim_max);
  ASSERT_EQ(::prlimit(program, RLIMIT_FSIZE, &limit, nullptr), 0);
}

std::string damageAFile(const fs::path& folder, Random& random) {
  std::vector<fs::path> files;
  for (const auto& entry : fs::recursive_directory_iterator(folder))
    if (entry.is_regular_file() && entry.file_size() > 0) files.push_back(entry.path());
  std::ranges::sort(files);
  const fs::path& file = random.oneOf(files);
  auto at = random.below(static_cast<int64_t>(fs::file_size(file)));
  if (random.below(4) == 0) {
    fs::resize_file(file, static_cast<uintmax_t>(at));
    return file.filename().string() + " is cut off at " + std::to_string(at);
  }
  std::fstream bytes(file, std::ios::in | std::ios::out | std::ios::binary);
  char byte = static_cast<char>(bytes.seekg(at).get() ^ (1 << random.below(7)));
  bytes.seekp(at).put(byte);
  return file.filename().string() + " is damaged at " + std::to_string(at);
}

// --- The sum

struct Sum {
  Value gems, items, material, camps = 0, money, robberies = 0;
  explicit Sum(FieldView db)
      : gems(db["playerInfo"]["gem"].GetNumber()),
        items(db["items"]["item1"]["count"].GetNumber()),
        material(db["playerInfo"]["material"]["curPoints"].GetNumber()),
        money(db["playerInfo"]["money"]["curPoints"].GetNumber()) {
    for (FieldView building : db["buildings"]) camps += building["type"] == "Camp";
    for (auto [id, time] : db["playerInfo"]["handledMessages"]) robberies += id.starts_with('r');
  }
};

void expectAll(FieldView db, const Sum& start, int presents) {
  Value sentGems = 0;
  for (int n = 0; n < presents; ++n) sentGems += present(n)["rewards"]["gem"].GetNumber();
  Sum sum(db);
  EXPECT_EQ(sum.gems + kItemPrice * sum.items, start.gems + sentGems) << sum.items << " items";
  EXPECT_EQ(sum.material + kCampPrice * sum.camps, start.material) << sum.camps << " camps";
  EXPECT_EQ(sum.money, start.money + (kGift - kLoot) * presents);
  EXPECT_EQ(sum.robberies, presents);
}

TEST(Faults, NothingIsLostOrCountedTwice) {
  const char* asked = std::getenv("PALISADE_FAULTS");
  const auto length = std::chrono::seconds(asked ? std::atoi(asked) : 10);
  ::signal(SIGXFSZ, SIG_IGN);  // a full disk kills nobody; the programs inherit it

  TestServer server;
  TestFolder device, other, tables;
  fs::copy(server.options.tables, tables.path, fs::copy_options::recursive);
  StartOptions options;
  std::optional<Sum> start;
  {
    PlayedGame game(server, device.path, [](StartOptions& s) { s.heartbeatInterval = 2; });
    options = game.options;
    ASSERT_TRUE(game.signIn(annRegisters)) << game.hand.screen();
    game.engine().d.db["buildings"] = BSONObject{{"buildingCount", 0}};
    game.engine().sync.setBuilding();
    start.emplace(game.engine().d.db);
    ASSERT_TRUE(game.quit());
  }
  server.stop();

  const std::vector<std::string> served{
      "--data", server.options.data, "--tables", tables.path, "--port", std::to_string(server.options.port)};
  auto startServer = [&] {
    auto started = std::make_unique<Program>(served, tables / "log");
    started->line();  // it listens
    return started;
  };
  Random random(static_cast<uint64_t>(asked ? Clock::now().time_since_epoch().count() : 6));
  auto program = startServer();
  uint64_t lives = 0;
  int damages = 0;
  std::string last = "it began";  // what has happened to the files
  auto player = std::make_unique<Player>(options, device.path, lives);
  auto revive = [&] {
    player.reset();
    player = std::make_unique<Player>(options, device.path, ++lives);
  };
  auto rest = [&](int most) { ::usleep(static_cast<useconds_t>(random.below(most * 1000))); };
  int presents = 0;
  for (auto end = Clock::now() + length; Clock::now() < end;) {
    for (int n = 0; n < 2; ++n, ++presents) {
      std::string number = std::to_string(presents);
      std::ofstream(tables / ("messages/m" + number + ".json")) << present(presents);
      std::ofstream(tables / ("reports/r" + number + ".json")) << robbery(presents);
      program->type("send Ann m" + number + ".json\nreport Ann r" + number + ".json\n");
    }
    rest(600);
    switch (random.below(7)) {
      case 0:
        revive();
        break;
      case 1:
        program.reset();
        program = startServer();
        break;
      case 2:
        program->type("lose on\n");
        rest(200);
        if (random.below(2) == 0) revive();
        program->type("lose off\n");
        break;
      case 3:
        limitFiles(player->id(), 2000);
        rest(400);
        if (random.below(2) == 0) revive();
        limitFiles(player->id(), RLIM_INFINITY);
        break;
      case 4:
        limitFiles(program->id(), 2000);
        rest(400);
        limitFiles(program->id(), RLIM_INFINITY);
        break;
      default:  // one file at a time: what stands in for it is whole
        ASSERT_TRUE(player->plays()) << "He is locked out since " << last;
        player.reset();
        last = damageAFile(device.path, random);
        ++damages;
        player = std::make_unique<Player>(options, device.path, ++lives);
    }
  }
  ASSERT_TRUE(player->plays()) << "He is locked out since " << last;
  player.reset();
  program.reset();

  // All is quiet. What was typed in a moment of death may not have been sent: all of it is sent again.
  server.start();
  server.with([&](Realm& realm) {
    for (int n = 0; n < presents; ++n) {
      sendMessage(realm, realm.players.find("Ann"), present(n));
      sendReport(realm, realm.players.find("Ann"), robbery(n));
    }
    return realm.store.save();
  });
  {
    PlayedGame game(server, device.path, [&](StartOptions& s) { s.heartbeatInterval = 2; });
    ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
    game.hand.advance(10);
    expectAll(game.engine().d.db, *start, presents);
    Sum sum(game.engine().d.db);
    EXPECT_GT(sum.items, 0);
    std::cout << lives + 1 << " lives, " << damages << " damaged files, " << presents << " presents; "
              << sum.items << " items and " << sum.camps << " camps bought" << std::endl;
    EXPECT_TRUE(game.quit());
  }
  server.with([&](Realm& realm) {
    expectAll(realm.store.read(record::player, realm.players.find("Ann")), *start, presents);
    return 0;
  });
  PlayedGame fresh(server, other.path);
  ASSERT_TRUE(fresh.signIn(annLogsIn)) << fresh.hand.screen();
  expectAll(fresh.engine().d.db, *start, presents);
}

TEST(Faults, AServerThatIsKilledWithARequestIsNotMissed) {
  TestServer server;
  TestFolder device;
  PlayedGame game(server, device.path);
  server.stop();
  const std::vector<std::string> options{"--data",   server.options.data,
                                         "--tables", server.options.tables,
                                         "--port",   std::to_string(server.options.port)};
  std::optional<Program> program(options);
  program->line();  // it listens
  ASSERT_TRUE(game.reachesStart());
  game.press("BtnTry");
  ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
  game.hand.advance(5);

  program->type("silent on\n");
  while (program->line().find("takes requests and does nothing") == std::string::npos) continue;
  RemoteDatabaseX& link = game.engine().r;
  std::string answers;
  for (const Service& service : {service::getKeys, service::getRank, service::secureTunnelTest}) {
    link.answer(service, [&answers, name = service.name](const BSONObject&, Handled) {
      answers.append(name).append(" ");
    });
    EXPECT_TRUE(link.request(service));
  }
  game.hand.pass(0.1);
  ::usleep(100'000);  // until the server has the first
  program.reset();
  game.hand.advance(10);
  EXPECT_EQ(answers, "");

  program.emplace(options);
  program->line();
  game.hand.advance(5);
  EXPECT_EQ(answers, "getKeys getRank secureTunnelTest ");
  EXPECT_TRUE(link.globalStatus() && link.redNotices.empty());
  EXPECT_TRUE(game.hand.whyNot(*game.hand.seek(game.text("Setting"))).empty()) << game.hand.screen();
  EXPECT_TRUE(game.quit());
}

}  // namespace
