// Players press their way through the campaign, the arena and an expedition.
#include "army/CtlTrainUI.h"
#include "battle/BattleRules.h"
#include "battle/TroopList.h"
#include "core/Format.h"
#include "core/GemPrices.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "core/Opponents.h"
#include "core/Sync.h"
#include "engine/Platform.h"
#include "server/Call.h"
#include "tests/shared/PlayedGame.h"

namespace {

// Steps that the tests below share. begin goes from the main menu through the battle entrance to
// one way of fighting, and fight expects CtlBattleUI to be within reach with an opponent chosen.
// The two are apart so that a test can look at the opponents, search again or choose one in
// between.
struct PlayedWays : TwoDevices {
  void begin(std::string_view way) {
    press("Menu/BtnBattle");
    press("CtlBattleEntranceUI/" + std::string(way));
  }
  // Presses attack, lets the platform come to rest, puts ten seconds on the server's clock and
  // then waits for the badge of a new report. The badge is lowered at the end, or a second call
  // would find the old one and return before its own battle is reported. A failed ASSERT leaves
  // only this method, so the calling test goes on.
  void fight() {
    press("CtlBattleUI/BtnAttack");
    game->hand.advance(1);
    game->hand.waitUntil([&] { return game->platform.idle(); });
    server.type("time +10s");
    Badges& badges = game->engine().badges;
    ASSERT_TRUE(game->hand.waitUntil([&] { return badges.newAttackReport; })) << game->hand.screen();
    badges.newAttackReport = false;
  }
};

TEST_F(PlayedWays, FiveBattlesADay) {
  enter(device);
  DataEngine& i = game->engine();
  begin("Campaign");
  ASSERT_TRUE(reads("CtlBattleUI/BtnMatch"));
  std::set<std::string> names;
  // A reference, so that the loop reads the pose as it is after each press. The TroopList must
  // therefore outlive all twenty searches.
  const Pose& troops = hand().find<TroopList>().pose;
  for (int n = 0; n < 20; ++n) {
    // The name is taken before the press and the set drops repeats. The check after the loop thus
    // demands that both battles have turned up and no third one.
    names.insert(i.opponents.aiOpp["battleID"].text());
    game->press("CtlBattleUI/BtnMatch");
    // Each search fades the troops in: they are partly transparent right after the press and
    // opaque 0.2 seconds later, even if the same battle comes again.
    EXPECT_LT(troops.tint.a, 1) << "a search that finds the same army is seen as well";
    hand().advance(0.2);
    EXPECT_EQ(troops.tint.a, 1);
  }
  EXPECT_EQ(names, (std::set<std::string>{"battle14", "battle15"}));
  while (i.opponents.aiOpp["battleID"] != "battle14") press("CtlBattleUI/BtnMatch");
  game->hand.advance(0.1);
  // What the screen shows for battle14, which is why the loop above searches until that battle is
  // the opponent.
  for (const char* seen : {"Tours", "732 AD", "Charles Martel", "+150", "1,761", "19,790 + 2,200"})
    EXPECT_NE(game->hand.screen().find(seen), std::string::npos) << seen << '\n' << game->hand.screen();
  game->hand.key(Key::escape);

  for (int n = 0; n < 5; ++n) {
    // The army is put back before each battle, so that the losses of one don't weaken the next:
    // 100 of each unit whose phase is above 0, none of the others.
    for (auto [type, unit] : i.d.db["units"]) unit["own"] = unit["unitPhase"] > 0 ? 100 : 0;
    begin("Campaign");
    fight();
    FieldView reports = FieldView(i.d.db)["battles"]["attackReports"];
    // The stored list has the newest report last, while battle.reports gives it at index 0. Both
    // must speak of the same battle.
    std::string battle = reports[reports.Count() - 1]["battleID"].str();
    const Report report = i.battle.reports(Report::attacker)[0];
    EXPECT_EQ(report.opponent(), text(battle + "Name"));
    ASSERT_TRUE(toasts(text(report.isWon() ? "WIN" : "LOST") + ": " + report.opponent()));
    hand().advance(0.1);
    for (const Report::Loot& lot : report.loot()) {
      const Value come = lot.amount + lot.bonus - lot.lost;  // nothing, if the store is full
      // A toast must be there exactly when something was gained. With an amount of 100, a bonus of
      // 20 and 120 lost the sum is 0, so even a victory shows none for that lot.
      EXPECT_EQ(hand().sees("ToastMsg/" + getSignedNumberText(come, i.lng)), report.isWon() && come > 0);
    }
  }
  EXPECT_TRUE(game->player()["king"]["chest"]["campaignChestGot"].b());
  EXPECT_EQ(game->player()["campaignBattleCount"], 5);

  server.type("time +23h");
  press("Menu/BtnBattle");
  ASSERT_TRUE(reads(text("Campaign") + "\n" + text("CampaignCD"))) << game->hand.screen();
  game->hand.advance(3);
  const Value gems = i.goods.held(good::gem), price = i.gemUsage.price("clearCampaignCD");
  // After 23 of the 24 hours about one is left, yet the price is that of two. A margin of 2 is
  // given because time goes on while the screens are played.
  EXPECT_NEAR(static_cast<double>(price), static_cast<double>(calcTimeToGem(i, 2 * kHour)), 2);
  // The price is part of the button's caption, and of the question's, so it has to be known before
  // either can be pressed.
  press("CtlBattleEntranceUI/" + text("BtnFinishNow") + ": " + std::to_string(price));
  press("Question/" + std::to_string(price));
  ASSERT_TRUE(game->hand.waitUntil([&] { return i.goods.held(good::gem) == gems - price; }))
      << game->hand.screen();
  EXPECT_TRUE(reads("0 / 5"));
  game->hand.advance(3);

  // The other device hasn't seen the purchase, so what it shows must have come by way of the
  // server.
  enter(other);
  press("Menu/BtnBattle");
  EXPECT_TRUE(reads("0 / 5"));
  EXPECT_FALSE(game->hand.sees("ClosedCover"));
}

TEST_F(PlayedWays, TheArenaIsClimbed) {
  enter(device);
  DataEngine& i = game->engine();
  for (auto [type, unit] : i.d.db["units"]) unit["own"] = unit["unitPhase"] > 0 ? 1000 : 0;
  i.sync.setUnits();
  i.goods.incTimeSand(50'000);
  begin("Arena");
  ASSERT_TRUE(reads("101 / 101"));
  EXPECT_TRUE(reads("Ticker/HelpArenaRule1"));
  EXPECT_EQ(i.battle.arena.list()["matchData"].Count(), 5);

  const Value sand = i.goods.held(good::timeSand);
  press("CtlArenaMatchUI/BtnReMatch");
  // The number counts the lists of opponents that have arrived. Entering brought the first, so 2
  // means that the answer to this search is here and the list read below is the new one.
  ASSERT_TRUE(game->hand.waitUntil([&] { return i.battle.arena.number() == 2; }));
  // A new search costs 500 time sand, checked with a margin of 100 either way.
  EXPECT_NEAR(static_cast<double>(i.goods.held(good::timeSand)), static_cast<double>(sand - 500), 100);

  const Value best = i.battle.arena.list()["matchData"][0]["arenaRank"].GetNumber();
  // From place 101 he isn't offered anybody above place 67.
  EXPECT_GE(best, 67);
  i.battle.arena.choose(i.battle.arena.list()["matchData"][0].key());
  fight();
  // The winner takes the place of the one he beat. The quotation mark ties the number to the start
  // of its text, as the digits alone could also match the tail of a longer number.
  ASSERT_TRUE(reads("\"" + std::to_string(best) + " / 101"));
  EXPECT_EQ(i.battle.arena.getArenaAttackCost().lots().at(0).amount, 1000);

  press("CtlArenaMatchUI/arenaChest");
  EXPECT_TRUE(reads("CtlRewardUI"));
  game->hand.key(Key::escape);
  EXPECT_GT(i.goods.held(good::arenaCoin), 0);
  press("CtlArenaMatchUI/Ranking");
  EXPECT_TRUE(reads("RankList/grown"));
  game->hand.advance(3);

  // Once started again, the game must still know that the reward was taken. The engine is asked of
  // game anew, since i belongs to the game before.
  open(device);
  ASSERT_TRUE(game->reachesMain());
  EXPECT_FALSE(game->engine().battle.arena.isArenaRewardsReady());
}

// Two accounts meet: one is signed in on the other device and holds the first place, grown attacks
// it from the second. After the victory they have changed places, and the loser still has all his
// units.
TEST_F(PlayedWays, WhoIsBeatenInTheArenaLosesHisPlaceAndNobody) {
  open(other);
  signIn([](Accounts& accounts) { return accounts.login("Cleo", "palisade"); });
  // Kept now, because after enter(device) game stands for the other player.
  const std::string cleo = game->engine().d.uuid;
  enter(device);
  DataEngine& i = game->engine();
  const std::string grown = i.d.uuid;
  // The ladder is written straight into the server's store, the first place first, so that grown
  // finds this very opponent above him.
  server.with([&](Realm& realm) { realm.store.change("ladder")["places"] = BSONObject::arr({cleo, grown}); });
  for (auto [type, unit] : i.d.db["units"]) unit["own"] = unit["unitPhase"] > 0 ? 1000 : 0;
  i.sync.setUnits();
  begin("Arena");
  ASSERT_TRUE(reads("CtlArenaMatchUI/Cleo"));
  press("CtlArenaMatchUI/BtnAttack");
  fight();
  EXPECT_TRUE(reads("ArenaTop1Notice"));

  open(other);
  ASSERT_TRUE(game->reachesMain());
  DataEngine& theirs = game->engine();
  ASSERT_TRUE(game->hand.waitUntil([&] { return theirs.badges.newDefenseReport; }));
  EXPECT_EQ(theirs.battle.reports(Report::defender)[0].sentence(), "ArenaDefenseDefeated");
  // A lost defence in the arena costs the place but no units, so the 112 are still there.
  EXPECT_EQ(theirs.d.db["units"]["lightInfantry"]["own"], 112);
  theirs.battle.arena.enter();
  // The rank can be read only when a list has arrived, and until then the number is 0.
  ASSERT_TRUE(game->hand.waitUntil([&] { return theirs.battle.arena.number() > 0; }));
  EXPECT_EQ(theirs.battle.arena.list()["arenaRank"], 2);
}

TEST_F(PlayedWays, AnArmyGoesOnAnExpedition) {
  enter(device);
  DataEngine& i = game->engine();
  begin("Expedition");
  ASSERT_TRUE(reads("CtlExpeditionUI/BtnTrain"));
  EXPECT_EQ(i.battle.expedition.opponents().Count(), 5);
  press("CtlExpeditionEnemyUI/BtnInfo");
  ASSERT_TRUE(reads("CtlExpeditionArmyUI"));
  EXPECT_GT(game->hand.find<TroopList>().count(), 0);
  game->hand.key(Key::escape);
  press("CtlExpeditionUI/BtnTrain");
  ASSERT_TRUE(reads("CtlExpeditionTrainUI"));
  const Value money = i.goods.held(good::money);
  game->hand.find<CtlTrainUI>().row("heavyInfantry").picker.setAmount(100);
  press("CtlTrainUI/BtnTrain");
  ASSERT_TRUE(reads("CtlExpeditionUI/BtnAttack"));
  // A hundred at about 346 each come to some 34,600, so more than 30,000 must be gone.
  EXPECT_LT(i.goods.held(good::money), money - 30'000);
  EXPECT_EQ(i.battle.expedition.army()["heavyInfantry"]["own"], 100);

  press("CtlExpeditionUI/BtnAttack");
  game->hand.advance(0.5);
  EXPECT_TRUE(i.battle.expedition.fought(0));
  press("CtlExpeditionEnemyUI/BtnInfo");  // of the one who comes next
  ASSERT_TRUE(reads("CtlExpeditionArmyUI"));
  press("CtlResourcePopup");
  ASSERT_TRUE(reads("CtlExpeditionUI"));
  EXPECT_EQ(i.battle.expedition.status(), Expedition::running);
  // Either way out, the counter or the escape key, has to ask first while the expedition is
  // running. Escape then answers no, and he stays where he was.
  for (bool isAtCounter : {true, false}) {
    if (isAtCounter)
      press("CtlResourcePopup");  // of gems, which leads to the shop
    else
      game->hand.key(Key::escape);
    ASSERT_TRUE(reads("QuitExpeditionHint"));
    game->hand.key(Key::escape);
    EXPECT_TRUE(game->hand.sees("CtlExpeditionUI"));
  }
  // A chest can be had ten seconds after its battle was fought, so eleven are enough. The battle
  // may also be lost, hence the condition.
  game->hand.advance(11);
  if (i.battle.expedition.hasChest(0)) {
    press("CtlExpeditionEnemyUI/expeditionChest");
    EXPECT_TRUE(reads("CtlRewardUI"));
    game->hand.key(Key::escape);
  }
  game->hand.key(Key::escape);
  press("Sure");
  EXPECT_TRUE(game->hand.waitUntil([&] { return !game->hand.sees("CtlExpeditionUI"); }));
  EXPECT_EQ(i.battle.expedition.army()["heavyInfantry"]["own"], 0);
  press("Menu/BtnBattle");
  EXPECT_TRUE(reads(text("Expedition") + "\n" + text("CampaignCD")));
  game->hand.advance(3);

  enter(other);
  // enter gives back the reason why he can't go, so true means refused.
  EXPECT_TRUE(game->engine().battle.expedition.enter()) << "it is closed on another device too";
}

TEST_F(PlayedWays, WhoClosesTheWindowOnAnExpeditionHasHisChests) {
  enter(device);
  // So many that the first two battles are won, which the checks below rely on.
  for (auto [type, unit] : i().d.db["playerInfo"]["expedition"]["units"]) unit["own"] = 10'000;
  begin("Expedition");
  press("CtlExpeditionUI/BtnAttack");
  hand().advance(11);
  const Expedition& expedition = i().battle.expedition;
  ASSERT_TRUE(expedition.hasChest(0));
  // The window is closed at the moment that matters: the first chest waits to be opened, and the
  // second battle is already won but hasn't had its ten seconds, so its chest isn't offered yet.
  ASSERT_TRUE(expedition.fought(1) && expedition.fought(1)->stars > 0 && !expedition.hasChest(1));

  std::vector<Lot> lots;
  // Connected only now and to the engine that is about to quit, so lots holds just what the chests
  // bring on the way out.
  i().goods.came.connect([&](const Lot& lot) { lots.push_back(lot); });
  game->platform.input({.kind = InputEvent::quit});
  ASSERT_TRUE(hand().waitUntil([&] { return game->platform.device.quitting(); }));
  EXPECT_TRUE(expedition.fought(0)->isOpened && expedition.fought(1)->isOpened);
  ASSERT_FALSE(lots.empty());
  // Asks i() at each call, so the same goods can be counted in this game, in the one started again
  // and on the other device.
  auto count = [&] {
    std::vector<Value> all;
    for (const Lot& lot : lots) all.push_back(i().goods.held(*lot.good, lot.id));
    return all;
  };
  const std::vector<Value> has = count();
  open(device);
  ASSERT_TRUE(game->reachesMain());
  EXPECT_EQ(count(), has);
  enter(other);
  EXPECT_EQ(count(), has) << "the server has heard of it";
}

TEST_F(PlayedWays, ARefusalTakesNothingAndCanBeTriedAgain) {
  enter(device);
  DataEngine& i = game->engine();
  using Answers = std::function<BSONObject(Call&)>;
  // Puts another handler in the place of a service and returns the one before, so that a test can
  // keep it and put it back.
  auto answer = [&](const Service& service, Answers how) {
    return server.with([&](Realm& realm) { return std::exchange(realm.services[service.name], how); });
  };
  // The message alone doesn't do: the shell must have stopped waiting as well.
  auto isRefused = [&](const char* why) {
    return game->hand.waitUntil([&] { return game->hand.sees(text(why)); }) && !i.shell.waiting();
  };
  Answers usual = answer(service::getExpeditionMatch, [](Call&) { return failed("TryLater"); });
  begin("Expedition");
  EXPECT_TRUE(isRefused("TryLater")) << game->hand.screen();
  // An answer that succeeds but names no opponents has to end like a refusal, with a message of
  // its own.
  answer(service::getExpeditionMatch, [](Call&) {
    BSONObject nobody = success();
    nobody["oppPlayers"] = DataTree::obj();
    return nobody;
  });
  // Pressed without begin, because the refusal has left the entrance open.
  press("CtlBattleEntranceUI/Expedition");
  EXPECT_TRUE(isRefused("matchNotFound")) << game->hand.screen();
  answer(service::getExpeditionMatch, usual);
  game->hand.advance(5);
  press("CtlBattleEntranceUI/Expedition");
  EXPECT_TRUE(reads("CtlExpeditionUI"));
  game->hand.key(Key::escape);

  begin("Arena");
  ASSERT_TRUE(reads("101 / 101"));
  const Value sand = i.goods.held(good::timeSand);
  usual = answer(service::getArenaMatch, [](Call&) { return failed("TryLater"); });
  press("CtlArenaMatchUI/BtnReMatch");
  EXPECT_TRUE(isRefused("TryLater")) << game->hand.screen();
  EXPECT_GE(i.goods.held(good::timeSand), sand);
  answer(service::getArenaMatch, usual);
  press("CtlArenaMatchUI/BtnReMatch");
  // 2 and not 3, as the refused search brought no list.
  EXPECT_TRUE(game->hand.waitUntil([&] { return i.battle.arena.number() == 2; }));
}

// Starts an order and opens the game again after 0, 0.1 and 1 second without quitting. Whenever it
// breaks off, he must have either both paid and got the ten units, or neither.
TEST_F(PlayedWays, WhoIsKilledHasWhatHePaidFor) {
  enter(device);
  const Value money = game->engine().goods.held(good::money);
  for (double moment : {0., 0.1, 1.}) {
    SCOPED_TRACE(moment);
    DataEngine& i = game->engine();
    const Value before = i.battle.expedition.army()["heavyInfantry"]["own"].GetNumber();
    TrainOrder order{};
    order["heavyInfantry"] = 10;
    // The order is passed as a parameter and not captured, because a coroutine keeps its own copy
    // of a parameter taken by value, while the lambda and its captures are gone after this
    // statement.
    i.platform.game().start([](DataEngine& engine, TrainOrder units) -> Routine {
      std::ignore = co_await trainAtOnce(engine, kExpeditionArmy, units);
    }(i, order));
    game->hand.advance(moment);
    open(device);
    ASSERT_TRUE(game->reachesMain());
    DataEngine& now = game->engine();
    const Value trained = now.battle.expedition.army()["heavyInfantry"]["own"].GetNumber();
    EXPECT_TRUE(trained == before || trained == before + 10);
    // Money and units are both counted from before the loop: 20 trained must have cost 6,920. Ten
    // units cost 3,460, so the margin of 300 can't hide an order that was paid for and lost.
    EXPECT_NEAR(static_cast<double>(now.goods.held(good::money)), static_cast<double>(money - 346 * trained),
                300);
  }
  // At least one order must have gone through, or the loop could pass with nothing ever trained.
  EXPECT_GT(game->engine().battle.expedition.army()["heavyInfantry"]["own"], 0);
}

}  // namespace
