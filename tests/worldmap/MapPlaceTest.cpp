// What the player reads of places and positions.
#include "worldmap/MapPlace.h"

#include <gtest/gtest.h>

#include "core/Cities.h"
#include "storage/LngManager.h"
#include "tests/core/RulesGame.h"
#include "tests/shared/Tables.h"
#include "worldmap/Positions.h"

namespace {

using Side = MapPlace::Side;

struct MapPlaceTest : testing::Test {
  RulesGame game{R"({
    "interact": {"ubid": "b"}, "brotherhood": {"members": {"bo": {}}}, "playerInfo": {"uuid": "me", "nation": "FR"},
    "gameSettings": {
      "RTSLocations": {"A": {"co": "FR"}, "rally1": {}}, "RTSControl": {"resBuffBase": 300, "honorBuffBase": 3},
      "RTSPositions": {"king": {"money": 10, "atk": 10}, "marshal": {"atk": 110}}}})"};

  void show(const std::string& cityRecord) {
    game.i.activeUAID = "world1";
    game.i.rtsArenaData["world1"] = BSONObject(R"({"cities":{"A":)" + cityRecord + "}}");
  }
  // It is made from game and so has to be declared after it. The tests ask this one object again
  // after each show, so it must look the record up at every question and keep nothing of the
  // former one.
  MapPlace place{game.i, "A"};
};

TEST_F(MapPlaceTest, TellsWhoseItIs) {
  const std::string me = game.i.d.uuid;
  // The holder decides before the fights do. In the third row a brother's place is blue though
  // strangers fight there, and in the fourth a stranger's place stays white though bo, a brother,
  // fights for it. Without a holder the fighters count, and the player himself goes before a
  // brother, red before blue. A fight alone gives nothing to defend.
  struct {
    std::string record, colour;
    bool toDefend;
  } cases[] = {
      {R"({"ownerInfo":{}})", "white", false},
      {R"({"ownerInfo":{"uuid":")" + me + R"("}})", "green", true},
      {R"({"ownerInfo":{"uuid":"x","ubid":"b"},"battleKeys":{"x:y":{}}})", "blue", true},
      {R"({"ownerInfo":{"uuid":"x","ubid":"c"},"battleKeys":{"x:bo":{}}})", "white", false},
      {R"({"battleKeys":{"x:y":{},"x:bo":{}}})", "blue", false},
      {R"({"battleKeys":{"x:bo":{},"y:)" + me + R"(":{}}})", "red", false},
      {R"({"battleKeys":{"x:y":{}}})", "white", false},
  };
  // With an empty id the rows about himself would be about nobody.
  ASSERT_FALSE(me.empty());
  for (const auto& one : cases) {
    show(one.record);
    EXPECT_EQ(place.domeColour(), one.colour) << one.record;
    EXPECT_EQ(place.isToDefend(), one.toDefend) << one.record;
  }
  EXPECT_TRUE(place);
  EXPECT_FALSE(MapPlace(game.i, "nowhere"));
  EXPECT_TRUE(MapPlace(game.i, "rally1").isRally());
}

TEST_F(MapPlaceTest, TellsWhatItBringsAndHowHardItIsToTake) {
  // What is left is divided by the base of its kind: 1000 / 300 is told as 3 for money, without
  // the fraction, and 10 / 3 as 3.333 for honour. An attack bonus is a percentage as it stands,
  // and an unknown kind gives an empty text.
  std::pair<const char*, std::string> bonuses[] = {
      {R"({"buffType":"money","resLeft":1000})", "+3 /" + game.i.lng.getText("Min")},
      {R"({"buffType":"honor","resLeft":10})", "+3.333 /" + game.i.lng.getText("Min")},
      {R"({"buffType":"atk","buffNr":10})", game.i.lng.getText("atk") + " +10%"},
      {R"({"buffType":"gem"})", ""}};
  for (const auto& [record, text] : bonuses) {
    show(record);
    EXPECT_EQ(place.bonus(), text);
  }
  std::pair<const char*, int> stars[] = {{"{}", 0},
                                         {R"({"deployTotal":2})", 1},
                                         {R"({"deployTotal":3,"battleKeys":{"x:y":{}}})", 3},
                                         {R"({"deployTotal":30})", 5}};
  for (auto [record, lit] : stars) {
    show(record);
    EXPECT_EQ(place.attackStars(), lit) << record;
  }
}

