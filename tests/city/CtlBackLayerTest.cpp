// The city under the player's finger.
#include "city/CtlBackLayer.h"

#include "city/BlackSuite.h"
#include "city/City.h"
#include "core/Format.h"
#include "core/Sync.h"
#include "tests/shared/Audit.h"
#include "tests/shared/PlayedGame.h"

// Drives the city on screen with a simulated finger and keys, in a whole game that talks to a test
// server. SeenCity starts a new game and offers short ways to the ground, the pictures and the
// question shown while a building is placed. CityAtWork turns building 2 into a busy one and
// audits the screen at many places, and GrownCity measures the strips of words over a city with
// much going on. Most tests change the city or its records, let frames run and then look at the
// nodes, since the pictures follow the data.
class CtlGuideUI;

namespace {

struct SeenCity : testing::Test {
  TestServer server;
  TestFolder device;
  // Last of the three, so the game ends before its server and folder do.
  std::unique_ptr<PlayedGame> game;

  void open() {
    // The old game has to be gone before the new one starts on the same folder; assigning alone
    // would build the new one first.
    game.reset();
    game = std::make_unique<PlayedGame>(server, device.path);
  }
  void SetUp() override {
    open();
    ASSERT_TRUE(game->reachesStart());
    game->press("BtnTry");
    ASSERT_TRUE(game->reachesMain());
  }

