/*
 * Measures how far a hundred heavyInfantry get on an expedition. Each run sends them against five
 * made armies worth 10 to 30 percent of the player's maxPoints, and whoever survives one battle
 * fights the next. The average number of victories must lie between 2.5 and 4.7 of 5.
 */
#include "server/MadeOpponents.h"

#include "combat/Encounter.h"
#include "server/Realm.h"
#include "server/Versions.h"
#include "tests/shared/TestServer.h"

namespace {

// A hundred Spearmen of the example player against five armies, each stronger than the last.
TEST(MadeOpponents, OfAnExpeditionAreBeatenByThreesAndFours) {
  constexpr int kRuns = 100;
  TestServer server;
  const double beaten = server.with([](Realm& realm) {
    BSONObject attacker = realm.tables["players"]["grown"]["player"], settings = gameSettings(realm);
    const Value store = attacker["playerInfo"]["money"]["maxPoints"].GetNumber();
    int won = 0;
    for (int run = 0; run < kRuns; ++run) {
      // The attacker is kept from run to run, so his losses are made good here, and all other
      // types are set to zero.
      for (std::string_view type : kUnitTypes)
        attacker["units"][type]["own"] = type == "heavyInfantry" ? 100 : 0;
      for (Value percent : {10, 15, 20, 25, 30}) {
        BSONObject opponent = makeOpponent(realm, recruit(realm, 8), store * percent / 100);
        Encounter encounter{.mode = battle::expedition,
                            .attacker = attacker,
                            .defender = opponent,
                            .gameSettings = settings,
                            .unitTable = realm.tables["Units"],
                            .now = realm.time.now()};
        Battle::Result result = prepareBattle(encounter).fight(realm.random);
        // No stars is a defeat: it ends the run and isn't counted.
        if (result.stars == 0) break;
        ++won;
        attacker["units"]["heavyInfantry"]["own"] = result.attacker.legions()[0].left();
      }
    }
    // Divided as a double: 370 victories in 100 runs are 3.7, not 3.
    return static_cast<double>(won) / kRuns;
  });
  EXPECT_GT(beaten, 2.5);
  EXPECT_LT(beaten, 4.7);
}

}  // namespace