// Settings may leave out where places lie.
TEST_F(MapPlaceTest, ACityLiesWhereTheWorldHasIt) {
  game.i.cities.set({.citiesHash = serverTable("cities/citiesHash"),
                     .countryCapitalMap = serverTable("cities/countryCapitalMap")});
  const BSONObject ours = serverTable("gameSettings")["RTSLocations"];
  Field places = game.i.d.db["gameSettings"]["RTSLocations"];
  places.Set(ours);
  std::map<std::string, Point> at;
  // The places are measured while the settings still tell x and y. Then both are taken out of the
  // game's settings, and the world's own data have to give the same points again, to within 1.5.
  for (auto [id, place] : FieldView(ours)) at[id] = MapPlace(game.i, id).onMap();
  for (auto [id, place] : places)
    for (const char* told : {"x", "y"}) place.RemoveField(told);
  auto apart = [](Point a, Point b) { return std::hypot(a.x - b.x, a.y - b.y); };
  for (const auto& [id, point] : at) EXPECT_LT(apart(MapPlace(game.i, id).onMap(), point), 1.5) << id;

  // Others stand beside the capital of their nation, or the throne.
  const Point wellington = MapPlace(game.i, game.i.cities.countryCapitalMap["NZ"].text()).onMap();
  // Each fort joins the places that the next one is compared with, so the four have to keep apart
  // from one another as well as from the cities.
  for (const char* id : {"fort1", "fort2", "fort3", "fort4"}) {
    places[id] = BSONObject{{"co", "NZ"}};
    const Point fort = MapPlace(game.i, id).onMap();
    EXPECT_LT(apart(fort, wellington), 600) << id;
    EXPECT_TRUE((Box{-2048, -1024, 4096, 2048}.holds(fort))) << id;
    for (const auto& [other, point] : at) EXPECT_GT(apart(fort, point), 40) << id << " and " << other;
    at[id] = fort;
  }
  places["camp1"] = BSONObject{{"co", ""}};
  EXPECT_LT(apart(MapPlace(game.i, "camp1").onMap(), at["Throne"]), 400);
}

TEST_F(MapPlaceTest, PositionsFollowTheStanding) {
  const std::string me = game.i.d.uuid;
  game.i.activeUAID = "world1";
  game.i.rtsArenaData["world1"] = BSONObject(R"({"thrones":{"World":[{"uuid":"x"},{"uuid":")" + me +
                                             R"("},{"uuid":"y"}],"FR":[{"uuid":")" + me + R"("}]}})");
  // The two positions go to the first two of a list in the order of the settings: x is king, he is
  // marshal, and y is left as a candidate. In FR he stands alone and is king, so nobody is marshal
  // there. His 10 of money come from FR, since a marshal brings none.
  Positions positions(game.i);
  ASSERT_EQ(positions.under("World").size(), 2U);
  EXPECT_EQ(positions.under("World")[0].holder["uuid"], "x");
  EXPECT_FALSE(positions.under("FR")[1].holder);
  ASSERT_EQ(positions.candidates("World").size(), 1U);
  EXPECT_EQ(positions.candidates("World")[0]["uuid"], "y");
  ASSERT_EQ(positions.own().size(), 2U);
  EXPECT_EQ(positions.own()[0].positionKey, "marshal");
  EXPECT_EQ(positions.total("money"), 10);
  auto text = [&](const char* key) { return game.i.lng.getText(key); };
  EXPECT_EQ(positions.getRTSPositionDesc("king"), text("MoneyBonus") + " +10% " + text("AtkBonus") + " +10%");
  // A number past 100 is told as a loss: 100 - 110 = -10.
  EXPECT_EQ(positions.getRTSPositionDesc("marshal"), text("AtkBonus") + " -10%");
}

}  // namespace
