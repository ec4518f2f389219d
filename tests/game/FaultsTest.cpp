// A player who buys, and a server that gives and robs: each is killed again and again, and answers get lost.
// In the end nothing is lost and nothing was counted twice.
#include "core/Goods.h"
#include "core/Sync.h"
#include "game/Game.h"
#include "server/Mail.h"
#include "tests/shared/PlayedGame.h"
#include "tests/shared/Program.h"

namespace {

constexpr int kRounds = 30, kPresents = 60;
constexpr Value kPrice = 10;

BSONObject present(int n) {
  return {{"umid", "m" + std::to_string(n)},
          {"hide", true},
          {"rewards", BSONObject{{"gem", 20 + n}, {"money", 300}}}};
}
BSONObject robbery(int n) {
  return {{"urid", "r" + std::to_string(n)}, {"handled", false}, {"mode", "normal"}, {"oppLootMoney", 700}};
}

void buy(DataEngine& i) {
  i.goods.spend({{good::gem, kPrice}}, "test", [&] { i.goods.inc(good::item, "item1", 1); });
}

// The game as a process of its own. Its time runs fast, so that it waits for nothing long.
pid_t startGame(const StartOptions& options, const std::filesystem::path& device, uint64_t seed) {
  pid_t id = ::fork();
  if (id != 0) return id;
  endWithTest();
  Platform platform(testOptions(device));
  platform.play<Game>(std::cref(options));
  for (Random random(seed);; ::usleep(1000)) {
    platform.frame(Platform::step);
    DataEngine& i = static_cast<Game&>(platform.game()).engine();
    if (i.enableHeartbeat && random.below(20) == 0) buy(i);
  }
}

void end(pid_t game) {
  ::kill(game, SIGKILL);
  ::waitpid(game, nullptr, 0);
}

struct Sum {
  Value gems, items, money, looted, reports;
  explicit Sum(FieldView db)
      : gems(db["playerInfo"]["gem"].GetNumber()),
        items(db["items"]["item1"]["count"].GetNumber()),
        money(db["playerInfo"]["money"]["curPoints"].GetNumber()),
        looted(0),
        reports(db["battles"]["defenseReports"].Count()) {
    for (FieldView report : db["battles"]["defenseReports"]) looted += report["oppLootMoney"].GetNumber();
  }
};

void expectAll(FieldView db, Value startGems, Value startMoney) {
  Value sentGems = 0;
  for (int n = 0; n < kPresents; ++n) sentGems += 20 + n;
  Sum sum(db);
  EXPECT_EQ(sum.gems + kPrice * sum.items, startGems + sentGems) << sum.items << " items";
  EXPECT_EQ(sum.money, startMoney + 300 * kPresents - sum.looted);
  EXPECT_EQ(sum.reports, kPresents);
}

TEST(Faults, NothingIsLostOrCountedTwice) {
  TestServer server;
  TestFolder device, other, tables;
  std::filesystem::copy(server.options.tables, tables.path, std::filesystem::copy_options::recursive);
  for (int n = 0; n < kPresents; ++n) {
    std::ofstream(tables / ("messages/m" + std::to_string(n) + ".json")) << present(n);
    std::ofstream(tables / ("reports/r" + std::to_string(n) + ".json")) << robbery(n);
  }

  StartOptions options;
  Value startGems = 0, startMoney = 0;
  {
    PlayedGame game(server, device.path, [](StartOptions& s) { s.heartbeatInterval = 2; });
    options = game.options;
    ASSERT_TRUE(game.reachesStart());
    game.platform.game().start([&]() -> Routine {
      Accounts::NewAccount ann{.username = "Ann", .password = "correct horse", .nation = "FR"};
      std::ignore = co_await game.engine().accounts.registerAccount(ann);
    });
    ASSERT_TRUE(game.reachesMain());
    game.engine().d.db["buildings"] = BSONObject{{"buildingCount", 0}};
    game.engine().sync.setBuilding();
    startGems = game.player()["gem"].GetNumber();
    startMoney = game.player()["money"]["curPoints"].GetNumber();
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
  Random random(6);
  auto program = startServer();
  pid_t game = startGame(options, device.path, 0);
  for (int round = 1, sent = 0; round <= kRounds; ++round) {
    for (; sent < round * kPresents / kRounds; ++sent) {
      program->type("send Ann m" + std::to_string(sent) + ".json\n");
      program->type("report Ann r" + std::to_string(sent) + ".json\n");
    }
    ::usleep(static_cast<useconds_t>(random.between(100'000, 700'000)));
    switch (random.below(3)) {
      case 0:
        end(game);
        game = startGame(options, device.path, static_cast<uint64_t>(round));
        break;
      case 1:
        program.reset();
        program = startServer();
        break;
      default:
        program->type("lose on\n");
        ::usleep(static_cast<useconds_t>(random.below(200'000)));
        if (random.below(2) == 0) {
          end(game);
          game = startGame(options, device.path, static_cast<uint64_t>(round));
        }
        program->type("lose off\n");
    }
  }
  end(game);
  program.reset();

  // All is quiet. What was typed in a moment of death may not have been sent: all of it is sent again.
  server.start();
  server.with([](Realm& realm) {
    for (int n = 0; n < kPresents; ++n) {
      sendMessage(realm, realm.players.find("Ann"), present(n));
      sendReport(realm, realm.players.find("Ann"), robbery(n));
    }
    return realm.store.save();
  });
  PlayedGame last(server, device.path, [&](StartOptions& s) { s.heartbeatInterval = 2; });
  ASSERT_TRUE(last.reachesMain()) << last.hand.screen();
  last.hand.advance(10);
  expectAll(last.engine().d.db, startGems, startMoney);
  EXPECT_GT(Sum(last.engine().d.db).items, 20);
  EXPECT_TRUE(last.quit());
  server.with([&](Realm& realm) {
    expectAll(realm.store.read(record::player, realm.players.find("Ann")), startGems, startMoney);
    return 0;
  });

  PlayedGame fresh(server, other.path);
  ASSERT_TRUE(fresh.reachesStart());
  fresh.platform.game().start(
      [&]() -> Routine { std::ignore = co_await fresh.engine().accounts.login("Ann", "correct horse"); });
  ASSERT_TRUE(fresh.reachesMain());
  expectAll(fresh.engine().d.db, startGems, startMoney);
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
