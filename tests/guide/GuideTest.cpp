// New players, from the start screen to the end of the guide, in the real game against the server.
#include "city/City.h"
#include "city/CtlBackLayer.h"
#include "core/Goods.h"
#include "engine/ScrollView.h"
#include "guide/GuideRules.h"
#include "tests/guide/Obedient.h"
#include "tests/shared/Presses.h"

// The bare names are enough, as they serve only as template arguments.
class CtlAnnouncementUI;
class CtlGuideUI;

namespace {

// Holds one server and one device folder while the game on them can be killed and started again,
// which is why the game sits behind a pointer. It is declared last and so destroyed first, before
// the folder and the server it uses.
struct Guide : testing::Test {
  TestServer server{TestServer::fresh};
  TestFolder device;
  std::unique_ptr<PlayedGame> game;

  void open() {
    // The old game must be gone before the new one opens the same folder. Assigning alone would
    // build the second while the first still lives.
    game.reset();  // without a farewell
    game =
        std::make_unique<PlayedGame>(server, device.path, [](StartOptions& s) { s.heartbeatInterval = 2; });
  }
  // A failed ASSERT leaves only this helper, and the calling test goes on.
  void begin() {
    open();
    ASSERT_TRUE(game->reachesStart());
    game->press("BtnTry");
  }
  DataEngine& i() { return game->engine(); }
  Hand& hand() { return game->hand; }

  // Where a list goes on, it fades out.
  bool isFaded(const Node& lit) {
    const Box light = lit.rect();
    // Climbs from the topmost node at the centre of the light to the list around it. If the
    // unfaded part of that list does not contain the whole light, some of it lies in the fade. The
    // 0.1 forgives rounding, and a light outside any list is not faded.
    for (const Node* node = game->platform.pointer.under(light.centre()); node; node = node->parent())
      if (auto* list = dynamic_cast<const ScrollView*>(node)) {
        const Box here = list->toLocal(light);
        return list->unfaded().grown(0.1f).common(here) != here;
      }
    return false;
  }

