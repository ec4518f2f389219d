// What gems have bought and its price are on the server together, or neither is.
#include "core/Goods.h"
#include "game/CtlNormal.h"
#include "server/Call.h"
#include "signin/CtlStartUI.h"
#include "tests/shared/PlayedGame.h"

namespace {

constexpr Value kPrice = 10;

void buy(PlayedGame& game) {
  DataEngine& i = game.engine();
  EXPECT_TRUE(i.goods.spend({{good::gem, kPrice}}, "test", [&] { i.goods.inc(good::item, "item1", 1); }));
}

// What the player has, as gems. Purchases don't change it.
Value worth(FieldView db) {
  return db["playerInfo"]["gem"].GetNumber() + kPrice * db["items"]["item1"]["count"].GetNumber();
}

struct PurchaseTest : testing::Test {
  TestServer server;
  TestFolder device, other;

  std::unique_ptr<PlayedGame> open(const TestFolder& folder) {
    return std::make_unique<PlayedGame>(server, folder.path);
  }
  // With the player who is there, or as Ann.
  std::unique_ptr<PlayedGame> enter(const TestFolder& folder, WayIn how) {
    auto game = open(folder);
    Hand& hand = game->hand;
    EXPECT_TRUE(hand.waitUntil([&] { return hand.seek<CtlStartUI>() || hand.seek<CtlNormal>(); }));
    EXPECT_TRUE(hand.seek<CtlStartUI>() ? game->signIn(how) : game->reachesMain()) << hand.screen();
    return game;
  }
  Value worthOnServer() {
    return worth(server.with([](Realm& realm) {
      return BSONObject(realm.store.read(record::player, realm.players.find("Ann")));
    }));
  }
};

constexpr double kMoments[] = {0.04, 0.1, 0.2, 2};  // after the purchase, in seconds

TEST_F(PurchaseTest, WhoIsKilledOnAFullDiskHasBoth) {
  auto game = enter(device, annRegisters);
  Value all = worth(game->engine().d.db);
  for (double moment : kMoments) {
    SCOPED_TRACE(moment);
    game->hand.advance(3);
    server.with([](Realm& realm) { realm.time.move(3000); });  // as much as on the device
    game->platform.files.allow = [](std::string_view, const std::filesystem::path&) { return false; };
    buy(*game);
    game->hand.advance(moment);
    game.reset();
    EXPECT_EQ(worthOnServer(), all);
    game = open(device);
    ASSERT_TRUE(game->reachesMain()) << game->hand.screen();
    EXPECT_EQ(worth(game->engine().d.db), all);
  }
  EXPECT_GT(game->engine().goods.held(good::item, "item1"), 0) << "no purchase has reached the server";
}

// The device that is left on goes on buying until it hears that it is no longer in use.
TEST_F(PurchaseTest, WhoGoesOnElsewhereHasBoth) {
  auto game = enter(device, annRegisters);
  Value all = worth(game->engine().d.db);
  const TestFolder *here = &device, *there = &other;
  for (double moment : kMoments) {
    SCOPED_TRACE(moment);
    game->hand.advance(3);
    buy(*game);
    game->hand.advance(moment);
    auto next = enter(*there, annLogsIn);
    EXPECT_EQ(worth(next->engine().d.db), all);
    buy(*next);
    buy(*game);
    next->hand.advance(0.1);
    game->hand.advance(1);
    next->hand.advance(1);
    EXPECT_EQ(worthOnServer(), all);
    game = std::move(next);
    std::swap(here, there);
  }
  EXPECT_GT(game->engine().goods.held(good::item, "item1"), 0) << "no purchase has reached the server";
}

}  // namespace
