// Players press their way into battles, and read what came of them.
#include "battle/BattleRules.h"
#include "battle/CtlBattleEntranceUI.h"
#include "battle/CtlBattleUI.h"
#include "battle/CtlReportUI.h"
#include "battle/Shield.h"
#include "core/Format.h"
#include "core/Goods.h"
#include "core/Opponents.h"
#include "game/CtlMessageUI.h"
#include "server/Call.h"
#include "tests/shared/Audit.h"
#include "tests/shared/PlayedGame.h"

namespace {

// Here the screens are tested: players press buttons by name and read what is shown. Where the
// server's clock or store has to change, the test does it directly.
struct PlayedBattle : testing::Test {
  using Player = PlayerByHand;

  // Until the battle is over and counted.
  void letItEnd(Player& player) {
    player.hand.advance(1);
    // The attack has to be answered before the clock jumps. A battle that began after the jump
    // would still be running when its report is waited for.
    player.hand.waitUntil([&] { return player.platform.idle(); });
    server.type("time +10s");
    EXPECT_TRUE(player.hand.waitUntil([&] { return player.engine().badges.newAttackReport; }));
  }

  TestServer server;
  TestFolder device, other;
};

TEST_F(PlayedBattle, TheMenuSaysWhyNobodyCanFightYetAndTheFirstBattleIsWon) {
  Player ann(server, device, annRegisters);
  Field db = ann.engine().d.db;
  db["buildings"]["barrackLv"] = 0;
  ann.press("Menu/BtnBattle");
  EXPECT_TRUE(ann.reads("BattleNeedBarrack"));
  db["buildings"]["barrackLv"] = 1;
  // New players can have troops already, so they are taken away to reach the second reason.
  for (auto [type, unit] : FieldView(db["units"])) db["units"][type]["own"] = 0;
  // Gives the screen a moment to take in data that were changed behind its back.
  ann.hand.advance(0.1);
  ann.press("Menu/BtnBattle");
  EXPECT_TRUE(ann.reads("BattleNeedTroop"));

  db["units"]["heavyInfantry"]["own"] = 10;
  ann.hand.advance(0.1);
  ann.press("Menu/BtnBattle");
  ann.press("CtlBattleEntranceUI/MatchBattle");
  ann.press("CtlBattleUI/BtnAttack");
  // No time is added on the server, as the first battle needs none.
  ASSERT_TRUE(ann.hand.waitUntil([&] { return ann.engine().badges.newAttackReport; }));
  ann.press("Menu/BtnMsg");
  ann.press("CtlMessageUI/AttackReport");
  ann.press("CtlReportItem/BtnInfo");
  EXPECT_TRUE(ann.reads("CtlReportUI/WIN"));
  EXPECT_EQ(ann.engine().battle.reports(Report::attacker)[0].stars(), 3);

  // Later all his troops can be away: only what needs them is closed.
  for (Field unit : db["units"]) unit["own"] = 0;
  // The first escape leads from the report back to the list, and the second closes the list.
  for (int n = 0; n < 2; ++n) ann.hand.key(Key::escape);
  ann.press("Menu/BtnBattle");
  ann.press("CtlBattleEntranceUI/MatchBattle");
  // Before the first battle the menu itself refused him. Now the entrance opens and stays open,
  // and just the match is turned down.
  EXPECT_TRUE(ann.reads("CtlBattleEntranceUI"));
  EXPECT_TRUE(ann.reads("BattleNeedTroop"));
}

TEST_F(PlayedBattle, FromTheSearchToTheRevenge) {
  Player grown(server, device, grownLogsIn);
  auto& i = grown.engine();
  grown.press("Menu/BtnBattle");
  grown.press("CtlBattleEntranceUI/MatchBattle");
  ASSERT_TRUE(grown.reads("CtlBattleUI/Cleo"));
  // Cleo's troops, her money and material with the reward added, the experience, the honor to win
  // or lose, the price of the next search, and his stamina.
  for (const char* seen : {"112", "Crossbowman", "6,000 + 2,200", "3,000 + 2,200", "+100 experience",
                           "+18 / defeat -8", "750", "50 / 100"})
    EXPECT_NE(grown.hand.screen().find(seen), std::string::npos) << seen << '\n' << grown.hand.screen();

  grown.press("CtlBattleUI/BtnAttack");
  grown.hand.advance(0.2);
  // The window closes without waiting for the battle, and until its report is in, the menu refuses
  // another one.
  EXPECT_FALSE(grown.hand.sees("CtlBattleUI"));
  grown.press("Menu/BtnBattle");
  EXPECT_TRUE(grown.reads("BattleNeedWait"));
  letItEnd(grown);

  grown.press("Menu/BtnMsg");
  grown.press("CtlMessageUI/AttackReport");
  // Opening the list is enough to take the badge away.
  EXPECT_FALSE(i.badges.newAttackReport);
  grown.press("CtlReportItem/BtnInfo");
  EXPECT_TRUE(grown.reads("CtlReportUI/Cleo"));
  EXPECT_FALSE(grown.hand.sees("CtlMessageUI"));
  grown.hand.key(Key::escape);
  EXPECT_TRUE(grown.reads("CtlMessageUI/BtnInfo"));
  // Removes the only report, so the list says that it is empty.
  grown.press("CtlReportItem/close");
  EXPECT_TRUE(grown.reads("NoAttackReports"));

  Player cleo(server, other, logsIn("Cleo"));
  // Goes on until a whole second passes without a popup, because closing one can bring up the
  // next.
  while (cleo.hand.waitUntil([&] { return cleo.hand.find<UIEngine>().activePopupUI(); }, 1))
    cleo.hand.key(Key::escape);  // what the game has to say to somebody new
  ASSERT_TRUE(cleo.hand.waitUntil([&] { return cleo.engine().badges.newDefenseReport; }));
  cleo.press("Menu/BtnMsg");
  cleo.press("CtlMessageUI/DefenseReport");
  // Sets the end of grown's shield on the server, in milliseconds from now: 60,000 protects him
  // for a minute, and -1 ended a moment ago.
  auto protectHim = [&](Value time) {
    server.with([&](Realm& realm) {
      realm.store.change(record::player, i.d.uuid)["battles"]["protectUntil"] = realm.time.now() + time;
    });
  };
  protectHim(60'000);
  cleo.press("CtlReportItem/BtnRevenge");
  EXPECT_TRUE(cleo.reads("playerInShield"));
  protectHim(-1);
  // The button is still there after the refusal, and the same press now leads to him.
  cleo.press("CtlReportItem/BtnRevenge");
  ASSERT_TRUE(cleo.reads("CtlBattleUI/grown"));
  EXPECT_TRUE(cleo.hand.sees("CtlBattleUI/" + cleo.text("Revenge")));
  // A revenge has one target, so there is nobody else to look for.
  EXPECT_FALSE(cleo.hand.sees("CtlBattleUI/" + cleo.text("BtnMatch")));
  cleo.press("CtlBattleUI/BtnAttack");
  letItEnd(cleo);
  cleo.press("Menu/BtnMsg");
  EXPECT_TRUE(cleo.reads("CtlReportItem/BtnInfo"));
  // The report stays, but it can't be avenged twice.
  EXPECT_FALSE(cleo.hand.sees("CtlReportItem/" + cleo.text("BtnRevenge")));
}

TEST_F(PlayedBattle, ASearchIsRefusedOrGrowsOldAndCanBeRepeated) {
  Player grown(server, device, grownLogsIn);
  auto& i = grown.engine();
  Field timeSand = i.d.db["playerInfo"]["timeSand"];
  const Value before = timeSand["curPoints"].GetNumber();
  // Less than the 750 that a search costs, so it is refused before a window opens.
  timeSand["curPoints"] = 500;
  grown.press("Menu/BtnBattle");
  grown.press("CtlBattleEntranceUI/MatchBattle");
  EXPECT_TRUE(grown.reads("DeployPlayerTSHint"));
  EXPECT_FALSE(grown.hand.sees("CtlBattleUI"));

  timeSand["curPoints"] = before;
  grown.hand.advance(0.1);
  grown.press("CtlBattleEntranceUI/MatchBattle");
  ASSERT_TRUE(grown.reads("CtlBattleUI/Cleo"));
  // The opponent on the screen grows too old meanwhile. The attack is refused but the window
  // stays, so that he can search again from there.
  server.type("time +11m");
  ASSERT_TRUE(grown.hand.waitUntil([&] { return i.battle.attacks.whyNotNow().key == "TimeoutRematch"; }));
  grown.hand.advance(0.1);
  grown.press("CtlBattleUI/BtnAttack");
  EXPECT_TRUE(grown.reads("TimeoutRematch"));
  EXPECT_TRUE(grown.hand.sees("CtlBattleUI"));
  grown.press("CtlBattleUI/BtnMatch");
  EXPECT_TRUE(grown.hand.waitUntil([&] { return !i.battle.attacks.whyNotNow(); }));
}

TEST_F(PlayedBattle, WhoHasNoStaminaIsAskedBeforeHePaysForASearch) {
  Player grown(server, device, grownLogsIn);
  auto& i = grown.engine();
  // One point less than an attack needs.
  i.d.db["playerInfo"]["pvpData"]["currentStamina"] = 9;
  const Value sand = i.goods.held(good::timeSand);
  // Presses the button, expects the question and gives the answer. The search may begin, and cost
  // something, only after a yes.
  auto search = [&](const char* button, const char* answer) {
    grown.press(button);
    EXPECT_TRUE(grown.reads("You have no stamina for an attack. Search anyway?"));
    grown.press(answer);
  };
  grown.press("Menu/BtnBattle");
  search("CtlBattleEntranceUI/MatchBattle", "No");
  grown.hand.advance(2);
  EXPECT_FALSE(grown.hand.sees("CtlBattleUI"));
  // Not less than before: a No costs nothing, while sand may have come in.
  EXPECT_GE(i.goods.held(good::timeSand), sand);
  search("CtlBattleEntranceUI/MatchBattle", "Sure");
  ASSERT_TRUE(grown.reads("CtlBattleUI/Cleo"));
  const int shown = i.battle.search.number();
  // He is asked again for the next opponent, as his yes counted for one search.
  search("CtlBattleUI/BtnMatch", "Sure");
  EXPECT_TRUE(grown.hand.waitUntil([&] { return i.battle.search.number() > shown; }));
}

TEST_F(PlayedBattle, AReportTellsWhatFoundNoRoom) {
  Player grown(server, device, grownLogsIn);
  auto& i = grown.engine();
  // Adds as much as the store can hold, so it is full and the loot finds no room.
  i.goods.incMoney(grown.at("playerInfo.money.maxPoints"));
  grown.press("Menu/BtnBattle");
  grown.press("CtlBattleEntranceUI/MatchBattle");
  grown.press("CtlBattleUI/BtnAttack");
  letItEnd(grown);
  // The full loot stands in the record even though nothing of it was stored, so the screens can
  // tell both numbers.
  const Value loot = i.battle.reports(Report::attacker)[0].record()["oppLootMoneyWithReward"].GetNumber();
  grown.press("Menu/BtnMsg");
  grown.press("CtlMessageUI/AttackReport");
  EXPECT_TRUE(grown.reads("0 of " + getNumberText(loot, i.lng)));
  grown.press("CtlReportItem/BtnInfo");
  EXPECT_TRUE(grown.reads("Your store had no room for " + getNumberText(loot, i.lng) + " gold"));
}

TEST_F(PlayedBattle, WhoWithstandsAnAttackReadsOfNoLoss) {
  // The battle is fought before grown signs in, so its report waits in his data.
  server.type("fight Cleo grown");
  Player grown(server, device, grownLogsIn);
  auto& i = grown.engine();
  ASSERT_TRUE(grown.hand.waitUntil([&] { return !i.battle.reports(Report::defender).empty(); }));
  const Report report = i.battle.reports(Report::defender)[0];
  // The same report is opened twice with changed records beneath it. With 500 taken the heading of
  // the losses is shown, and with 0 of everything it has to be missing.
  for (Value taken : {500, 0}) {
    for (Field record : i.d.db["battles"]["defenseReports"]) {
      record["oppLootMoney"] = taken;
      for (const char* other : {"oppLootMaterial", "oppLootCivRes"}) record[other] = 0;
    }
    grown.hand.find<UIEngine>().open<CtlReportUI>(std::optional(report));
    grown.hand.advance(0.5);
    EXPECT_EQ(grown.hand.sees("CtlReportUI/" + grown.text("TakenFromYou")), taken > 0);
    grown.hand.key(Key::escape);
  }
}

TEST_F(PlayedBattle, TheMainScreenCountsTheShieldDown) {
  Player grown(server, device, grownLogsIn);
  std::string off = "CtlNormal/" + grown.text("NotActive");
  EXPECT_TRUE(grown.hand.sees(off));
  grown.platform.game().start([&]() -> Routine { std::ignore = co_await addShieldTime(grown.engine(), 2); });
  EXPECT_TRUE(grown.hand.waitUntil([&] { return !grown.hand.sees(off); }));
  grown.hand.advance(1.5);
  // The time is cut after the tens of seconds, so whatever is left between 1:59:50 and 1:59:59
  // matches.
  EXPECT_NE(grown.hand.screen().find("Text \"1:59:5"), std::string::npos) << grown.hand.screen();
  server.type("time +2h");
  EXPECT_TRUE(grown.reads(off));
}

TEST_F(PlayedBattle, WithoutStaminaThereIsARefillAndWithoutAnOpponentNobody) {
  Player grown(server, device, grownLogsIn);
  auto& i = grown.engine();
  // An opponent without a name, troops or anything else. The window has to show placeholders for
  // him and still be laid out without faults.
  i.opponents.playerMatchList = XSONObject(R"({"somebody": {}})");
  i.opponents.playerMatchList["validUntil"] = i.d.serverTime + 600'000;
  i.battle.search.show(attack::normal, "somebody");
  EXPECT_TRUE(grown.reads("CtlBattleUI/- -"));
  EXPECT_TRUE(grown.hand.sees(grown.text("NoEnemyTroops")));
  EXPECT_EQ(Audit(*grown.hand.seek("CtlBattleUI")).faults(), "");
  i.d.db["playerInfo"]["pvpData"]["currentStamina"] = 9;
  grown.hand.advance(0.1);
  // With too little stamina the refill takes the place of the attack button.
  EXPECT_FALSE(grown.hand.sees("CtlBattleUI/" + grown.text("BtnAttack")));
  grown.press("CtlBattleUI/BtnRefill");
  EXPECT_TRUE(grown.reads("RefillConfirm"));
  grown.hand.key(Key::escape);
  // Leaving the search takes the opponent away, and the window has to close by itself.
  i.battle.search.leave();
  grown.hand.advance(0.1);
  EXPECT_FALSE(grown.hand.sees("CtlBattleUI")) << "there is nobody to look at";
}

}  // namespace
