// The rules of the city, each where it could go wrong.
#include "city/City.h"

#include "city/Bank.h"
#include "city/Cemetery.h"
#include "city/Evolution.h"
#include "core/Deeds.h"
#include "core/Repair.h"
#include "tests/city/TestCity.h"

namespace {

// Sets up a small city without a screen, changes its data, lets time run with pass() and reads the
// data back. Most tests use the fresh city; a few load the grown example. Buildings are handles
// found by kind or id, and their records lie in the shared database, so a test can alter a record
// directly and the building follows. An action that returns a Refusal counts as true when it was
// refused, whereas build(), print() and summon() are true when they worked.
TEST(City, ProducesTheSameAtAnyFrameRate) {
  for (double frame : {1 / 10., 1 / 60.}) {
    SCOPED_TRACE(frame);
    TestCity game;
    // Half a frame is added to the limit because the summed fractions are not exact. One frame
    // more than 30 seconds is played, too little for another payment: ten payments of 5 make 50.
    for (double passed = 0; passed < 30 + frame / 2; passed += frame) game.pass(frame);
    EXPECT_EQ(game.at("playerInfo.material.curPoints"), 5000 + 50);
    EXPECT_EQ(game.at("playerInfo.timeSand.curPoints"), 600 + 30);
  }
}

// A factory makes 5 every three seconds. Each payment is rounded, and the next one makes up for it.
TEST(City, SmallBonusesArePaidToo) {
  // At 10 percent a payment is worth 5.5: the first gives 6, and four give 22, where rounding each
  // by itself would give 24. At 5 percent four times 5.25 make 21, not 20.
  const struct {
    Value percent, first, afterFour;
  } cases[] = {{5, 5, 21}, {10, 6, 22}, {50, 8, 30}, {55, 8, 31}};
  for (const auto& [percent, first, afterFour] : cases) {
    SCOPED_TRACE(percent);
    TestCity game;
    game.i.d.db["playerInfo"]["policyBuff"] = BSONObject{{"materialBuff", percent}};
    game.pass(3);
    EXPECT_EQ(game.at("playerInfo.material.curPoints"), 5000 + first);
    // Separate steps of three seconds, so that each payment is rounded on its own.
    for (int n = 0; n < 3; ++n) game.pass(3);
    EXPECT_EQ(game.at("playerInfo.material.curPoints"), 5000 + afterFour);
  }
}

TEST(City, RefusesWithAReasonAndChangesNothing) {
  // Raises a building directly, without price or waiting time.
  auto grow = [](TestCity& game, const BuildingKind& kind, Value lv) { game.city.find(kind).reach(lv); };
  const struct {
    const char* what;
    const BuildingKind& kind;
    std::function<void(TestCity&)> given;
    Refusal::Reason reason;
    // Null where the refusal is not about something missing; then its list has to be empty.
    const Good* lacks = nullptr;
  } cases[] = {
      {"all there is", kind::factory, [](TestCity& game) { game.own(good::material, 1'100); }, Refusal::none},
      {"one too few", kind::factory, [](TestCity& game) { game.own(good::material, 1'099); },
       Refusal::missing, &good::material},
      {"palace level", kind::factory, [&](TestCity& game) { grow(game, kind::factory, 2); }, Refusal::missing,
       &good::palaceLevel},
      {"player level", kind::palace, [](TestCity& game) { game.own(good::exp, 199); }, Refusal::missing,
       &good::playerLevel},
      {"civilisation", kind::factory,
       [&](TestCity& game) {
         // Palace, factory and material are all brought up to what the step needs, so that the
         // civilisation is the only thing left to lack.
         grow(game, kind::palace, 3);
         grow(game, kind::factory, 4);
         game.own(good::material, 50'000);
         game.i.d.db["civilizations"]["civilization3"]["curStat"] = 2;
       },
       Refusal::missing, &good::civilization},
      {"stars", kind::barrack,
       [&](TestCity& game) {
         // The need for stars is written only after the barrack stands, as it would otherwise
         // concern the building of it too.
         game.build(kind::barrack);
         grow(game, kind::barrack, 1);
         game.i.d.db["Buildings"]["Barrack"]["lv1"]["starNeed"] = 2;
       },
       Refusal::missing, &good::unitStar},
      {"last level", kind::factory, [&](TestCity& game) { grow(game, kind::factory, 20); },
       Refusal::lastLevel},
      {"already upgrading", kind::factory, [](TestCity& game) { game.city.find(kind::factory).upgrade(); },
       Refusal::upgrading},
      {"no free slot", kind::factory,
       [](TestCity& game) {
         // A building under construction takes an upgrade slot like an upgrade does. Bank and camp
         // fill the two that a new city has.
         game.build(kind::bank);
         game.build(kind::camp);
       },
       Refusal::noSlot},
      {"no such building", kind::intelligence, [](TestCity&) {}, Refusal::gone},
  };
  for (const auto& [what, kind, given, reason, lacks] : cases) {
    SCOPED_TRACE(what);
    TestCity game;
    given(game);
    // The printed text of both parts covers their whole content, so a refusal that has already
    // taken a payment or set a flag shows up.
    auto data = [&] { return game.at("buildings").Print() + game.at("playerInfo").Print(); };
    std::string before = data();
    Refusal refusal = game.city.find(kind).upgrade();
    EXPECT_EQ(refusal.reason, reason);
    EXPECT_EQ(data() == before, reason != Refusal::none);
    // Stops here on a wrong count, because the next check reads the first entry.
    ASSERT_EQ(refusal.lacks.size(), lacks ? 1 : 0);
    if (lacks) {
      EXPECT_EQ(refusal.lacks[0].good, lacks);
    }
  }
}

TEST(City, OnlyWhatIsUnderWayCompletes) {
  TestCity game;
  Building factory = game.city.find(kind::factory);
  // The cases run one after the other on the same factory, so the level must stay 1 until the
  // last. An upgrade completes only if the flag is set and its end is a real time that has passed;
  // an end of 0 does not count as passed.
  const struct {
    bool upgrading;
    Value until;
    Value lv;
  } cases[] = {{true, 0, 1}, {false, 100, 1}, {true, RulesGame::now + 1'000'000, 1}, {true, 100, 2}};
  for (const auto& [upgrading, until, lv] : cases) {
    Field record = game.i.d.db["buildings"][factory.id()];
    record["upgrading"] = upgrading;
    record["upgradeUntil"] = until;
    game.pass(0.1);
    EXPECT_EQ(factory.lv(), lv) << upgrading << until;
  }
  // A palace that is raised at once drops what was under way, and gives only what the last level gives.
  game.own(good::exp, 5000);
  game.own(good::material, 5000);
  // Starts an ordinary upgrade, so that the direct raise below has something to drop.
  ASSERT_FALSE(game.city.find(kind::palace).upgrade());
  game.city.directUpgardePalaceToLv(7);
  // A lower level than the present one changes nothing; the palace stays at 7.
  game.city.directUpgardePalaceToLv(5);
  EXPECT_EQ(game.city.find(kind::palace).lv(), 7);
  EXPECT_FALSE(game.city.find(kind::palace).isUpgrading());
  // The 5000 are what own() set above as good::exp, and 260 is added once for level 7, not for
  // each level skipped.
  EXPECT_EQ(game.at("playerInfo.prestige"), 5000 + 260);
  EXPECT_EQ(game.at("playerInfo.palaceLv"), 7);
  EXPECT_EQ(game.at("battles.maxAtkTimes"), 12);
  EXPECT_EQ(game.at("playerInfo.timeSand.maxPoints"), 140'000);
}

// Who is told of a building must not be able to take it, or its payment, back.
TEST(City, WhatWasBuiltIsPaidForWhateverOthersMakeOfIt) {
  TestCity game;
  std::string told;
  game.city.changed.connect([&](const BuildingChange& change) {
    // Less than the 5000 at the start means that the price had been taken when the message came.
    told += change.id + (game.i.goods.held(good::material) < 5000 ? " paid " : " unpaid ");
    // Even a listener that throws must leave the building standing and paid for.
    throw std::runtime_error("a listener fails");
  });
  Building bank = game.build(kind::bank);
  EXPECT_TRUE(bank);
  EXPECT_EQ(told, bank.id() + " paid ");
  EXPECT_LT(game.at("playerInfo.material.curPoints"), 5000);
}

TEST(City, ALevelWithoutACapTakesNothingAway) {
  TestCity game;
  // Level 2 then names no cap, and the 20,000 of level 1 have to stay.
  game.i.d.db["Buildings"]["Palace"]["lv2"].RemoveField("maxTimeSand");
  game.city.find(kind::palace).reach(2);
  EXPECT_EQ(game.at("playerInfo.timeSand.maxPoints"), 20'000);
}

TEST(City, WhatThereIsOnceNeedsNoLimit) {
  TestCity game;
  for (const BuildingKind* kind : {&kind::intelligence, &kind::foreignMinistry, &kind::cemetery}) {
    SCOPED_TRACE(kind->name);
    // Takes the limit for this kind out of each palace level, so that the data no longer say how
    // many are allowed.
    for (Field level : Field(game.i.d.db["Buildings"]["Palace"]))
      level.RemoveField("max" + std::string(kind->name));
    game.own(good::palaceLevel, 1);
    EXPECT_EQ(game.city.whyNotBuild(*kind).reason, Refusal::missing) << "its palace comes first";
    game.own(good::palaceLevel, 5);
    game.own(good::material, 50'000);
    EXPECT_TRUE(game.build(*kind));
    // The second is refused although no limit is written: without one, a single building is
    // allowed.
    EXPECT_FALSE(game.build(*kind));
  }
}

TEST(City, TheKingShortensAndCheapensButAQuarterRemains) {
  // The upgrade costs 1,100. At 20 percent off that is 880, at 75 percent 275, and at 250 percent
  // still 275, since no more than three quarters can be taken off.
  const struct { Value percent, price, seconds; } cases[] = {{20, 880, 19}, {75, 275, 6}, {250, 275, 6}};
  for (const auto& [percent, price, seconds] : cases) {
    TestCity game;
    game.i.d.db["playerInfo"]["policyBuff"] =
        BSONObject{{"resourceBuildingResBuff", percent}, {"resourceBuildingTimeBuff", percent}};
    Building factory = game.city.find(kind::factory);
    ASSERT_FALSE(factory.upgrade());
    EXPECT_EQ(game.at("playerInfo.material.curPoints"), 5000 - price);
    EXPECT_EQ(factory.upgradeLeft(), seconds * 1000);
    EXPECT_EQ(game.city.requirements(kind::factory, 1).lots()[0].amount, 250)
        << "a new one costs its plain price";
  }
}

TEST(City, APrintPaysOnce) {
  TestCity game;
  Bank bank(game.build(kind::bank));
  EXPECT_FALSE(bank.print()) << "it is still being built";
  game.pass(10);
  // Money starts at nothing and the bank's steady income is switched off below, so what is held
  // later comes from the print alone.
  game.own(good::money, 0);
  game.i.d.db["Buildings"]["Bank"]["lv1"]["auto"] = 0;
  ASSERT_TRUE(bank.print());
  EXPECT_FALSE(bank.print());
  // In milliseconds, thus four hours. The passes below stop one second short of it, and then go
  // beyond it.
  EXPECT_EQ(kMoneyPrint.left(game.i, bank.record()), 14'400'000);
  game.pass(14'399);
  EXPECT_EQ(game.i.goods.held(good::money), 0);
  game.i.sync.take();
  // Goes on for two seconds after the end, in which a second payment would show.
  for (int n = 0; n < 3; ++n) game.pass(1);
  EXPECT_EQ(game.i.goods.held(good::money), 6000);
  EXPECT_FALSE(bank.isPrinting());
  EXPECT_TRUE(game.i.sync.marked().refreshKeys.contains("Buildings"));

  game.i.d.db["playerInfo"]["policyBuff"] = BSONObject{{"alchemyTimeBuff", 20}};
  ASSERT_TRUE(bank.print());
  // 20 percent off four hours: 14,400,000 * 0.8 = 11,520,000.
  EXPECT_EQ(kMoneyPrint.left(game.i, bank.record()), 11'520'000);
}

TEST(City, ASummoningPaysOnceAndMakesRoomForTheNext) {
  TestCity game("grown");
  Cemetery cemetery(game.city.find(kind::cemetery));
  cemetery.reach(3);
  // Loot that is already in the record must not change the payment, which is 10 each time.
  game.i.d.db["buildings"][cemetery.id()]["totalLoot"] = 7;
  for (Value undead : {10, 20}) {
    ASSERT_TRUE(cemetery.summon());
    EXPECT_FALSE(cemetery.summon());
    game.pass(4.9);
    EXPECT_EQ(game.at("units.undead"), undead - 10);
    // One of these steps completes the summoning; the others must not pay again, and the next
    // round can start afterwards.
    for (int n = 0; n < 10; ++n) game.pass(1);
    EXPECT_EQ(game.at("units.undead"), undead);
  }
}

TEST(City, EvolvesEachCivilisationOnce) {
  TestCity game;
  auto reasonFor = [&](const char* number) { return evolve(game.i, number).reason; };
  game.build(kind::evolutionLab);
  game.pass(10);
  game.own(good::civilizationRes, 399);
  EXPECT_EQ(reasonFor("1"), Refusal::missing);
  game.own(good::civilizationRes, 5000);
  // The second is locked as long as the first is not evolved, and a number that does not exist is
  // gone, not locked.
  EXPECT_EQ(reasonFor("2"), Refusal::locked);
  EXPECT_EQ(reasonFor("99"), Refusal::gone);
  EXPECT_EQ(reasonFor("1"), Refusal::none);
  EXPECT_EQ(reasonFor("1"), Refusal::upgrading);
  game.pass(60);
  game.pass(1);  // that the first is evolved opens the second
  // Read again here, so that the 40 below belong to the second civilisation alone.
  Value prestige = game.at("playerInfo.prestige").GetNumber();
  EXPECT_EQ(reasonFor("2"), Refusal::none);
  // Further steps after completion must not add attack or prestige again.
  for (int n = 0; n < 3; ++n) game.pass(75);
  EXPECT_EQ(game.at("units.heavyInfantry.atk"), 5);
  EXPECT_EQ(game.at("units.lightInfantry.atk"), 0);
  EXPECT_EQ(game.at("playerInfo.prestige"), prestige + 40);
  EXPECT_EQ(reasonFor("2"), Refusal::lastLevel);
  EXPECT_EQ(reasonFor("3"), Refusal::locked) << "it needs a better laboratory";

  game.city.find(kind::evolutionLab).reach(2);
  Field civilization = game.i.d.db["civilizations"]["civilization4"];
  civilization["unlocked"] = 1;  // though the third isn't evolved
  EXPECT_EQ(reasonFor("4"), Refusal::none);
  // Unlike a building, a civilisation that is being evolved without an end time completes at the
  // next step, instead of blocking for ever.
  civilization["upgradeUntil"] = 0;
  EXPECT_EQ(reasonFor("4"), Refusal::upgrading);
  game.pass(1);
  EXPECT_EQ(reasonFor("4"), Refusal::lastLevel) << "nothing says when it would end";
}

TEST(City, TellsWhatThePlayerDoesAndNothingThatWasRefused) {
  TestCity game;
  std::string told;
  // One line for each deed: its name, what it was done to, and the amount. A print names nothing,
  // hence the two spaces in "print  1".
  game.i.deeds.done.connect([&](const Done& done) {
    told.append(done.deed.name).append(" ").append(done.of).append(" ").append(std::to_string(done.amount)) +=
        '\n';
  });
  game.own(good::civilizationRes, 5000);
  Bank bank(game.build(kind::bank));
  bank.print();
  game.build(kind::bank);
  game.build(kind::evolutionLab);
  game.pass(10);
  // The first round succeeds and the second is refused throughout, so each deed may appear only
  // once.
  for (int n = 0; n < 2; ++n) {
    bank.print();
    game.city.find(kind::factory).upgrade();
    evolve(game.i, "1");
  }
  EXPECT_EQ(told, "build Bank 1\nbuild EvolutionLab 1\nprint  1\nupgrade Factory 1\nevolve 1 1\n");
}

TEST(City, TheBarrackOpensEachUnitOnce) {
  TestCity game;
  game.build(kind::barrack);
  game.pass(10);
  Field swordsmen = game.i.d.db["units"]["heavyInfantry"];
  EXPECT_EQ(swordsmen["price"], 110);
  EXPECT_EQ(swordsmen["trainTime"], 31);
  EXPECT_EQ(swordsmen["star"], 1);
  // Stands for stars that the player has won since; a second barrack must not set them back to 1.
  swordsmen["star"] = 4;
  // The first palace level doesn't allow two barracks by itself.
  game.i.d.db["Buildings"]["Palace"]["lv1"]["maxBarrack"] = 2;
  ASSERT_TRUE(game.build(kind::barrack));
  game.pass(10);
  EXPECT_EQ(swordsmen["atk"], 10);
  EXPECT_EQ(swordsmen["star"], 4);
}

TEST(City, BadDataHarmsOneBuildingAtMost) {
  TestCity game;
  Field buildings = game.i.d.db["buildings"];
  // An unknown type, a level far beyond the table, and an upgrade from the last level. Each claims
  // to be due, so each is met as soon as time passes.
  buildings["7"] = BSONObject{{"type", "Temple"}, {"lv", 1}, {"upgrading", true}, {"upgradeUntil", 100}};
  buildings["8"] = BSONObject{{"type", "Treasury"}, {"lv", 99}, {"upgrading", true}, {"upgradeUntil", 100}};
  buildings["9"] = BSONObject{{"type", "Factory"}, {"lv", 20}, {"upgrading", true}, {"upgradeUntil", 100}};
  // Off the ground; at() then answers (0, 0).
  buildings["2"]["x"] = 721;
  Value money = game.at("playerInfo.money.maxPoints").GetNumber();
  game.city.start();
  ASSERT_FALSE(game.city.find(kind::factory).upgrade());
  // Thirty steps over the same bad records: a complaint repeated at each step would push the count
  // far above three.
  for (int n = 0; n < 30; ++n) game.pass(1);
  EXPECT_EQ(game.platform.log.errors(), 3) << "a line for each";
  EXPECT_EQ(game.city["2"].lv(), 2);
  EXPECT_EQ(game.city["2"].at(), Point(0, 0));
  // The upgrade takes 1,100 of the 5000, so more than 750 must have been produced: the sound
  // buildings go on working.
  EXPECT_GT(game.at("playerInfo.material.curPoints"), 5000 - 350);
  EXPECT_EQ(game.at("playerInfo.money.maxPoints"), money) << "what he can store does not shrink";
  // The counter now lags behind the ids in use, up to 9, and the new building has to skip them.
  buildings["buildingCount"] = 6;
  game.own(good::material, 5000);
  EXPECT_EQ(game.build(kind::bank).id(), "10") << "no record is overwritten";
  game.i.d.db["Buildings"].RemoveField("Camp");
  EXPECT_EQ(game.city.allowance(kind::camp), 0);
  EXPECT_FALSE(game.build(kind::camp)) << "it has no price";
}

TEST(City, BuildingsStandApartOnTheOpenGround) {
  TestCity game;
  City& city = game.city;
  Building factory = city.find(kind::factory);  // at (-220, 0); the palace is at (0, 0)
  EXPECT_FALSE(factory.move({-189, 109}));
  EXPECT_EQ(factory.at(), Point(-220, 0));
  game.i.sync.take();
  // Fractions are rounded down, also below zero: -189.5 becomes -190 and 60.5 becomes 60.
  EXPECT_TRUE(factory.move({-189.5, 60.5}));
  EXPECT_EQ(factory.at(), Point(-190, 60));
  EXPECT_TRUE(game.i.sync.marked().refreshKeys.contains("Buildings"));
  EXPECT_FALSE(city.create(kind::bank, {0, 0}));

  // A point outside is brought to the edge. The ground reaches 615 to each side, but its lower
  // corners are cut off: at the very bottom only 457 remain, and at the side y may not go below
  // -108.
  const Point cases[][2] = {
      {{-300.4f, 180.6f}, {-301, 180}}, {{-5000, 5000}, {-615, 285}}, {{700, 0}, {615, 0}},
      {{700, -250}, {615, -108}},       {{480, -280}, {457, -260}},   {{-480, -280}, {-457, -260}},
      {{0, -5000}, {0, -260}}};
  for (const auto& [asked, given] : cases) EXPECT_EQ(City::inside(kind::bank, asked), given);
}

TEST(City, TheExampleFitsTheRules) {
  TestCity game("grown");
  const XSONObject before = game.i.d.db;
  // Repairing a sound example must not alter it, so any difference is a fault in the example or in
  // the repair.
  dbFix(game.i);
  EXPECT_EQ(game.at("playerInfo"), before["playerInfo"]);
  EXPECT_EQ(game.at("units"), before["units"]);
  std::set<std::string_view> kinds;
  for (const Building& building : game.city.buildings()) {
    SCOPED_TRACE(building.title());
    kinds.insert(building.kind().name);
    EXPECT_EQ(City::inside(building.kind(), building.at()), building.at());
    // Its own id is passed so that the building does not collide with itself.
    EXPECT_TRUE(game.city.isFree(building.kind(), building.at(), building.id()));
    EXPECT_LE(game.city.count(building.kind()), game.city.allowance(building.kind()));
    // What its present level asks for must still be met, apart from material, which is spent. A
    // building at level 0 is measured by level 1.
    for (const Lot& lot :
         game.i.goods.missing(game.city.requirements(building.kind(), std::max<Value>(1, building.lv()))))
      EXPECT_EQ(lot.good, &good::material);
  }
  EXPECT_EQ(kinds.size(), 12u);
  EXPECT_EQ(game.city.buildings().size(), 16u);
}

}  // namespace
