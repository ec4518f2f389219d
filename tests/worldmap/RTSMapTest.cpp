// The map as it is seen: what its camera shows, where marches are drawn, and the places of a running arena.
#include "worldmap/RTSMap.h"

#include "core/BuffManager.h"
#include "core/Cities.h"
#include "core/Path.h"
#include "tests/shared/PlayedGame.h"
#include "ui/Strike.h"
#include "worldmap/RTSLocationInfo.h"
#include "worldmap/WorldMapRules.h"

namespace {

// --- The camera

struct ZoomTest : testing::Test {
  CtlRTSZoom zoom;
  // Ten seconds of frames, for the camera eases towards targetSize() and has to arrive before
  // halfHeight can be compared.
  void rest() {
    for (int frames = 0; frames < 300; ++frames) zoom.frame(1.f / 30);
  }
  // Takes the two corners of the view, as fractions from 0 to 1, back to the world. They must lie
  // within 2048 to either side and 1024 up and down, give or take a tenth for rounding.
  void showsOnlyTheMap(Size screen) {
    Box view{0, 0, screen.w, screen.h};
    Point low = zoom.camera.fromView({0, 0}, view), high = zoom.camera.fromView({1, 1}, view);
    EXPECT_GE(low.x, -2048.1f);
    EXPECT_GE(low.y, -1024.1f);
    EXPECT_LE(high.x, 2048.1f);
    EXPECT_LE(high.y, 1024.1f);
  }
};

TEST_F(ZoomTest, WheelAndFingersKeepToTheLimits) {
  zoom.fit({1920, 1080});
  // One wheel step is 30 units of half-height and one unit of pinch is 10, with the opposite sign:
  // 700 becomes 730 by scroll(1) and 600 by pinch(10). The first two cases run into the limits:
  // 1010 + 30 stops at 1024, and 390 - 30 at 375.
  struct {
    float size;
    std::function<void()> act;
    float target;
  } cases[] = {
      {1010, [&] { zoom.scroll(1, {}); }, 1024}, {390, [&] { zoom.scroll(-1, {}); }, 375},
      {700, [&] { zoom.scroll(1, {}); }, 730},   {700, [&] { zoom.pinch(10, {}); }, 600},
      {700, [&] { zoom.pinch(-10, {}); }, 800},
  };
  for (const auto& one : cases) {
    // Dividing by the 30 units of a step lands the target on the wanted size: from 1024 to 390
    // takes (390 - 1024) / 30, about -21.1 steps.
    zoom.scroll((one.size - zoom.targetSize()) / 30, {});
    rest();
    ASSERT_NEAR(zoom.camera.halfHeight, one.size, 1);
    one.act();
    EXPECT_NEAR(zoom.targetSize(), one.target, 1);
  }
}

TEST_F(ZoomTest, NothingLeadsPastTheEdge) {
  // The map is twice as wide as high. At 1387 by 640 the screen is wider than that, so there the
  // width limits the zoom: a half-height of 1024 would need a half-width of about 2219, more than
  // the 2048 there are.
  for (Size screen : {Size{960, 640}, Size{1387, 640}, Size{1920, 1080}, Size{960, 2080}}) {
    zoom.fit(screen);
    for (float steps : {100.f, 0.f, -100.f}) {
      // A hundred steps overshoot either limit. Zooming about a corner of the screen instead of
      // its middle also shifts the centre, which could push the view over the edge.
      zoom.scroll(steps, {screen.w, 0});
      for (Point by : {Point{9000, 0}, {0, 9000}, {-9000, -9000}, {300, 10}}) {
        zoom.pan(by);
        // Checked before the next frame as well as after it: a pan must be held back at once, and
        // the easing that follows may not undo this.
        showsOnlyTheMap(screen);
        zoom.frame(1.f / 30);
        showsOnlyTheMap(screen);
      }
      rest();
      showsOnlyTheMap(screen);
    }
  }
  zoom.fit({1920, 1080});
  zoom.scroll(100, {});
  rest();
  zoom.pan({9000, 0});
  // Fully zoomed out, the half-width is 1024 * 1920 / 1080 = 1820.4, which leaves 2048 - 1820.4 =
  // 227.6 for the centre to move. The sign is negative because the ground follows the finger: a
  // pull to the right shows what lies to the left.
  EXPECT_NEAR(zoom.camera.centre.x, -227.6f, 0.1f);
  zoom.pan({-9000, 0});
  EXPECT_NEAR(zoom.camera.centre.x, 227.6f, 0.1f);
}

TEST_F(ZoomTest, WhatLiesUnderTheFingerStaysThere) {
  const Box view{0, 0, 960, 640};
  // The world point under the finger is kept, then sought again on the screen after each movement.
  // A pan by (40, -25) must carry it from (300, 200) to (340, 175).
  Point finger{300, 200}, there = zoom.camera.toWorld(finger, view);
  zoom.pan({40, -25});
  Point now = zoom.camera.toScreen(there, view);
  EXPECT_NEAR(now.x, 340, 0.1);
  EXPECT_NEAR(now.y, 175, 0.1);
  // The zoom is anchored where the point now lies, so that it must still be at 340 when the easing
  // is over.
  zoom.scroll(-5, now);
  rest();
  EXPECT_NEAR(zoom.camera.toScreen(there, view).x, 340, 1);
}

// --- Marches

TEST(MarchBandTest, LiesBesideTheWay) {
  // The centre is the middle of the way, moved square to it by (dy, -dx) in direction: for the way
  // to (100, 0) from (50, 0) to (50, -36). The distance is 36, but 18 for the two vertical ways.
  // On the slant to (100, -100) 36 splits into 25.5 each way, so (50, -50) becomes (24.5, -75.5).
  // Ways that lead to the left are mirrored; those at 90 and 270 degrees are not.
  struct {
    Point to;
    float angle;
    Point centre;
    bool isMirrored;
  } cases[] = {
      {{100, 0}, 0, {50, -36}, false},
      {{0, 100}, 90, {18, 50}, false},
      {{0, -100}, 270, {-18, -50}, false},
      {{-100, 0}, 180, {-50, 36}, true},
      {{100, -100}, 315, {24.5f, -75.5f}, false},
      {{-100, -100}, 225, {-75.5f, -24.5f}, true},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.angle);
    MarchBand band({0, 0}, one.to);
    EXPECT_NEAR(band.forwardAngle, one.angle, 0.01);
    EXPECT_NEAR(band.centre.x, one.centre.x, 0.1);
    EXPECT_NEAR(band.centre.y, one.centre.y, 0.1);
    EXPECT_EQ(band.isMirrored(), one.isMirrored);
    // Though it lies to the side, the band keeps the full length and direction of the way from
    // at(0) to at(1).
    EXPECT_NEAR(band.at(1).x - band.at(0).x, one.to.x, 0.1);
    EXPECT_NEAR(band.at(1).y - band.at(0).y, one.to.y, 0.1);
  }
}

