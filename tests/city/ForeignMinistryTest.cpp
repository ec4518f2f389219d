// The alchemy of a brotherhood.
#include "city/ForeignMinistry.h"

#include "tests/city/TestCity.h"

namespace {

TEST(ForeignMinistry, PrintsATenthOfWhatTheBrotherhoodHas) {
  TestCity game;
  game.i.d.db["brotherhood"] = BSONObject{{"money", 1000}, {"reserve", 1200}};
  Field brotherhood = game.i.d.db["brotherhood"];
  game.i.d.db["interact"]["ubid"] = "b1";
  EXPECT_FALSE(printMoney(game.i)) << "the reserve stays";
  brotherhood["reserve"] = 800;
  game.i.d.db["interact"]["ubid"] = "";
  EXPECT_FALSE(printMoney(game.i)) << "it is not his any more";
  game.i.d.db["interact"]["ubid"] = "b1";

  // Each round adds a tenth of the money then held: 1000 + 100 = 1100, then 1100 + 110 = 1210. A
  // second printMoney is refused while a print is running, so the harvest has to come before the
  // next round.
  for (Value money : {1100, 1210}) {
    EXPECT_FALSE(checkHarvest(game.i));
    EXPECT_TRUE(printMoney(game.i));
    EXPECT_FALSE(printMoney(game.i));
    Value left = brotherhood["harvestTime"].GetNumber() - game.i.d.serverTime;
    EXPECT_GE(left, 5000);
    EXPECT_LT(left, 10'000);
    // One millisecond short of harvestTime nothing is paid; at harvestTime itself it is.
    game.i.d.serverTime += left - 1;
    EXPECT_FALSE(checkHarvest(game.i));
    ++game.i.d.serverTime;
    EXPECT_TRUE(checkHarvest(game.i));
    EXPECT_EQ(brotherhood["money"], money);
  }
}

}  // namespace
