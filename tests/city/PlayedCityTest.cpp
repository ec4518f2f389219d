// The city in the real game against the server: what was begun goes on, here and on another device.
#include "city/Bank.h"
#include "city/City.h"
#include "core/Format.h"
#include "core/Goods.h"
#include "tests/shared/PlayedGame.h"

namespace {

// Both accessors ask the game that is running now, so they can be used again after another device
// has come in.
struct PlayedCity : TwoDevices {
  City& city() { return game->engine().city; }
  Value stock(const Good& good) { return game->engine().goods.held(good); }

  void begin() { enter(device, annRegisters); }
  void logInElsewhere() { enter(other, annLogsIn); }
};

TEST_F(PlayedCity, GrowsWhileNobodyPlays) {
  begin();
  Building factory = city().find(kind::factory);
  Value material = stock(good::material), prestige = game->player()["prestige"].GetNumber();
  ASSERT_FALSE(factory.upgrade());
  EXPECT_EQ(stock(good::material), material - 1'100);
  EXPECT_EQ(factory.upgradeLeft(), 24'000);
  EXPECT_TRUE(factory.move({-300, 180}));
  EXPECT_TRUE(game->quit());

  // The upgrade had 24 seconds left, so it ends while the game is closed.
  server.type("time +1m");
  open(device);
  ASSERT_TRUE(game->reachesMain());
  game->hand.advance(0.2);
  EXPECT_EQ(city().find(kind::factory).lv(), 2);
  EXPECT_EQ(game->player()["prestige"], prestige + 40);
  // A lower bound, because the clock runs on after the start and the factory makes more.
  EXPECT_GE(stock(good::material), material - 1'100 + 100) << "the minute is paid";
  game->settle();
  // Taken before the login, since afterwards game->engine() answers for the other device.
  XSONObject before = game->engine().d.db["buildings"];

  logInElsewhere();
  EXPECT_EQ(game->engine().d.db["buildings"], before);
  EXPECT_EQ(city().find(kind::factory).at(), Point(-300, 180));
  EXPECT_EQ(game->player()["palaceLv"], 1);
  material = stock(good::material);
  // At level 2 the factory makes two a second: 60 in 30 seconds, give or take three seconds'
  // worth.
  game->hand.advance(30);
  EXPECT_NEAR(static_cast<double>(stock(good::material) - material), 60, 6);
}

TEST_F(PlayedCity, APrintIsPaidOnceWhereverHePlays) {
  begin();
  game->engine().city.create(kind::bank, {200, 100});
  server.type("time +10s");
  Bank bank(city().find(kind::bank));
  game->hand.waitUntil([&] { return bank.lv() == 1; });
  ASSERT_TRUE(bank.print());
  Value money = stock(good::money);
  game->settle();

  // The device is lost during the print.
  logInElsewhere();
  EXPECT_TRUE(Bank(city().find(kind::bank)).isPrinting());
  game->settle();
  server.type("time +4h");
  open(other);
  ASSERT_TRUE(game->reachesMain());
  // 6000 for the print and 100 for each of the 240 minutes. The margin of 200 is worth two
  // minutes.
  Value paid = money + 6000 + 240 * 100;
  EXPECT_NEAR(static_cast<double>(stock(good::money)), static_cast<double>(paid), 200);
  game->settle();

  open(device);  // it still has the print, but not for long
  ASSERT_TRUE(game->reachesMain());
  game->hand.advance(3);
  // A second payment would add 6000, far beyond the margin of 300.
  EXPECT_NEAR(static_cast<double>(stock(good::money)), static_cast<double>(paid), 300);
}

TEST_F(PlayedCity, TheExampleIsAtWorkWheneverSomebodySignsIn) {
  for (const TestFolder* folder : {&device, &other}) {
    enter(*folder);
    EXPECT_EQ(city().buildings().size(), 16u);
    EXPECT_EQ(std::ranges::count_if(city().buildings(), &Building::isUpgrading), 2);
    Building::Strip print = *city().find(kind::bank).strip(),
                    evolution = *city().find(kind::evolutionLab).strip();
    EXPECT_EQ(print.text, "Alchemizing");
    // 3 hours, 12 minutes and 5 seconds, and the same again on the second device two days later:
    // the times of the example count from the moment somebody signs in.
    EXPECT_NEAR(static_cast<double>(print.left), 11'525'000, 20'000);
    EXPECT_EQ(evolution.text, "Guilds");
    EXPECT_GT(evolution.left, 0);
    EXPECT_TRUE(game->quit());
    server.type("time +2d");
  }
}

TEST_F(PlayedCity, WhatThePlayerOfTheExampleBeganHimselfRunsOn) {
  enter(device);
  // Four hours outlast the example's own print of a little over three, so the bank is free for
  // his.
  server.type("time +4h");
  Bank bank(city().find(kind::bank));
  ASSERT_TRUE(game->hand.waitUntil([&] { return !bank.isPrinting(); }));
  ASSERT_TRUE(bank.print());
  game->settle();
  server.type("time +1h");
  enter(other);
  Value left = kMoneyPrint.left(game->engine(), city().find(kind::bank).record());
  // His print takes four hours and one has passed. An example set to work anew would have
  // 11'525'000 left, 725'000 more than this and well outside the margin of a minute.
  EXPECT_NEAR(static_cast<double>(left), 3 * 3'600'000, 60'000);
}

TEST_F(PlayedCity, TheCountersFollowWhatIsMade) {
  begin();
  auto counterSays = [&](Value amount) {
    return game->hand.sees("CtlResourcePopup/" + getNumberText(amount, i().lng));
  };
  Value material = stock(good::material), sand = stock(good::timeSand);
  EXPECT_TRUE(counterSays(material) && counterSays(sand)) << game->hand.screen();
  game->hand.advance(30);
  // Half a minute brings 50 material and 30 sand. Exact texts are looked for, so both counters
  // must be right at the same moment; the extra second lets them catch up.
  auto areThere = [&] { return counterSays(material + 50) && counterSays(sand + 30); };
  EXPECT_TRUE(game->hand.waitUntil(areThere, 1)) << game->hand.screen();
}

}  // namespace
