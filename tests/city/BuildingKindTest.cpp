// What holds for all kinds of buildings.
#include "tests/city/TestCity.h"

namespace {

// Walks tables of building kinds through a fresh TestCity and compares the data that results. The
// first test clears a kind away, creates buildings of it until the city refuses, then lets ten
// seconds pass so that they reach level 1 and their caps, prestige, messages and sync marks can be
// read. The other two ask a kind for its picture at a level, and a building of the grown example
// for its production, storage and share.
TEST(BuildingKinds, AreBuiltUpToTheAllowanceAndGiveWhatTheyPromise) {
  const struct {
    const BuildingKind& kind;
    Value allowed;  // at palace level 5
    std::string_view path = {};
    // Both are read at path: before once the old buildings are gone, after when the new ones are
    // finished. Two treasuries lift 50,000 to 70,000, so each adds 10,000, while a palace sets its
    // cap anew, here from 100,000 down to 20,000.
    Value before = 0, after = 0;  // with all of them at level 1
    std::string_view record = {};
  } cases[] = {
      {kind::palace, 1, "playerInfo.timeSand.maxPoints", 100'000, 20'000},
      {kind::evolutionLab, 1, "playerInfo.civilizationRes.maxPoints", 5000, 5000},
      {kind::bank, 2, "", 0, 0, R"({"printing":false,"harvestTime":0,"harvestMoney":0,"auto":100})"},
      {kind::treasury, 2, "playerInfo.money.maxPoints", 50'000, 70'000},
      {kind::factory, 3, "", 0, 0, R"({"auto":100})"},
      {kind::warehouse, 2, "playerInfo.material.maxPoints", 50'000, 70'000},
      {kind::barrack, 1, "units.heavyInfantry.price", 0, 110,
       R"({"training":false,"trainingType":"","trainingAmount":0,"harvestTime":0,"maxUnitQuene":20})"},
      {kind::camp, 3, "playerInfo.maxPopulation", 0, 300},
      {kind::blackSuite, 1, "", 0, 0,
       R"({"training":false,"currentAmount":0,"marching":false,"marchUntil":0})"},
      {kind::cemetery, 1, "", 0, 0, R"({"summoning":false,"harvestTime":0,"summonUntil":0,"totalLoot":0})"},
      {kind::foreignMinistry, 1},
      {kind::intelligence, 1},
  };
  // A kind that is added without a row here fails at this line.
  EXPECT_EQ(std::size(cases), allBuildingKinds().size());
  for (const auto& [kind, allowed, path, before, after, record] : cases) {
    SCOPED_TRACE(kind.name);
    TestCity game;
    City& city = game.city;
    city.directUpgardePalaceToLv(5);
    for (const Building& old : city.buildings())
      if (old.kind() == kind) city[old.id()].remove();
    // Read after the palace was raised, because raising it gives prestige too.
    Value prestige = game.at("playerInfo.prestige").GetNumber();
    if (!path.empty()) {
      EXPECT_EQ(game.at(path), before);
    }
    // Empties the marks, so that the next take() shows only what creating the buildings marked.
    game.i.sync.take();
    std::vector<std::string> told;
    city.changed.connect([&](const BuildingChange& change) {
      told.push_back(std::string(change.kind.name) + ' ' + change.id + ' ' + std::to_string(change.what) +
                     std::to_string(change.lv));
    });

    std::vector<Building> built;
    // Goes on until the first refusal. The 10 only keeps the loop finite if the limit should fail;
    // the largest allowance here is 3.
    while (built.size() < 10) {
      if (Building next = city.create(kind, freePlace(city, kind).value()))
        built.push_back(next);
      else
        break;
    }
    // Has to stop the test on failure, since built[0] and built.back() are used below.
    ASSERT_EQ(built.size(), allowed);
    EXPECT_EQ(game.at("buildings." + kind.key("Nr")), allowed);
    EXPECT_TRUE(game.i.sync.take().refreshKeys.contains("Buildings"));
    for (auto [name, value] : BSONObject(record.empty() ? "{}" : record))
      EXPECT_EQ(built[0].record()[name], value);

    // Building takes ten seconds: after 9.9 the level is still 0, and the last tenth completes it.
    game.pass(9.9);
    EXPECT_EQ(built[0].lv(), 0);
    EXPECT_TRUE(built[0].isUpgrading());
    game.pass(0.1);
    for (const Building& building : built) {
      EXPECT_EQ(building.lv(), 1);
      EXPECT_FALSE(building.isUpgrading());
    }
    // Still 1 where three were built, so it is no sum of their levels.
    EXPECT_EQ(game.at("buildings." + kind.key("Lv")), 1);
    EXPECT_EQ(game.at("playerInfo.prestige"), prestige + 20 * allowed);
    if (!path.empty()) {
      EXPECT_EQ(game.at(path), after);
    }
    EXPECT_TRUE(game.i.sync.marked().refreshKeys.contains("Buildings"));
    EXPECT_EQ(told.size(), 2 * allowed);
    // The ending "11" is the value 1 of what, followed by level 1.
    EXPECT_EQ(told.back(), std::string(kind.name) + ' ' + built.back().id() + " 11");
    EXPECT_EQ(game.platform.log.errors(), 0);
  }
}

TEST(BuildingKinds, LookLikeTheirLevel) {
  const struct {
    const BuildingKind& kind;
    Value lv;
    std::string_view picture;
  } cases[] = {
      {kind::palace, 0, "palace1"},
      {kind::palace, 2, "palace1"},
      {kind::palace, 3, "palace2"},
      {kind::palace, 9, "palace6"},
      {kind::palace, 40, "palace6"},
      {kind::bank, 11, "bank2"},
      {kind::bank, 12, "bank3"},
      {kind::evolutionLab, 16, "evolutionLab4"},
      {kind::intelligence, 1, "intelligence1"},
      {kind::intelligence, 2, "intelligence2"},
      {kind::foreignMinistry, 15, "foreignMinistry3"},
  };
  // Level 0 already has the first picture, and a level beyond the last picture keeps it, as palace
  // 9 and 40 show.
  for (const auto& [kind, lv, picture] : cases) EXPECT_EQ(kind.picture(lv), picture) << lv;

  TestCity game;
  for (const BuildingKind* kind : allBuildingKinds())
    for (Value lv = 0; lv <= 22; ++lv)
      EXPECT_TRUE(game.platform.pictures.find(kind->picture(lv))) << kind->picture(lv);
}

TEST(BuildingKinds, TellWhatTheyGive) {
  const struct {
    const BuildingKind& kind;
    Value production, storage;
    float share;
    std::string_view field;
  } cases[] = {
      {kind::palace, 5 * 3600 * 3, 100'000, 0.5f,
       "maxTimeSand"},  // a boost makes three times as much time sand
      {kind::bank, 220 * 60, 0, 220 / 1680.f, "auto"},
      {kind::treasury, 0, 37'000, 37'000 / 1'500'000.f, "maxMoney"},
      {kind::blackSuite, 0, 15, 0.3f, "maxSpies"},
      {kind::intelligence, 0, 0, 0, ""},
  };
  TestCity game("grown");
  game.i.d.db["playerInfo"]["timeSand"]["doubleUntil"] = RulesGame::now;
  for (const auto& [kind, production, storage, share, field] : cases) {
    SCOPED_TRACE(kind.name);
    Building building = game.city.find(kind);
    EXPECT_EQ(building.production(), production);
    EXPECT_EQ(building.storage(), storage);
    // The share is what the building gives divided by a full amount: 15 spies at 0.3 means that 50
    // would fill the bar.
    EXPECT_FLOAT_EQ(building.share(field), share);
  }
}

}  // namespace