// --- An arena

struct RTSMapTest : testing::Test {
  TestServer server;
  TestFolder device;
  // Built from the server and the folder, so it has to be declared after them; it is then also
  // destroyed before them.
  PlayedGame game{server, device.path};
  DataEngine& i = game.engine();

  void SetUp() override {
    ASSERT_TRUE(game.signIn(grownLogsIn)) << game.hand.screen();
    i.shell.enterRTS("world1");
    // Three things arrive separately: the map's node, the end of the shell's waiting and the
    // cities. The tests need all of them.
    ASSERT_TRUE(game.hand.waitUntil(
        [&] { return game.hand.seek<RTSMap>() && !i.shell.waiting() && i.cities.loaded(); }));
    game.hand.advance(0.1);  // until the cover is away
    // From here on the arena is what the test says.
    i.enableRTSUpdate = false;
    i.worldMap.hearsChanges = true;
  }
  RTSMap& map() { return game.hand.find<RTSMap>(); }
  Field arena() { return i.rtsArenaData["world1"]; }
  // Hidden places are left out, so the count falls when one is no longer shown. The pointers
  // belong to the map and are only borrowed.
  std::vector<const RTSLocation*> places() {
    std::vector<const RTSLocation*> all;
    for (const Node* node : map().children())
      if (auto* place = dynamic_cast<const RTSLocation*>(node); place && place->shown()) all.push_back(place);
    return all;
  }
  // The # in the path is filled with the city, so that "Throne" writes cities.Throne.ownerInfo.
  // The record is written first and the map told afterwards, since it is to show the new state.
  void hold(const char* city, const std::string& uuid, const char* username) {
    putAt(arena(), "cities.#.ownerInfo",
          BSONObject{
              {"uuid", uuid}, {"username", username}, {"nation", "JP"}, {"occupiedSince", i.d.serverTime}},
          city);
    i.worldMap.placeChanged(city);
  }
  // The steps count from the present zoom, not from a fixed one. The three seconds let the easing
  // finish.
  void zoomTo(float steps) {
    game.hand.wheel(map(), steps);
    game.hand.advance(3);
  }
};

