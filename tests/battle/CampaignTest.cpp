/*
 * Measures how hard the campaign's battles are and checks when the campaign opens and closes. For
 * the first, campaignArmy turns an entry of the server's table into an army, meet and
 * prepareBattle set it against an attacker, and the prepared battle is fought hundreds of times,
 * so that shares are judged and not single results. The other tests use small tables written by
 * hand, or set the player's record and ask the rules directly. There the daily limit is followed
 * from the last battle through the countdown to its purchase with gems.
 */
#include "battle/Campaign.h"

#include "combat/Army.h"
#include "combat/CampaignArmy.h"
#include "core/GemPrices.h"
#include "core/GemUsage.h"
#include "tests/combat/Examples.h"
#include "tests/core/RulesGame.h"
#include "tests/shared/Tables.h"

namespace {

// Averages over the battles of one call of fight, both as shares between 0 and 1.
struct Outcome {
  double best = 0;  // in how many of the battles there were three stars
  double lost = 0;  // of the attacker's army
};

struct CampaignTest : testing::Test, Examples {
  BSONObject campaigns = serverTable("Campaigns");
  // A fixed seed in a fixture made anew for each test, so the shares are the same in each run. A
  // change in the number or order of the battles changes them.
  Random random{7};

  // His own attributes, and the kinds of units of that battle, three times as many.
  Outcome fight(const std::string& first, const std::string& battle) {
    constexpr int kTimes = 200;
    // first decides what the attacker brings and battle whom he meets, so one army can be measured
    // against two defenders.
    BSONObject attacker = grown, theirs = campaignArmy(campaigns, first);
    for (std::string_view type : kUnitTypes) {
      for (const char* kind : {"unitPhase", "atk", "health"})
        attacker["units"][type][kind] = theirs["units"][type][kind];
      attacker["units"][type]["own"] = 3 * theirs["units"][type]["own"].GetNumber();
    }
    BSONObject defender = campaignArmy(campaigns, battle);
    // Prepared once and fought again and again, the battles differing by what random gives them.
    Battle prepared = prepareBattle(meet(attacker, defender, battle::campaign));
    Outcome outcome;
    for (int n = 0; n < kTimes; ++n) {
      Battle::Result result = prepared.fight(random);
      // Each battle adds its part at once, so 150 of 200 with three stars come to about 0.75.
      outcome.best += (result.stars == 3 ? 1. : 0.) / kTimes;
      outcome.lost += static_cast<double>(result.attacker.lostPart()) / kTimes;
    }
    return outcome;
  }
};

TEST_F(CampaignTest, EveryLevelCanBeWon) {
  // Two battles for each of the twenty levels. The loop counts on battles[0] being the easier one.
  ASSERT_EQ(campaigns.Count(), 40);
  for (Value level = 1; level <= 20; ++level) {
    auto battles = campaignBattles(campaigns, level);
    ASSERT_EQ(battles.size(), 2U) << level;
    // The same attacker in both, so the difference between easy and hard lies in the defender
    // alone.
    Outcome easy = fight(battles[0], battles[0]), hard = fight(battles[0], battles[1]);
    SCOPED_TRACE(testing::Message() << "level " << level << ": " << easy.best << " for " << easy.lost << ", "
                                    << hard.best << " for " << hard.lost);
    // The first level may be harder, with three stars in half of the battles instead of three
    // quarters.
    EXPECT_GT(easy.best, level == 1 ? 0.5 : 0.75);
    EXPECT_LT(easy.lost, 0.12);
    EXPECT_GT(hard.best, 0.1);
    EXPECT_LT(hard.best, easy.best);
    EXPECT_LT(hard.lost, 0.22);
  }
}

// The guide leaves him fifteen swordsmen, and a quest sends him to the barracks' second level.
TEST_F(CampaignTest, ABeginnerCanWin) {
  BSONObject beginner = settledPlayer();
  beginner["units"]["heavyInfantry"].Merge(BSONObject{{"unitPhase", 1},
                                                      {"own", 15},
                                                      {"atk", unitTable["Swordsman"]["atk"]},
                                                      {"health", unitTable["Swordsman"]["health"]}});
  for (auto [battle, least] : {std::pair("battle0", 90), {"battle1", 75}, {"battle2", 75}, {"battle3", 40}}) {
    BSONObject defender = campaignArmy(campaigns, battle);
    Battle prepared = prepareBattle(meet(beginner, defender, battle::campaign));
    int won = 0;
    // Any victory counts here, even with one star.
    for (int n = 0; n < 1000; ++n) won += prepared.fight(random).stars > 0;
    // least is a percentage and there are 1,000 battles, so 90 asks for more than 900 victories.
    EXPECT_GT(won, 10 * least) << battle;
  }
}

TEST_F(CampaignTest, ALevelWithoutBattlesHasThoseBelowIt) {
  using Battles = std::vector<std::string>;
  // Levels 2 and 4 to 19 have no battle of their own, battle3 is a number where an object belongs,
  // and battle6 lies one level above the last.
  BSONObject some(R"({"battle1":{"unlockBarrackLv":3},"battle2":{"unlockBarrackLv":1},"battle3":7,
                      "battle4":{"unlockBarrackLv":3},"battle5":{"unlockBarrackLv":20},
                      "battle6":{"unlockBarrackLv":21}})");
  EXPECT_EQ(campaignBattles(some, 0), Battles());
  EXPECT_EQ(campaignBattles(some, 2), Battles{"battle2"});
  EXPECT_EQ(campaignBattles(some, 9), (Battles{"battle1", "battle4"}));
  // Levels end at 20, so 22 is answered with battle5 and not with battle6, whose level is 21.
  EXPECT_EQ(campaignBattles(some, 22), Battles{"battle5"});
  EXPECT_EQ(campaignBattles({}, 5), Battles());
  EXPECT_FALSE(campaignArmy(some, "battle3"));
  // An entry without units still gives an army, one that is worth nothing, unlike battle3 above,
  // which gives none.
  EXPECT_EQ(calcArmyValue(campaignArmy(some, "battle2")["units"]), 0);
}