  City& city() { return game->engine().city; }
  Hand& hand() { return game->hand; }
  CtlBackLayer& ground() { return hand().find<CtlBackLayer>(); }
  CtlBuildingAnimation& picture(std::string_view title) { return hand().find<CtlBuildingAnimation>(title); }
  // With a finger, by units of the ground.
  void drag(std::string_view title, Point by) { hand().drag(picture(title), {by.x * 2 / 3, -by.y * 2 / 3}); }
  // Looks for the button inside the placing question only, as other panels may have one with the
  // same words.
  void answer(std::string_view key) { hand().press("CtlPlacing/" + game->text(key)); }
};

TEST_F(SeenCity, APressChoosesABuildingAndTheGroundLetsItGo) {
  std::vector<Point> taps;
  ground().tapped.connect([&](Point at) { taps.push_back(at); });
  Point free = ground().toScreen({300.6f, -200.4f});
  // A drag that ends where it began is a tap.
  auto tap = [&] { hand().drag(free, free); };

  hand().press("Factory Lv. 1");
  EXPECT_TRUE(hand().sees("CtlBuildingPopupButtons/Factory Lv. 1"));
  auto sound = [&](const BuildingKind& kind) {
    return game->platform.sound.state("Audio/Effects/" + std::string(kind.sound));
  };
  EXPECT_EQ(sound(kind::factory), Sound::State::ready);
  // The effect of a kind is not loaded until one of its buildings is chosen.
  EXPECT_EQ(sound(kind::palace), Sound::State::unknown);
  hand().press("Palace Lv. 1");
  EXPECT_EQ(sound(kind::palace), Sound::State::ready);
  EXPECT_TRUE(hand().sees("CtlBuildingPopupButtons/Palace Lv. 1"));
  // With a building chosen, a tap on free ground only lets it go. The next tap is reported, in
  // whole units rounded down: (300.6, -200.4) gives (300, -201).
  tap();
  EXPECT_FALSE(hand().sees("CtlBuildingPopupButtons"));
  EXPECT_EQ(taps.size(), 0u);
  tap();
  EXPECT_EQ(taps, std::vector<Point>{Point(300, -201)});
}

TEST_F(SeenCity, ABuildingIsMovedWhereItFits) {
  const Point before = city().find(kind::factory).at();
  drag("Factory Lv. 1", {0, 100});
  EXPECT_EQ(picture("Factory Lv. 1").at, before) << "it has to come loose first";

  // A building comes loose after being held for about a second, and then the question appears.
  hand().hold(picture("Factory Lv. 1"), 1.1f);
  ASSERT_TRUE(hand().sees("CtlPlacing"));
  // While one building is loose, holding another neither takes over the move nor opens its
  // buttons.
  hand().hold(picture("Palace Lv. 1"), 1.5f);
  EXPECT_EQ(ground().moving(), &picture("Factory Lv. 1"));
  EXPECT_FALSE(hand().sees("CtlBuildingPopupButtons"));

  drag("Factory Lv. 1", {150, 0});  // onto the palace
  for (const char* building : {"Factory Lv. 1", "Palace Lv. 1"})
    EXPECT_TRUE(picture(building).isColliding()) << building;
  // Agreeing to a place that is taken shows a message and leaves the building loose, so that he
  // can go on looking.
  answer("Sure");
  EXPECT_TRUE(hand().waitFor(game->text("RelocateCant")));
  EXPECT_TRUE(ground().moving());
  hand().find<UIEngine>().open<CtlGuideUI>();
  hand().advance(0.1);
  // Escape goes to the topmost panel first; the move underneath must not be given up with it.
  hand().key(Key::escape);
  EXPECT_FALSE(hand().find<UIEngine>().activePopupUI());
  EXPECT_TRUE(ground().moving()) << "it lay below the panel";
  answer("No");
  hand().advance(0.1);
  EXPECT_EQ(picture("Factory Lv. 1").at, before);

  hand().hold(picture("Factory Lv. 1"), 1.1f);
  drag("Factory Lv. 1", {-2000, 150.5f});  // the ground ends before
  EXPECT_EQ(city().find(kind::factory).at(), before) << "nothing is written yet";
  Point there = picture("Factory Lv. 1").at;
  // The picture already stops at the edge while it is dragged, at the same place that the rules
  // allow.
  EXPECT_EQ(there, City::inside(kind::factory, {-2000, there.y}));
  answer("Sure");
  // Quitting and opening again on the same folder shows that the new place was saved, not just
  // drawn.
  EXPECT_TRUE(game->quit());
  open();
  ASSERT_TRUE(game->reachesMain());
  EXPECT_EQ(city().find(kind::factory).at(), there);
  EXPECT_EQ(picture("Factory Lv. 1").at, there);
}

TEST_F(SeenCity, ANewBuildingLooksForItsPlace) {
  // Called with the chosen place once he agrees; only then is the building created and paid for.
  auto build = [this](Point at) { return city().create(kind::bank, at); };
  std::string name = game->text("Bank");
  // Next to the middle of the palace at (0, 0), so it collides from the start.
  ground().place(kind::bank, {10, 10}, build);
  hand().advance(0.1);
  EXPECT_TRUE(picture(name).isColliding());
  answer("Sure");
  EXPECT_TRUE(ground().moving());
  hand().key(Key::escape);  // the same as "No"
  EXPECT_FALSE(hand().sees(name));

  ground().place(kind::bank, {250, 200}, build);
  hand().advance(0.1);
  answer("Sure");
  EXPECT_EQ(picture("Bank Lv. 0").at, Point(250, 200));
  // Moves the server's clock on by the ten seconds that building takes.
  server.type("time +10s");
  EXPECT_TRUE(hand().waitFor("Bank Lv. 1"));
  EXPECT_EQ(city().count(kind::bank), 1);

  // The place is free, but the city itself refuses. The picture and the question must go all the
  // same.
  ground().place(kind::palace, {250, -200}, [this](Point at) { return city().create(kind::palace, at); });
  hand().advance(0.1);
  answer("Sure");  // refused: there is one
  EXPECT_FALSE(hand().sees(game->text("Palace")));
  EXPECT_FALSE(ground().moving());
}

TEST_F(SeenCity, ShowsWhatTheRecordsSay) {
  game->platform.log.watch = {};  // a windmill has no name
  Field buildings = game->engine().d.db["buildings"];
  XSONObject factory = buildings["2"];
  // Nine copies under the ids 3 to 11. With the palace, and without the windmill that has no kind,
  // nine pictures are expected.
  for (int id = 3; id < 12; ++id) buildings[std::to_string(id)] = factory;
  buildings["5"]["type"] = "Windmill";
  buildings["6"]["type"] = "Bank";
  buildings["7"]["lv"] = 99;
  buildings.RemoveField("2");
  // Holding the palace lets frames run, so the pictures catch up with the records, and also starts
  // the move that is ended below.
  hand().hold(picture("Palace Lv. 1"), 1.1f);
  EXPECT_TRUE(hand().sees("Bank Lv. 1"));
  EXPECT_TRUE(hand().sees("Factory Lv. 99"));
  EXPECT_EQ(std::ranges::count_if(ground().children(),
                                  [](Node* node) { return dynamic_cast<CtlBuildingAnimation*>(node); }),
            9);

  // The one that he moves goes, and its question with it.
  buildings["1"]["type"] = "Bank";
  hand().advance(0.1);
  EXPECT_FALSE(ground().moving());
  EXPECT_FALSE(hand().sees("CtlPlacing"));
}

struct CityAtWork : SeenCity {
  void SetUp() override {
    SeenCity::SetUp();
    hand().advance(5);  // until the toast of the new day has gone
  }
  void work(const char* kind, bool isUpgrading) {
    Field record = game->engine().d.db["buildings"]["2"];
    // Sets the flags of several kinds at once; which of them shows depends on the type that was
    // written.
    record.Merge(
        BSONObject{{"type", kind}, {"upgrading", isUpgrading}, {"printing", true}, {"marching", true}});
    for (const char* until : {"upgradeUntil", "harvestTime", "marchUntil"})
      record[until] = game->engine().d.serverTime + 10'000'000;
  }
  void lookAt(Point place) {
    // The place is brought inside the ground first, because move() refuses one outside. So the
    // callers may ask for points well beyond the edge.
    ASSERT_TRUE(city()["2"].move(City::inside(kind::bank, place)));
    hand().advance(0.1);
    EXPECT_EQ(Audit(game->platform.game()).faults(), "") << place.x << ' ' << place.y;
  }
};

TEST_F(CityAtWork, HidesNoNameAndIsNotHidden) {
  work("Bank", true);
  for (float x = -720; x <= 720; x += 80)
    for (float y : {480.f, -480.f}) lookAt({x, y});
  for (float y = -110; y > -210; y -= 15)
    for (float x : {0.f, 120.f}) lookAt({x, y});  // before the palace
}

// There letters are larger, and many names have two lines.
TEST_F(CityAtWork, HasRoomAtTheEdgesOfAWideScreen) {
  game->platform.window->resize(1920, 1080);
  for (const char* language : {"DE", "RU"})
    for (const char* kind : {"Bank", "BlackSuite"})
      for (bool isUpgrading : {false, true}) {
        SCOPED_TRACE(std::string(language) + ' ' + kind + (isUpgrading ? " is upgraded" : ""));
        game->engine().lng.changeLngName(language);
        work(kind, isUpgrading);
        for (float x = -720; x <= 720; x += 120) lookAt({x, 480});
        for (float x : {-720.f, 720.f}) lookAt({x, -200});  // above the menu's large buttons
      }
}

// A city that has been played for days, with all that is written over it.
struct GrownCity : TwoDevices {
  void SetUp() override { enter(device); }
  // Collects the visible strips in the order of the buildings, so that two calls can be compared
  // one by one.
  std::vector<Node*> strips() {
    std::vector<Node*> all;
    for (Node* building : hand().find<CtlBackLayer>().children())
      for (Node* strip : building->children())
        if (dynamic_cast<BuildingStrips::Strip*>(strip) && strip->shown()) all.push_back(strip);
    return all;
  }
  std::vector<Box> places() {
    std::vector<Box> all;
    for (const Node* strip : strips()) all.push_back(strip->rect());
    return all;
  }
};

TEST_F(GrownCity, KeepsAllWordsAtTheirBuildingsWhileTimeRuns) {
  City& city = i().city;
  ASSERT_TRUE(city.find(kind::intelligence).move({-200, 285}));
  ASSERT_TRUE(city.find(kind::blackSuite).move({-10, 285}));  // they touch, and the palace is below
  BlackSuite spies(i());
  ASSERT_FALSE(spies.train(5));
  ASSERT_FALSE(spies.march());
  hand().advance(0.1);

  const std::vector<Node*> strips = this->strips();
  for (const Node* strip : strips) {
    const std::string words = strip->children().front()->caption();
    // Screen heights grow downwards: a strip has to begin above the lower edge of its building.
    EXPECT_LT(strip->rect().y, strip->parent()->rect().bottom()) << words << " hangs below its building";
    for (const Node* other : strips)
      EXPECT_TRUE(other == strip || strip->rect().grown(-1).common(other->rect()).empty())
          << words << " meets " << other->children().front()->caption();
  }
  const std::vector<Box> before = places();
  for (int second = 0; second < 60; ++second) {  // its numbers have more digits, and fewer
    // One frame of a whole second each time, so the countdowns change their text at every step.
    hand().frame(1);
    ASSERT_EQ(places(), before) << "after " << second << " s";
  }
}

// Where two rows of buildings touch.
TEST_F(GrownCity, TellsOfWorkAtTheBuildingWhereItGoesOn) {
  game->platform.window->resize(1440, 960);
  City& city = i().city;
  const auto all = city.buildings();
  // There are several factories; the one being upgraded is wanted, as it has a countdown.
  const auto factory = std::ranges::find_if(
      all, [](const Building& one) { return one.kind() == kind::factory && one.isUpgrading(); });
  ASSERT_NE(factory, all.end());
  ASSERT_TRUE(Building(*factory).move({-200, -45}));
  hand().advance(0.1);
  const Node* time = hand().seek("BuildingStrips/" + shown(getCountdownText(factory->upgradeLeft())));
  ASSERT_TRUE(time) << hand().screen();
  for (const Node* other : strips()) {
    // The space of equal height right above a strip. A countdown lying there would read as if it
    // belonged to that strip's building.
    const Box words = other->rect(), above{words.x, words.y - words.h, words.w, words.h};
    // The label's parent is its strip, and the parent of that holds the strips of one building;
    // those may stand above each other.
    EXPECT_TRUE(other->parent() == time->parent()->parent() || time->rect().common(above).empty())
        << "as if it told of " << other->children().front()->caption();
  }
}

TEST_F(SeenCity, WhatMovesByItselfTellsAndIsInNobodysWay) {
  EXPECT_TRUE(hand().sees("AnimWelcome"));
  hand().press("Palace Lv. 1");
  hand().advance(0.1);
  auto& ripple = hand().find<AnimTouchPoint>();
  EXPECT_EQ(dynamic_cast<Thing&>(*ripple.parent()).at, picture("Palace Lv. 1").at);
  hand().key(Key::escape);
  EXPECT_FALSE(hand().sees("AnimTouchPoint"));
  hand().advance(6);
  EXPECT_FALSE(hand().sees("AnimWelcome"));

  auto& tree = dynamic_cast<Thing&>(*hand().find<AnimRandomTree>().children().front());
  // Puts the tree on open ground, where the tap at its centre must reach the ground and be
  // reported once.
  tree.at = {100, -200};
  std::vector<Point> taps;
  ground().tapped.connect([&](Point at) { taps.push_back(at); });
  hand().drag(tree.rect().centre(), tree.rect().centre());
  EXPECT_EQ(taps.size(), 1u);

  auto isAlarmed = [this] {
    // Gives the strips time to follow the data before their colours are read.
    hand().advance(0.5);
    return std::ranges::any_of(ground().children(), [](Node* node) {
      return dynamic_cast<BuildingStrips*>(node) &&
             std::ranges::any_of(node->children(), [](Node* strip) { return strip->pose.tint != Colour(); });
    });
  };
  Field db = game->engine().d.db;
  db["buildings"]["2"]["type"] = "ForeignMinistry";
  // A war without a brotherhood of his own raises no alarm; it takes both.
  db["brotherhood"]["warStatus"] = 2;
  EXPECT_FALSE(isAlarmed());
  db["interact"]["ubid"] = "b1";
  EXPECT_TRUE(isAlarmed());
  db["interact"]["ubid"] = "";  // he leaves it in the middle of the war
  EXPECT_FALSE(isAlarmed());
}

}  // namespace
