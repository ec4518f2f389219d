// What a city tells those who spy on it.
#include "city/Intelligence.h"

#include "tests/city/TestCity.h"

namespace {

TEST(Intelligence, KeepsARecordOfTheCity) {
  TestCity game;
  // Asking empties the list of keys to refresh, so each call tells only of what was marked since
  // the last one.
  auto isMarked = [&] { return std::ranges::count(game.i.sync.take().refreshKeys, "Intel") == 1; };
  game.own(good::palaceLevel, 5);
  updateLocalInfo(game.i);
  EXPECT_EQ(game.at("intel").Count(), 0) << "there is nobody to write it";

  Field units = game.i.d.db["units"];
  units["lightInfantry"].Merge(BSONObject{{"own", 100}, {"atk", 20}});
  units["cavalry"].Merge(BSONObject{{"own", 50}, {"atk", 40}});
  units["navy"].Merge(BSONObject{{"own", 10}, {"health", 100}, {"armor", 100}});
  game.i.d.db["battles"].Merge(BSONObject{{"lootMoney", 1001}});
  game.i.d.db["strategies"]["FireStorm"] = BSONObject{{"valid", 1}};
  game.i.d.db["buff"]["FogofWar"] = BSONObject{{"valid", 1}};
  // Drops the marks left by the setup, so that the next answer speaks for the new building alone.
  isMarked();
  Building intelligence = game.city.create(kind::intelligence, {-400, -300});
  ASSERT_TRUE(intelligence);
  intelligence.complete();
  EXPECT_TRUE(isMarked());
  // The attack is 100 * 20 + 50 * 40 = 4000, and fakeAtk is 1.3 times that. fakeMoneyLoot is seven
  // tenths of 1001 without the fraction. WaterBait was not set above and is told as 0 rather than
  // left out.
  for (auto [name, value] : std::initializer_list<std::pair<const char*, Value>>{{"intelligenceLv", 1},
                                                                                 {"realAtk", 4000},
                                                                                 {"fakeAtk", 5200},
                                                                                 {"realDef", 1500},
                                                                                 {"fakeDef", 1949},
                                                                                 {"fakeMoneyLoot", 700},
                                                                                 {"isFireStorm", 1},
                                                                                 {"isWaterBait", 0},
                                                                                 {"isFogofWar", 1}})
    EXPECT_EQ(game.at("intel")[name], value) << name;
  EXPECT_EQ(game.at("intel").Count(), 30);

  // It is told again when something has changed.
  units["cavalry"]["own"] = 5'000'000'000;
  // The record is renewed after 30 seconds, not at the moment of the change, so after 29 it still
  // shows the old army.
  game.pass(29);
  EXPECT_EQ(game.at("intel.realAtk"), 4000);
  game.pass(1);
  // 2000 + 5'000'000'000 * 40: neither the count nor the product fits into 32 bits.
  EXPECT_EQ(game.at("intel.realAtk"), 200'000'002'000) << "however large the army is";
  EXPECT_TRUE(isMarked());
  // Another 30 seconds without a change mark nothing.
  game.pass(30);
  EXPECT_FALSE(isMarked());
}

}  // namespace