TEST_F(CampaignTest, TheLastBattleOfTheDayClosesItForADay) {
  grown["gameSettings"] = settings;
  grown["playerInfo"]["gem"] = 1000;
  grown["battles"]["aiBattleCount"] = 4;
  RulesGame game(grown.Print());
  DataEngine& i = game.i;
  EXPECT_EQ(getAICampaignChanceLeft(i), 1);
  // No battle is fought here: this only runs what follows one, with the time at which it is over.
  auto fight = [&](Value over) { attack::campaign.follow(i, BSONObject{{"validTimestamp", over}}); };
  fight(i.d.serverTime + 10 * kSecond);
  EXPECT_EQ(getAICampaignCountdown(i), 0);
  i.d.db["battles"]["aiBattleCount"] = 5;
  fight(i.d.serverTime - 25 * kHour);
  EXPECT_EQ(getAICampaignCountdown(i), 0) << "that day is over";
  i.d.db["battles"]["aiBattleCount"] = 5;
  fight(i.d.serverTime + 10 * kSecond);
  EXPECT_EQ(way::campaign.line(i), "0 / 5");
  // The ten seconds until the battle is over don't come on top: the countdown is 24 hours, not 24
  // hours and ten seconds.
  EXPECT_EQ(getAICampaignCountdown(i), 24 * kHour);
  EXPECT_EQ(attack::campaign.whyNot(i).key, "CampaignCD");

  i.d.serverTime += 23 * kHour;
  Value price = i.gemUsage.price("clearCampaignCD");
  EXPECT_EQ(price, calcTimeToGem(i, 2 * kHour));  // though one is left
  // gemRequest only notes the purchase with its price, and doGemUsage then pays and opens the
  // campaign. With nothing closed the request is refused, as the last one below shows.
  ASSERT_TRUE(i.gemUsage.gemRequest("clearCampaignCD", "GemRequestGeneral"));
  EXPECT_EQ(i.gemUsage.gemUsageInfo["price"], price);
  EXPECT_TRUE(i.gemUsage.doGemUsage());
  EXPECT_EQ(game.at("playerInfo.gem"), 1000 - price);
  EXPECT_FALSE(attack::campaign.whyNot(i));
  EXPECT_FALSE(i.gemUsage.gemRequest("clearCampaignCD", "GemRequestGeneral"));

  i.d.db["battles"]["aiBattleCount"] = 4;
  // Four battles are fought and three allowed. The campaign closes in follow, after a battle, and
  // not by comparing the two, so he may still attack.
  i.d.db["gameSettings"]["constControl"]["AI_MAXTIMES_PERDAY"] = 3;
  EXPECT_FALSE(attack::campaign.whyNot(i)) << "fewer are allowed now, and it never closed";
  // Five is above the limit of three and not equal to it, and that closes it as well.
  i.d.db["battles"]["aiBattleCount"] = 5;
  fight(i.d.serverTime + 10 * kSecond);
  EXPECT_EQ(getAICampaignCountdown(i), 24 * kHour);
}

TEST_F(CampaignTest, BattlesAreWonOneAfterTheOther) {
  // battle2 is open after the won battle1, though it names level 6 and the barracks have 5.
  // Battles 3 and 5 aren't in the list and stay locked, the latter even though battle4 is won.
  BSONObject player(R"({"buildings":{"barrackLv":5},"AI":{"battle1":{"won":1,"unlockBarrackLv":5},
                        "battle2":{"won":0,"unlockBarrackLv":6}, "battle4":{"won":1,"unlockBarrackLv":6}}})");
  for (auto [battle, status] : {std::pair(1, BattleStatus::won), std::pair(2, BattleStatus::available),
                                std::pair(3, BattleStatus::locked), std::pair(5, BattleStatus::locked)})
    EXPECT_EQ(getBattleStatus(player, battle), status) << battle;
}

}  // namespace