// What is read of a place, on the screen.
std::vector<Box> linesOf(const RTSLocation& place) {
  std::vector<Box> lines;
  for (const Node* node : place.children()) {
    auto* text = dynamic_cast<const Text*>(node);
    if (!text || !text->shown() || text->words().empty()) continue;
    Box box = text->rect();
    Size size = text->measured();
    lines.push_back({box.centre().x - size.w / 2, box.centre().y - 7, size.w, 14});
  }
  return lines;
}

// The dome is a circle as wide as the place. Clamping its centre to the line's box gives the
// nearest point of the box, and the line is under the dome if that is closer than the radius. With
// a radius of 22, a line that starts 30 below the centre is clear.
bool isUnderItsDome(const RTSLocation& place, const Box& line) {
  const Point dome = place.rect().centre(),
              nearest{std::clamp(dome.x, line.x, line.right()), std::clamp(dome.y, line.y, line.bottom())};
  return std::hypot(nearest.x - dome.x, nearest.y - dome.y) < place.rect().w / 2;
}

// Looks one way only, at this place's lines against the other domes. The caller goes through every
// place, and so covers the reverse.
void expectRoomFor(const RTSLocation& place, const std::vector<const RTSLocation*>& all) {
  const Box finger = place.rect();
  EXPECT_GE(finger.w, look::touch - 0.1f);
  // The first child of a place has to be a Text; the cast to a reference throws if it is something
  // else.
  EXPECT_FALSE(dynamic_cast<const Text&>(*place.children().front()).cutOff());
  for (const RTSLocation* other : all) {
    if (&place == other) continue;
    SCOPED_TRACE("beside " + other->place.getLocationName());
    EXPECT_TRUE(finger.common(other->rect()).empty());
    for (const Box& line : linesOf(place)) {
      EXPECT_FALSE(isUnderItsDome(*other, line));
      for (const Box& otherLine : linesOf(*other)) EXPECT_TRUE(line.common(otherLine).empty());
    }
  }
}

