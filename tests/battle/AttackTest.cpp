// Players find each other, attack and take revenge, each with a game of his own against one server.
#include "battle/BattleRules.h"
#include "battle/Shield.h"
#include "core/Goods.h"
#include "core/Opponents.h"
#include "core/Sync.h"
#include "server/Call.h"
#include "tests/shared/PlayedGame.h"

namespace {

RoutineOf<bool> grownLogsIn(Accounts& accounts) { return accounts.login("grown", "grown"); }
RoutineOf<bool> cleoLogsIn(Accounts& accounts) { return accounts.login("Cleo", "palisade"); }

struct Player {
  Player(TestServer& server, const std::filesystem::path& device, RoutineOf<bool> (*how)(Accounts&) = nullptr)
      : game(server, device, [](StartOptions& options) { options.heartbeatInterval = 2; }) {
    EXPECT_TRUE(how ? game.signIn(how) : game.reachesMain()) << game.hand.screen();
    i.battle.search.found.connect([this](bool somebody) { ++(somebody ? found : notFound); });
  }

  // What a press that isn't refused leads to.
  void find() {
    int before = found;
    EXPECT_FALSE(i.battle.search.begin(attack::normal));
    EXPECT_TRUE(game.hand.waitUntil([&] { return found > before; }));
  }
  void attack() { EXPECT_FALSE(i.battle.attacks.attack()); }
  void readReport(TestServer& server) {
    EXPECT_TRUE(game.hand.waitUntil([&] { return !db()["battles"]["attackReports"][0].IsNull(); }));
    server.type("time +10s");
    EXPECT_TRUE(game.hand.waitUntil([&] { return i.badges.newAttackReport; })) << errors();
    i.badges.newAttackReport = false;
  }
  std::string errors() const {
    std::string all;
    for (const auto& line : game.platform.log.lines())
      if (line.level == Log::error) all += line.text + "\n";
    return all;
  }
  FieldView db() const { return i.d.db; }
  Value own(std::string_view type) const { return db()["units"][type]["own"].GetNumber(); }

  PlayedGame game;
  DataEngine& i = game.engine();
  int found = 0, notFound = 0;
};

struct AttackTest : testing::Test {
  TestServer server;
  TestFolder device, other;
};

TEST_F(AttackTest, APlayerIsFoundAttackedAndTakesRevenge) {
  Player grown(server, device.path, grownLogsIn);
  DataEngine& i = grown.i;
  const Value sand = i.goods.held(good::timeSand), honor = i.goods.held(good::honor);
  grown.find();
  EXPECT_NEAR(static_cast<double>(i.goods.held(good::timeSand) - sand), -750, 60);
  FieldView cleo = i.battle.search.opponent();
  EXPECT_EQ(cleo["playerInfo"]["username"], "Cleo");
  EXPECT_EQ(cleo["units"]["lightInfantry"]["own"], 112);
  BattleLoot loot = i.battle.loot(battle::normal, i.battle.search.id());
  EXPECT_EQ(loot.money.amount, 6000);
  EXPECT_EQ(loot.material.amount, 3000);
  EXPECT_EQ(loot.civRes.amount, 100);
  EXPECT_EQ(loot.resHonorReward, 2200);

  const Value stamina = i.goods.held(good::stamina), money = i.goods.held(good::money);
  const Value archers = grown.own("lightInfantry");
  grown.attack();
  EXPECT_EQ(i.battle.attacks.whyNot().key, "BattleNeedWait");
  grown.game.hand.advance(5);
  EXPECT_EQ(i.goods.held(good::stamina), stamina - 10);
  EXPECT_TRUE(i.battle.reports(Report::attacker).empty()) << "it is still under way";
  EXPECT_EQ(grown.own("lightInfantry"), archers);
  grown.readReport(server);
  ASSERT_EQ(i.battle.reports(Report::attacker).size(), 1U);
  Report report = i.battle.reports(Report::attacker)[0];
  EXPECT_EQ(report.opponent(), "Cleo");
  EXPECT_EQ(grown.own("lightInfantry"), archers - report.army(Report::attacker)[0].lost);
  EXPECT_GE(i.goods.held(good::money), money + report.record()["oppLootMoneyWithReward"].GetNumber());
  EXPECT_TRUE(
      grown.game.hand.waitUntil([&] { return i.goods.held(good::honor) == honor + *report.honor(); }));
  EXPECT_EQ(i.battle.attacks.whyNot().key, "");

  Player theirs(server, other.path, cleoLogsIn);
  DataEngine& c = theirs.i;
  ASSERT_EQ(c.battle.reports(Report::defender).size(), 1U);
  Report defense = c.battle.reports(Report::defender)[0];
  EXPECT_EQ(defense.opponent(), "grown");
  EXPECT_EQ(defense.isWon(), !report.isWon());
  EXPECT_EQ(theirs.own("lightInfantry"), 112 - report.army(Report::defender)[0].lost);
  EXPECT_EQ(c.goods.held(good::honor), 1200 + *defense.honor());
  EXPECT_FALSE(defense.revenge());
  ASSERT_TRUE(theirs.game.hand.waitUntil([&] { return theirs.found == 1; }));
  EXPECT_EQ(c.battle.search.mode(), &attack::target);
  EXPECT_EQ(c.battle.search.opponent()["units"]["lightInfantry"]["own"], grown.own("lightInfantry"));
  EXPECT_FALSE(defense.canRevenge());
  theirs.attack();
  theirs.readReport(server);
  EXPECT_TRUE(grown.game.hand.waitUntil([&] { return i.badges.newDefenseReport; }));
  EXPECT_FALSE(i.battle.reports(Report::defender)[0].canRevenge());
}

}  // namespace
