// What the casino pays, drawn from a player's tree alone.
#include "shop/Bet.h"

#include <gtest/gtest.h>

#include "core/Path.h"
#include "shop/Payouts.h"
#include "tests/shared/Tables.h"

namespace {

constexpr Value kNow = 1'800'000'000'000;

// Each test gets a new player and a generator with the same seed, so the averages below come out
// alike in each run.
struct BetTest : testing::Test {
  BSONObject player = serverPlayer();
  Random random{7};

  BetTest() {
    player["bet"] = DataTree::obj();
    // Prices by the level of the barracks, with steps at 1, 4 and 10.
    player["gameSettings"]["betControl"] = BSONObject(
        R"({"goldControl":{"1":100,"4":1000,"10":5000},"gemControl":{"1":10},"goldTsThres":85,"gemTsThres":85})");
    player["buildings"]["barrackLv"] = 1;
  }

  // Draws and then adds stake and winnings to the totals in the player's tree, as the basis for
  // the next draw. Tests that need the totals to stand still call drawBet() themselves.
  BetResult place(const Bet& bet) {
    BetResult result = drawBet(player, bet, 0, kNow, random);
    const std::string totals = "bet." + std::string(bet.table.totals);
    numberAt(player, totals + ".inputSum").IncNumber(result.input);
    numberAt(player, totals + ".outputSum").IncNumber(result.output);
    return result;
  }
  // Winnings for each unit staked. At least one paid bet has to come first, or this divides by
  // zero.
  double returned(std::string_view totals) {
    FieldView sums = player["bet"][totals];
    return static_cast<double>(sums["outputSum"].GetNumber()) /
           static_cast<double>(sums["inputSum"].GetNumber());
  }
};

TEST_F(BetTest, PricesFollowTheBarracks) {
  // The highest step that is not above the level counts: 8 falls to step 4 and pays 1000. Level 0
  // lies below the first step and pays its price.
  for (auto [barrack, price] : {std::pair{0, 100}, {3, 100}, {8, 1000}, {20, 5000}, {22, 5000}}) {
    player["buildings"]["barrackLv"] = barrack;
    EXPECT_EQ(betPrice(player, bet::goldOnce), price) << barrack;
    // Ten rounds cost as much as nine.
    EXPECT_EQ(betPrice(player, bet::goldTenTimes), 9 * price) << barrack;
  }
}

TEST_F(BetTest, AreWorthMoreThanTheyCost) {
  BetResult ten = place(bet::goldTenTimes);
  EXPECT_EQ(ten.rewards.Count(), 10);
  // He pays 900 for ten rounds at 100, but the stake is counted in full as 1000.
  EXPECT_EQ(ten.input, 1000);
  EXPECT_EQ(place(bet::gemOnce).input, 4046);  // in money
  EXPECT_EQ(place(bet::gemTenTimes).input, 40460);
  BetResult free = place(bet::vip);
  EXPECT_EQ(free.rewards.Count(), 10);
  // Free rounds add nothing to either total.
  EXPECT_EQ(free.input + free.output, 0);
}

TEST_F(BetTest, GiveBackWhatWasStakedHoweverMuchThatWas) {
  for (const Bet* bet : {&bet::goldOnce, &bet::goldTenTimes, &bet::gemTenTimes}) {
    // Each kind of bet begins with empty totals, so the one before cannot even out its result.
    player["bet"] = DataTree::obj();
    for (int n = 0; n < (bet->rounds > 1 ? 500 : 4000); ++n) place(*bet);
    EXPECT_NEAR(returned(bet->table.totals), 1, 0.01) << bet->event;
  }
  // After a life of play, and with a stake that has grown fifty times.
  player["buildings"]["barrackLv"] = 20;
  // Both totals are even but huge beside the new price of 5000. Money still has to stay between
  // half the price and one and a half times it.
  player["bet"]["goldBet"] = BSONObject{{"inputSum", 50'000'000'000}, {"outputSum", 50'000'000'000}};
  for (int n = 0; n < 100; ++n)
    for (FieldView reward : place(bet::goldTenTimes).rewards)
      if (reward["type"] == "money") {
        EXPECT_GE(reward["amount"], 2500);
        EXPECT_LE(reward["amount"], 7500);
      }
}

TEST_F(BetTest, NeverTakeAnythingAway) {
  // He has won a thousand times his stake. However far the draw holds back, an amount must not
  // fall to zero or below.
  player["bet"]["goldBet"] = BSONObject{{"inputSum", 100}, {"outputSum", 100'000}};
  for (int n = 0; n < 50; ++n)
    for (FieldView reward : drawBet(player, bet::goldTenTimes, 0, kNow, random).rewards)
      EXPECT_EQ(reward["amount"].GetNumber(1), 1) << reward;
}

TEST_F(BetTest, BringLessTimeSandToWhoHasWonMuchToday) {
  player["gameSettings"]["betControl"]["goldTsThres"] = 0;  // nothing else
  // Adds up the time sand of 300 bets. The totals are not touched, so only the sand won today and
  // the moment of its refresh differ between calls.
  auto sand = [&](Value gained, Value until) {
    player["playerInfo"]["dailyResourceControl"] =
        BSONObject{{"timeSandLoot", gained}, {"nextRefresh", until}};
    Value sum = 0;
    for (int n = 0; n < 300; ++n) sum += drawBet(player, bet::goldTenTimes, 0, kNow, random).timeSand;
    return static_cast<double>(sum);
  };
  // From 40,000 on he gets 50 percent, and from 80,000 on 10 percent, measured against `all`
  // below.
  player["gameSettings"]["resControlv2"].Merge(
      BSONObject(R"({"tsLimit":20000,"tsSupress":40000,"tsMax":80000,"tsSupressRatio":50,"tsMaxRatio":10})"));
  const double all = sand(0, kNow + 1);
  EXPECT_NEAR(sand(40'000, kNow + 1) / all, 0.5, 0.1);
  EXPECT_NEAR(sand(80'000, kNow + 1) / all, 0.1, 0.05);
  // The refresh is due at kNow itself, so the 80,000 no longer count.
  EXPECT_NEAR(sand(80'000, kNow) / all, 1, 0.1) << "that was yesterday";
}

// --- The tool that shows how modes of paying fare

std::string payouts(std::string_view mode) {
  Random random(3);
  std::ostringstream out;
  EXPECT_TRUE(printPayouts(mode, random, out));
  return out.str();
}

TEST(Payouts, PlayAHundredTimesInEachMode) {
  for (const char* mode : {"zeroSum", "warmUp", "warmUpHard", "warmUpSoft", "dip", "rise", "auto"}) {
    std::string text = payouts(mode);
    EXPECT_NE(text.find("Round7 finished!"), std::string::npos) << mode;
    // The last play has to be Round8 Index4; an Index5 would be one too many.
    EXPECT_TRUE(text.find("Round8 Index4 ") != std::string::npos &&
                text.find("Round8 Index5 ") == std::string::npos)
        << mode;
  }
  Random random;
  // An unknown mode is refused with false.
  EXPECT_FALSE(printPayouts("steep", random, std::cout));
}

TEST(Payouts, FallTwiceAndThenBounce) {
  Random random(3);
  std::ostringstream out;
  Payouts tool(random, out);
  tool.choose("dip");
  for (int n = 0; n < 3; ++n) tool.doBet(100);
  std::istringstream lines(out.str());
  std::string line;
  // choose() writes a line of its own before those of the bets.
  std::getline(lines, line);
  EXPECT_EQ(line, "Mode set to dip");
  // For stakes of 100, two poor rounds and then one that pays three to five times as much.
  for (auto [low, high] : {std::pair{2, 60}, {2, 60}, {300, 500}}) {
    std::getline(lines, line);
    double output = std::stod(line.substr(line.find("Output:") + 7));
    EXPECT_TRUE(output >= low && output <= high) << line;
  }
  // After the bounce the tool has gone back to zeroSum by itself.
  EXPECT_EQ(tool.mode(), "zeroSum");
}

}  // namespace