TEST_F(RTSMapTest, EachPlaceCanBeReadAndPressed) {
  ASSERT_EQ(places().size(), 37U);
  // A long name everywhere makes the labels compete for room. The list is made once, before the
  // first change, so the places must outlive the updates that hold() sets off.
  for (const RTSLocation* place : places()) hold(place->place.id().c_str(), "x", "Maximiliana the Great");
  for (auto [width, height] : {std::pair{1920, 1080}, {1440, 960}}) {
    game.platform.window->resize(width, height);
    for (float steps : {0.f, 60.f, -9.f, -60.f}) {
      zoomTo(steps);
      for (const RTSLocation* place : places()) {
        SCOPED_TRACE(place->place.getLocationName() + " at " + std::to_string(map().camera.halfHeight));
        map().camera.centre = place->at;  // as near to the middle as the map's edge allows
        // One step, so that the places are laid out for the new centre before their boxes are
        // read.
        game.hand.advance(Platform::step);
        EXPECT_EQ(game.hand.whyNot(*place), "");
        expectRoomFor(*place, places());
      }
    }
  }
}

TEST_F(RTSMapTest, ItIsMovedByHand) {
  std::vector<std::string> pressed;
  map().locationPressed.connect([&](const std::string& id) { pressed.push_back(id); });
  const RTSLocation& throne = *map().location("Throne");
  game.hand.press(const_cast<RTSLocation&>(throne));
  EXPECT_EQ(pressed, std::vector<std::string>{"Throne"});
  // Raw events at chosen points, in place of the hand's own press on a node. A point 45 below the
  // dome's centre still counts as the place, while free ground reports an empty id.
  for (Point at : {throne.rect().centre() + Point{0, 45}, Point{5, 5}}) {
    game.hand.send({.kind = InputEvent::press, .at = at});
    game.hand.send({.kind = InputEvent::release, .at = at});
  }
  EXPECT_EQ(pressed, (std::vector<std::string>{"Throne", "Throne", ""})) << "its name, and free ground";
  pressed.clear();

  // A copy, because throne.rect() follows the camera.
  const Box before = throne.rect();
  game.hand.drag(before.centre(), before.centre() + Point{100, 50});  // from a place, too
  EXPECT_NEAR(throne.rect().x - before.x, 100, 2);
  EXPECT_NEAR(throne.rect().y - before.y, 50, 2);
  EXPECT_TRUE(pressed.empty()) << "a drag is no press";

  // Two fingers, from 100 units apart to 200.
  const float size = map().camera.halfHeight;
  const Point middle{480, 180};
  for (int finger : {0, 1})
    game.hand.send(
        {.kind = InputEvent::press, .at = middle + Point{finger ? 50.f : -50.f, 0}, .touch = finger});
  // The fingers move in turn, 5 units at a time, as real touches arrive. Spreading them shows less
  // of the map, so the half-height must fall.
  for (float apart = 50; apart <= 100; apart += 5)
    for (int finger : {0, 1})
      game.hand.send(
          {.kind = InputEvent::move, .at = middle + Point{finger ? apart : -apart, 0}, .touch = finger});
  for (int finger : {0, 1})
    game.hand.send(
        {.kind = InputEvent::release, .at = middle + Point{finger ? 100.f : -100, 0}, .touch = finger});
  game.hand.advance(2);
  EXPECT_LT(map().camera.halfHeight, size - 100);

  const Point centre = map().camera.centre;
  // The key acts for as long as it is down, here half a second, and moves the map sideways only.
  game.hand.send({.kind = InputEvent::keyDown, .key = Key::right});
  game.hand.advance(0.5);
  game.hand.send({.kind = InputEvent::keyUp, .key = Key::right});
  EXPECT_GT(map().camera.centre.x, centre.x + 100);
  EXPECT_EQ(map().camera.centre.y, centre.y);
}

