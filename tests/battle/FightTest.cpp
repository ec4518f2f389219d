// Battles that are typed into the server, and what a player sees of them.
#include "core/Opponents.h"
#include "server/Examples.h"
#include "tests/shared/PlayedGame.h"

namespace {

// Types fight commands into a test server and compares the printed text with what is stored or
// shown afterwards. A fight without a number reaches the defender: a running game receives the
// report and its losses, while for an absent player the reports wait in her account record. A
// fight with a number only tries battles out, so the stored records of its player must print the
// same before and after. The tests share no state, since the fixture gives each its own server and
// folder.
struct FightTest : testing::Test {
  TestServer server;
  TestFolder device;
};

TEST_F(FightTest, AnAttackReachesWhoPlays) {
  PlayedGame game(server, device.path, [](StartOptions& options) { options.heartbeatInterval = 2; });
  ASSERT_TRUE(game.signIn([](Accounts& accounts) { return accounts.login("Alba", "palisade"); }))
      << game.hand.screen();
  FieldView db = game.engine().d.db;
  // Taken as a plain number before the fight, because db is a view that follows the live record.
  const Value before = db["units"]["heavyInfantry"]["own"].GetNumber();
  std::string said = server.type("fight grown Alba");
  EXPECT_TRUE(said.starts_with("grown wins with 3 stars. grown would lose ")) << said;
  // The command returns before the game has heard of the fight, so the report and the units are
  // read only after the badge is set.
  EXPECT_TRUE(game.hand.waitUntil([&] { return game.engine().badges.newDefenseReport; }));
  FieldView report = db["battles"]["defenseReports"][0];
  EXPECT_EQ(report["attackerName"], "grown");
  EXPECT_EQ(report["oppLootMoney"], 1500);
  Value lost = report["defenderUnitsLost"]["heavyInfantry"].GetNumber();
  EXPECT_GT(lost, 0);
  EXPECT_EQ(db["units"]["heavyInfantry"]["own"], before - lost);
  EXPECT_NE(said.find("Alba loses " + std::to_string(lost) + " heavyInfantry, 1500 gold"), std::string::npos)
      << said;
}

// Her device hears of it when she comes back.
TEST_F(FightTest, WhoIsAwayLosesNoMoreThanSheHas) {
  for (int n = 0; n < 8; ++n) server.type("fight grown Alba");
  server.with([](Realm& realm) {
    const std::string alba = realm.players.find("Alba");
    FieldView player = realm.store.read(record::player, alba);
    std::map<std::string, Value> lost;
    for (FieldView report : realm.store.read(record::account, alba)["reports"]) {
      lost["money"] += report["oppLootMoney"].GetNumber();
      for (auto [type, units] : report["defenderUnitsLost"]) lost[type] += units.GetNumber();
      EXPECT_FALSE(report.HasField("defenderHonorInc")) << "nobody has lost any";
    }
    EXPECT_GT(lost["heavyInfantry"], 0);
    // The sum over the waiting reports must not exceed what her record still lists: losses of 40,
    // 30 and 20 heavyInfantry would need an own of at least 90.
    for (const auto& [what, amount] : lost)
      EXPECT_LE(amount,
                (what == "money" ? player["playerInfo"][what]["curPoints"] : player["units"][what]["own"])
                    .GetNumber())
          << what;
  });
}

TEST_F(FightTest, TriesChangeNobody) {
  auto data = [&] {
    return server.with([](Realm& realm) {
      std::string uuid = realm.players.find("grown");
      return realm.store.read(record::player, uuid).Print() + realm.store.read(record::account, uuid).Print();
    });
  };
  std::string rounds = server.type("fight grown grown 1"), before = data();
  EXPECT_TRUE(rounds.starts_with("Round 1: the attacker strikes. The attacker has ")) << rounds;
  EXPECT_GE(std::ranges::count(rounds, '\n'), 20);
  std::string odds = server.type("fight grown grown 1000");
  EXPECT_TRUE(odds.starts_with("Stars 0: 3")) << odds;
  // With no units on either side nobody can fall. Only Bo is changed, so the text kept for grown
  // stays comparable.
  server.with([](Realm& realm) {
    for (Field unit : realm.store.change(record::player, settleExample(realm, "Bo"))["units"])
      unit["own"] = 0;
  });
  odds = server.type("fight Bo Bo 10");
  EXPECT_TRUE(odds.ends_with(", the attacker loses nobody, the defender nobody")) << odds;
  // Zero, a negative number, the first number above the limit, and one too large for 32 bits.
  for (const char* number : {"0", "-3", "100001", "99999999999"})
    EXPECT_EQ(server.type(std::string("fight grown grown ") + number), "1 to 100000 battles can be tried");
  EXPECT_EQ(data(), before);
  EXPECT_EQ(server.type("fight grown Nobody"), "fight ATTACKER DEFENDER, and both must be players");
}

}  // namespace