  // The state the guide must leave behind, however often it was interrupted. The 500 gems are what
  // a guest starts with, so following the advice may not cost him any on balance.
  void expectCity() {
    const City& city = i().city;
    EXPECT_EQ(city.find(kind::palace).lv(), 2);
    EXPECT_EQ(city.count(kind::factory), 2);
    for (const BuildingKind* kind : {&kind::bank, &kind::treasury, &kind::warehouse, &kind::evolutionLab})
      EXPECT_EQ(city.count(*kind), 1) << kind->name;
    EXPECT_GE(i().goods.held(good::gem), 500);
    EXPECT_GT(i().goods.held(good::honor), 0);
  }
};

TEST_F(Guide, LeadsWhoOnlyDoesWhatHeIsTold) {
  begin();
  Obedient player(server, *game);
  // These checks hang on the player's look hook, so they concern the screens along the way and not
  // just the last one.
  player.look = [&] {
    auto* hint = hand().seek<Hint>();
    Node* lit = hand().seek("CtlNoticeUI/AnimTrail");
    if (hint && lit) {
      EXPECT_TRUE(hint->rect().common(lit->rect()).empty()) << "it covers what it shows\n" << player.done;
      EXPECT_TRUE(!hint->speaker.shown() || hint->speaker.rect().common(lit->rect()).empty()) << player.done;
    }
    EXPECT_FALSE(lit && isFaded(*lit)) << player.done;
    // The line says nothing else than the words beside it.
    Node* line = hand().seek("GuideLine::Line");
    EXPECT_FALSE(line && i().guide.hasPages()) << player.done;
    if (line && i().city.count(kind::barrack) > 0) {
      EXPECT_NE(line->caption(), game->text("FirstBuilding")) << player.done;
    }
  };
  ASSERT_TRUE(player.reaches("FantasticBtn")) << player.done << hand().screen();
  EXPECT_LE(player.longest, 77);
  EXPECT_NE(player.done.find(game->text("BtnMsg")), std::string::npos) << "his first report\n" << player.done;
  expectCity();
}

TEST_F(Guide, LeadsToSomebodyElseWhenTheFirstOpponentHasGone) {
  begin();
  Obedient player(server, *game);
  auto sees = [&](std::string_view key) {
    auto* hint = hand().seek<Hint>();
    return hint && hint->answer.shown() && hint->answer.caption() == game->text(key);
  };
  // Stops as soon as the hint offers the battle, without accepting it, so that the opponent can go
  // away in between.
  for (int n = 0; n < 500 && !sees("BtnBattle!"); ++n) player.act();
  ASSERT_TRUE(sees("BtnBattle!")) << hand().screen();
  server.type("time +11m");  // he was called away
  hand().advance(3);
  EXPECT_FALSE(sees("BtnBattle!"));
  EXPECT_TRUE(hand().sees("Hint/" + game->text("TimeoutRematch"))) << hand().screen();
  ASSERT_TRUE(player.reaches("BtnBattle!", 10)) << player.done << hand().screen();
  hand().advance(1);
  // Exactly one battle: the offer that ran out must not count, and the new one must have led to a
  // fight.
  EXPECT_EQ(game->at("battles.battleCount"), 1) << hand().screen();
}

// Again and again his game is killed, and every other time he goes on with another device, which knows nothing.
TEST_F(Guide, LeadsOnAfterEachKillAndOnOtherDevices) {
  open();
  ASSERT_TRUE(game->signIn(annRegisters)) << hand().screen();
  std::string done;
  bool isOver = false;
  // Each life lasts 12 to 15 steps, as starts % 4 shifts the limit, so the kills don't keep
  // falling on the same step of a lesson.
  for (int starts = 0; starts < 60 && !isOver; ++starts) {
    if (!i().guide.lesson()) hand().press("GuideLine::Line");  // it tells where he was
    Obedient player(server, *game);
    isOver = player.reaches("FantasticBtn", 12 + starts % 4);
    done += player.done + "--- killed\n";
    if (isOver) break;
    // Odd rounds with a palace move to an emptied device and sign in again; the others go on with
    // the same folder, where the game must find the player without a sign-in.
    if (starts % 2 && i().city.find(kind::palace)) {
      // The heartbeat interval is 2, so at least one falls into this time. What the server has not
      // heard would be lost with the device.
      hand().advance(3);  // until the server has heard of it
      // The game goes first, because it still uses the folder that is deleted next.
      game.reset();
      std::filesystem::remove_all(device.path);
      open();
      ASSERT_TRUE(game->signIn(annLogsIn)) << done << hand().screen();
    } else {
      open();
      ASSERT_TRUE(game->reachesMain()) << done << hand().screen();
    }
  }
  ASSERT_TRUE(isOver) << done << hand().screen();
  expectCity();
}

class GuideAfterAnything : public Guide, public testing::WithParamInterface<unsigned> {};

// Presses at random for 600 rounds after the first pages, then checks that the guide still leads
// to its end from whatever state that has made.
TEST_P(GuideAfterAnything, LeadsOn) {
  begin();
  Obedient player(server, *game);
  ASSERT_TRUE(player.reaches("TutorialFinishBtn"));

  // The seed fixes the run: mt19937 gives the same numbers everywhere, and the plain remainder
  // avoids the distributions, whose results differ between standard libraries.
  std::mt19937 random(GetParam());
  std::string done;
  int presses = 0;
  for (int n = 0; n < 600; ++n) {
    std::vector<Node*> all = allThatTakesAPress(*game);
    auto* ground = hand().seek<CtlBackLayer>();
    // Gives x from -700 to 699 and y from -300 to 299. The cast comes before the subtraction,
    // because unsigned numbers would wrap round below zero. The braces fix the order of the two
    // draws, so a seed means the same spots everywhere.
    Point spot = ground ? ground->toScreen({static_cast<float>(random() % 1400) - 700,
                                            static_cast<float>(random() % 600) - 300})
                        : Point();
    // In every fourth round the bare ground is pressed, if nothing covers the spot. A drag that
    // ends where it began is a press on that very point.
    if (n % 4 == 0 && ground && game->platform.pointer.under(spot) == ground) {
      done += "the ground\n";
      hand().drag(spot, spot);
    } else if (!all.empty()) {
      Node& one = *all[random() % all.size()];
      done += className(one) + ' ' + one.caption() + '\n';
      hand().press(one);
      ++presses;
    }
    hand().advance(0.5);
    // 600 rounds of 0.5 s make 300 s in the game, and 300 steps of 1 s take the server's clock
    // along.
    if (n % 2) server.type("time +1s");
  }
  // Makes sure that more than half of the rounds found something to press, or the test would prove
  // little.
  EXPECT_GT(presses, 300) << done;

  // He comes back to the main screen, and asks the line what to do.
  auto isFree = [&] {
    Node* line = hand().seek("GuideLine::Line");
    return line && hand().whyNot(*line).empty();
  };
  // Each escape closes at most what is open now, so several may be needed to get out of stacked
  // panels.
  for (int n = 0; n < 9 && !isFree(); ++n) {
    hand().key(Key::escape);
    hand().advance(0.4);
  }
  if (i().guide.isFinished("n24")) return;  // he has found the end by himself
  ASSERT_TRUE(isFree()) << hand().screen();
  hand().press("GuideLine::Line");
  hand().advance(0.3);
  // Cleared so that a failure lists the steps after the random part separately.
  player.done.clear();
  EXPECT_TRUE(player.reaches("FantasticBtn", 3000)) << done << "--- then\n" << player.done << hand().screen();
}

INSTANTIATE_TEST_SUITE_P(With, GuideAfterAnything, testing::Values(1u, 4u, 5u));

// Kills the game on each of the seven pages in turn. Until the palace stands, the next start
// begins with the first page again; after that the pages are over.
TEST_F(Guide, BeginsAnewUntilThereIsAPalace) {
  begin();
  const char* pages[] = {"Tutorial1", "Tutorial2", "Tutorial3", "Tutorial4",
                         "Tutorial5", "Tutorial6", "Tutorial7"};
  // Waits up to 10 for a hint that has content and for the first 12 bytes of the page's words on
  // the screen.
  auto reads = [&](const char* page) {
    std::string words = game->text(page);
    return hand().waitUntil(
        [&] {
          auto* hint = hand().seek<Hint>();
          return hint && hint->children().size() &&
                 hand().screen().find(words.substr(0, 12)) != std::string::npos;
        },
        10);
  };
  // With killed = 2, for example, he acts on Tutorial1 and Tutorial2, reads Tutorial3, and is
  // killed there. The device folder stays the same through all rounds.
  for (size_t killed = 0; killed < std::size(pages); ++killed) {
    Obedient player(server, *game);
    // The server prints a line for each request.
    auto requests = [&] { return server.with([](Realm& realm) { return realm.log.lines().size(); }); };
    size_t before = 0;
    for (size_t page = 0; page <= killed; ++page) {
      ASSERT_TRUE(reads(pages[page])) << pages[page] << hand().screen();
      // Nothing else takes a press.
      for (const char* key : {"BtnShop", "BtnInventory", "No"}) {
        Node* other = hand().seek(game->text(key));
        EXPECT_FALSE(other && hand().whyNot(*other).empty()) << key;
      }
      // While the pages are shown, the regular updates and the heartbeat must be off.
      EXPECT_FALSE(i().enableRUpdate || i().enableHeartbeat || i().enableAUpdate || i().enableFrameUpdate);
      // Counted when the first page stands and compared after the last one: reading the pages may
      // not send a single request.
      if (page == 0) before = requests();
      if (page < killed) player.act();
    }
    EXPECT_EQ(requests(), before);
    hand().settle();
    open();
    ASSERT_TRUE(game->reachesMain());
    // Only the last round, killed = 6, has reached the palace.
    EXPECT_EQ(i().guide.hasPages(), killed < 6) << pages[killed];
  }
  ASSERT_TRUE(i().city.find(kind::palace));
  EXPECT_TRUE(hand().waitFor(game->text("Notice1"))) << hand().screen();
  // The question about quitting hides the lesson's hand and words without ending the lesson, so
  // the second escape brings them back.
  hand().key(Key::escape);
  EXPECT_TRUE(hand().waitFor(game->text("QuitGamePromo")));
  EXPECT_FALSE(hand().sees(game->text("Notice1"))) << "it is about something else";
  hand().key(Key::escape);
  EXPECT_TRUE(hand().waitFor(game->text("Notice1")));

  // A press elsewhere takes the hand away, and reaches what it was meant for. The guide line brings it back.
  game->press("BtnInventory");
  hand().advance(0.3);
  EXPECT_FALSE(hand().seek<PointingHand>());
  EXPECT_TRUE(hand().sees("CtlInventoryUI"));
  hand().key(Key::escape);
  hand().advance(0.3);
  EXPECT_FALSE(hand().seek<PointingHand>());
  hand().press("GuideLine::Line");
  EXPECT_TRUE(hand().waitFor(game->text("Notice1")));

  // On the next day nobody is taught the first steps any more.
  server.type("time +1d");
  hand().advance(5);
  game->close();
  game->press("CtlRewardUI/BetOK");  // his welcome gift
  hand().press("GuideLine::Line");
  hand().advance(0.3);
  EXPECT_FALSE(hand().seek<PointingHand>());
  EXPECT_TRUE(hand().sees("CtlMissionUI") || hand().sees("CtlDailyTaskUI")) << hand().screen();
}

TEST(GuideOfAKing, ComesWithTheFifthLevelOfThePalace) {
  TestServer server;
  TestFolder device;
  PlayedGame game(server, device.path);
  ASSERT_TRUE(game.tryAsGuest());
  DataEngine& i = game.engine();
  // Marks the four steps as open, so that finding them finished below proves the lesson was taken
  // now.
  for (const char* step : {"n34", "n35", "n36", "n37"})
    i.d.db["playerInfo"]["notice"][std::string(step) + "Finished"] = false;
  i.city.directUpgardePalaceToLv(5);
  game.hand.advance(0.5);

  Obedient player(server, game);
  // The limit keeps a lesson that never ends from hanging the test; the unfinished steps then fail
  // it.
  for (int n = 0; n < 20 && i.guide.lesson(); ++n) player.act();
  for (const char* step : {"n34", "n35", "n36", "n37"}) EXPECT_TRUE(i.guide.isFinished(step)) << step;
  EXPECT_FALSE(game.hand.seek<PointingHand>() || game.hand.seek<Hint>());
  EXPECT_TRUE(game.hand.sees("CtlKingChestUI")) << "the last words are about them";
}

TEST(GuideOfAKing, NeverCoversItsWayOutOfAPanel) {
  TestServer server;
  TestFolder device;
  PlayedGame game(server, device.path);
  ASSERT_TRUE(game.tryAsGuest());
  auto& u = game.hand.find<UIEngine>();
  auto& city = game.hand.find<CtlBackLayer>();
  // Five columns and seven rows make 35 places for the camp, out to the edges, since the hint has
  // to find room beside the light in each of them.
  for (float x = -600; x <= 600; x += 300)
    for (float y = -350; y <= 250; y += 100) {
      city.place(kind::camp, {x, y}, [&](Point) { return u.i.city[""]; });
      u.open<CtlGuideUI>();
      u.i.guide.begin(kKing);
      game.hand.advance(0.5);
      Node* lit = game.hand.seek("CtlNoticeUI/AnimTrail");
      ASSERT_TRUE(lit && game.hand.seek<Hint>()) << game.hand.screen();
      EXPECT_TRUE(game.hand.find<Hint>().rect().common(lit->rect()).empty()) << x << ' ' << y;
      // Closes the guide's panel and gives up the placing, so that the next round can open both
      // again.
      game.hand.press("CtlGuideUI/×");
      game.hand.press("CtlPlacing/" + game.text("No"));
    }
}

// Who leaves in the midst of the pages can come back days later, and nobody teaches him the first steps then.
TEST_F(Guide, PromisesItsHandOnlyWhereItComes) {
  for (bool isLate : {false, true}) {
    SCOPED_TRACE(isLate);
    // Each round begins as a new player: the old game is ended, the folder emptied, and the server
    // kept.
    game.reset();
    std::filesystem::remove_all(device.path);
    begin();
    ASSERT_TRUE(game->reads("Tutorial1"));
    if (isLate) {
      // The day passes while he is on the first page, and the restart makes the game see the new
      // date before he reads on.
      server.type("time +1d");
      open();
    }
    Obedient player(server, *game);
    std::string last;
    // Keeps the last screen seen before the closing button was pressed, because its words are gone
    // once reaches returns.
    player.look = [&] { last = hand().screen(); };
    ASSERT_TRUE(player.reaches("TutorialFinishBtn")) << player.done << hand().screen();
    EXPECT_NE(last.find(game->text("Tutorial8")), std::string::npos) << last;
    // The promise in the text and the hand that follows must agree: both when he is on time,
    // neither when he is late.
    EXPECT_EQ(last.find(game->text("TutorialHand")) != std::string::npos, !isLate) << last;
    hand().advance(1);
    EXPECT_EQ(hand().sees("PointingHand"), !isLate) << hand().screen();
  }
}

TEST(WelcomeGift, WaitsForWhatThePlayerHasInHand) {
  TestServer server;
  TestFolder device;
  PlayedGame game(server, device.path);
  ASSERT_TRUE(game.tryAsGuest());
  ASSERT_TRUE(game.hand.waitUntil([&] { return !game.hand.sees("AnimWelcome"); }));
  auto& u = game.hand.find<UIEngine>();
  auto& city = game.hand.find<CtlBackLayer>();
  Field player = u.i.d.db["playerInfo"];
  // Counts the lesson as done, because an open one would hold the gift back by itself and hide
  // what is tested here.
  player["notice"]["n33bFinished"] = true;
  // Two ways to have a bar open: placing something new, and choosing a building that stands.
  const std::function<void()> opens[] = {
      [&] {
        city.place(kind::camp, {300, 100}, [&](Point) { return u.i.city[""]; });
      },
      [&] { game.hand.press("CtlBackLayer/Palace Lv. 1"); },
  };
  for (const auto& open : opens) {
    open();
    game.hand.advance(0.1);
    ASSERT_TRUE(city.hasOpenBar()) << game.hand.screen();
    // Makes the gift due again only when the bar is open. It must wait for 2 s and then appear
    // once escape has closed the bar.
    player["zevozeRewarded"] = false;
    game.hand.advance(2);
    EXPECT_FALSE(game.hand.sees("CtlRewardUI")) << game.hand.screen();
    game.hand.key(Key::escape);
    game.hand.advance(0.5);
    EXPECT_TRUE(game.hand.sees("CtlRewardUI")) << game.hand.screen();
    game.press("CtlRewardUI/BetOK");
  }
}

// Signs the same player in on emptied devices with two client versions in turn. The older one
// brings the gift and no news, the newer one the news.
TEST_F(Guide, GivesOneWelcomeAndTellsWhatIsNewOnlyToWhoHasPlayedAnOlderVersion) {
  open();
  ASSERT_TRUE(game->signIn(annRegisters)) << hand().screen();
  Obedient player(server, *game);
  ASSERT_TRUE(player.reaches("TutorialFinishBtn"));
  i().d.db["playerInfo"]["notice"]["n33bFinished"] = true;  // he has gone on
  hand().advance(3);
  game->settle();
  EXPECT_FALSE(i().d.db["playerInfo"]["zevozeRewarded"].b()) << "a lesson comes first";
  // The measure for the end: the sum is taken after the first pages and before the gift.
  const Value gems = game->at("playerInfo.gem");
  for (const char* version : {"1.0.0", "1.1.0"}) {
    game.reset();
    std::filesystem::remove_all(device.path);  // another device knows only what the server does
    game = std::make_unique<PlayedGame>(server, device.path,
                                        [&](StartOptions& s) { s.link.clientVersion = version; });
    ASSERT_TRUE(game->signIn(annLogsIn)) << hand().screen();
    hand().advance(2);
    // The string_view compares the characters; two plain pointers would compare addresses.
    const bool isNew = version == std::string_view("1.1.0");
    EXPECT_EQ(hand().sees("CtlUpgradeNotice"), isNew) << hand().screen();
    if (!isNew) {
      EXPECT_TRUE(hand().waitFor("CtlRewardUI")) << hand().screen();
    }
    game->settle();
  }

  // While he reads the news, the guide is silent; closing them ends no lesson.
  i().guide.begin(kFirstBuilding);
  // The first round closes the news that the new version brought. The end of each round opens an
  // announcement: the second round closes the first of them, and the escape after the loop the
  // last.
  for (const char* news : {"CtlUpgradeNotice/×", "CtlAnnouncementUI/Sure"}) {
    hand().advance(0.3);
    EXPECT_FALSE(hand().seek<PointingHand>() || hand().seek<Hint>()) << news;
    game->press(news);
    hand().advance(0.3);
    EXPECT_TRUE(hand().seek<PointingHand>()) << news << hand().screen();
    hand().find<UIEngine>().open<CtlAnnouncementUI>(std::string("News"));
  }
  hand().key(Key::escape);
  i().guide.hide();
  hand().advance(1);
  // Both later sign-ins together have added 20 gems, so the welcome was given once and not once
  // per device.
  EXPECT_EQ(game->at("playerInfo.gem"), gems + 20);
}

}  // namespace