TEST_F(RTSMapTest, ShowsWhatChanges) {
  const RTSLocation& throne = *map().location("Throne");
  // Compares whole captions of the place's direct children, so markup in a name must come through
  // unchanged.
  auto says = [&](std::string_view words) {
    return std::ranges::any_of(throne.children(), [&](Node* node) { return node->caption() == words; });
  };
  putAt(arena(), "cities.Throne.ownerInfo", BSONObject::obj());
  i.worldMap.placeChanged("Throne");
  EXPECT_TRUE(says("Free"));
  hold("Throne", "x", "<color=#FF0000>");
  EXPECT_TRUE(says("<color=#FF0000>")) << "as typed";
  EXPECT_FALSE(game.hand.seek<Strike>()) << "it was free";
  hold("Throne", "y", "Cleo");
  EXPECT_TRUE(game.hand.seek<Strike>());
  EXPECT_TRUE(says("Cleo"));

  // Both kinds of record go: the Throne's state in the arena, and rally1 from the settings. The
  // first place stays on the map, the second vanishes, hence 36 of 37. The empty id refreshes all
  // places at once.
  arena()["cities"].RemoveField("Throne");
  i.d.db["gameSettings"]["RTSLocations"].RemoveField("rally1");
  i.worldMap.placeChanged("");
  EXPECT_TRUE(says("Throne")) << "without a record, too";
  EXPECT_EQ(places().size(), 36U);
}

TEST_F(RTSMapTest, MarksWhereHisTroopsStandAndWhatHePressed) {
  RTSLocation &rally = const_cast<RTSLocation&>(*map().location("rally2")),
              &throne = const_cast<RTSLocation&>(*map().location("Throne"));
  auto troops = [](const RTSLocation& place) {
    for (const Node* node : place.children())
      if (auto* image = dynamic_cast<const Image*>(node); image && image->shown()) return image->name();
    return std::string();
  };
  auto stand = [&](const char* units) {
    putAt(arena(), "player.cities.#.deployData.units", BSONObject(units), "rally2");
    i.worldMap.placeChanged("rally2");
  };
  EXPECT_EQ(troops(rally), "");
  // One picture stands for the whole force: the 19 Galleys, not the 2 Spearmen. A unit with a
  // count of 0 gives no picture, even though its record is there.
  stand(R"({"Spearman": {"own": 2}, "Galley": {"own": 19}})");
  EXPECT_EQ(troops(rally), "Galley");
  EXPECT_EQ(troops(throne), "");
  stand(R"({"Galley": {"own": 0}})");
  EXPECT_EQ(troops(rally), "");

  // Pressing the second place must also take the ring from the first.
  for (RTSLocation* place : {&rally, &throne}) {
    map().camera.centre = place->at;
    game.hand.advance(0.1);
    game.hand.press(*place);
    EXPECT_EQ(rally.isRinged, place == &rally);
    EXPECT_EQ(throne.isRinged, place == &throne);
  }
}

TEST_F(RTSMapTest, HisTroopsAreShownAsHisAndAsHisKingStrengthensThem) {
  putAt(i.d.db, "interact.ubid", "b");
  i.d.db["brotherhood"] = BSONObject{{"brotherhoodName", "Wall"}, {"brotherhoodIcon", "bro1"}};
  // The points come from the settings' own entry for level 5, so the test holds if the thresholds
  // are changed.
  i.d.db["playerInfo"]["vip"]["currentPoints"] = FieldView(i.d.db)["gameSettings"]["vip"]["v5"]["points"];
  i.d.db["playerInfo"]["equipmentBuff"] = BSONObject{{"cavalryAtk", 10}};
  // This 50 must leave no trace in the window. The +100 expected below is the equipment's 10
  // percent of an attack of 1000, and Bo's horsemen, with the same figures, are looked for as a
  // plain 1,000.
  i.bm.cityBuff["cavalry"].atk = 50;
  const BSONObject horsemen(R"({"Horseman":{"unitType":"cavalry","unitPhase":1,"own":7,"atk":1000}})");
  putAt(arena(), "player.cities.#.deployData.units", horsemen, "rally2");
  putAt(arena(), "brotherhood.cities.#.deployData.x", BSONObject{{"username", "Bo"}, {"units", horsemen}},
        "rally2");
  i.shell.open<RTSLocationInfo>("rally2");
  game.hand.advance(0.3);
  for (const char* seen : {"Wall", "VIP 5", "1,000 +100", "Bo", "1,000"})
    EXPECT_TRUE(game.hand.sees("RTSLocationInfo/" + std::string(seen))) << seen << game.hand.screen();
}

TEST_F(RTSMapTest, EachMarchHasOneLineAsLongAsItIsKnown) {
  // The arena may come with marches of its own; they are cleared so that the counts below are
  // exact.
  for (auto [id, city] : Field(arena()["cities"])) city["marchData"] = BSONObject::obj();
  i.worldMap.placeChanged("");
  ASSERT_EQ(map().lines().count(), 0U);
  auto march = [&](const char* from) {
    return BSONObject{{"sourceCity", from},
                      {"targetCity", "Throne"},
                      {"startTime", i.d.serverTime},
                      {"channelMarchEnd", i.d.serverTime + 60'000},
                      {"units", BSONObject::obj()}};
  };
  // m1 is recorded twice, under the player and under the city, yet gets one line. m3 starts from a
  // city that does not exist and gets none. With m2 that makes two lines.
  putAt(arena(), "player.cities.Throne.marchData.m1", march("rally1"));
  putAt(arena(), "cities.Throne.marchData.m1", march("rally1"));
  putAt(arena(), "cities.Throne.marchData.m2", march("rally2"));
  putAt(arena(), "cities.Throne.marchData.m3", march("nowhere"));
  i.worldMap.placeChanged("Throne");
  EXPECT_EQ(map().lines().count(), 2U);
  // The marches last 60 seconds, so they are still under way here, and the lines are painted once
  // before one is taken away.
  game.hand.advance(1);
  game.platform.paint();
  Field(arena()["cities"]["Throne"]["marchData"]).RemoveField("m2");
  i.worldMap.placeChanged("Throne");
  EXPECT_EQ(map().lines().count(), 1U);
}

TEST_F(RTSMapTest, AllThatAHolderSaysCanBeRead) {
  std::string memo;
  for (int n = 0; n < 60; ++n) memo += "Beware! ";
  hold("Throne", "x", "Cleo");
  arena()["cities"]["Throne"]["memo"] = memo;
  i.shell.open<RTSLocationInfo>("Throne");
  game.hand.advance(0.3);
  Text& words = game.hand.find<Text>("RTSLocationInfo/" + memo);
  EXPECT_FALSE(words.cutOff());
  // The words must sit two levels below a ScrollView, or this cast throws.
  auto& view = dynamic_cast<ScrollView&>(*words.parent()->parent());
  game.hand.wheel(view, -100);
  game.hand.advance(1);
  // Scrolled as far as it goes, the end of the text has to be inside the view; otherwise the last
  // words could not be reached.
  EXPECT_LE(words.rect().bottom(), view.rect().bottom() + 1);
}

// Five minutes pass while his line is silent. Who comes later has fetched everything.
TEST_F(RTSMapTest, AfterASilentLineHisMapIsAsThoseOfOthers) {
  // SetUp switched the updates off, but this test is about them.
  i.enableRTSUpdate = true;
  TestFolder elsewhere;
  PlayedGame other(server, elsewhere.path);
  ASSERT_TRUE(other.signIn(logsIn("Cleo")));
  server.type("hush map 600");
  game.hand.advance(1);  // what was on its way has come
  const BSONObject before = arena()["cities"];
  server.type("time +5m");
  game.hand.pass(60);
  server.type("hush map 0");
  other.engine().shell.enterRTS("world1");
  ASSERT_TRUE(PlayedGame::soon([&] { return other.engine().rtsArenaData.HasField("world1"); }));
  EXPECT_TRUE(PlayedGame::soon([&] {
    // The first condition rules out a match in which nothing has happened. Both arenas are read
    // anew at each try, since either may still be changing.
    return arena()["cities"] != before &&
           arena()["cities"] == other.engine().rtsArenaData["world1"]["cities"];
  }));
}

}  // namespace
