/*
 * Runs the shared army of a brotherhood on one record: training, raising the barrack, using
 * scrolls and lending units. An action either changes the record and tells what it did, or gives a
 * reason and leaves the record alone. Treasury, barrack, units and scrolls live in that record, so
 * each test begins with a fresh one whose barrack is already open. Lending touches a second record
 * as well, the borrower's, which the caller fills with the units returned.
 */
#include "core/BroArmy.h"

#include <gtest/gtest.h>

#include "core/BroRecord.h"
#include "core/ScrollPower.h"
#include "tests/shared/Tables.h"

namespace {

struct BroArmyTest : testing::Test {
  const BSONObject tables = serverPlayer(), barracks = serverTable("Barrack");
  BSONObject brotherhood = serverTable("newBrotherhood");

  void SetUp() override {
    // The treasury is filled before the barrack is opened, since the choice of the barrack's level
    // is given this record. Opening takes no money and no time sand: the tests below still count
    // from 100,000 and 10,000.
    brotherhood.Merge(BSONObject(R"({"lv":3,"money":100000,"material":50000,"timeSand":10000})"));
    openBroBarrack(brotherhood, tables, nextBroBarrack(brotherhood, barracks));
  }
  Value own(std::string_view type) { return brotherhood["units"][type]["own"].GetNumber(); }
  static PerUnit<Value> order(std::string_view type, Value amount) {
    // The braces set all types to 0, so the order asks for the one type only.
    PerUnit<Value> order{};
    order[type] = amount;
    return order;
  }
};

TEST_F(BroArmyTest, TrainsWhatTheTreasuryPaysAndTheBarrackHolds) {
  // One heavyInfantry costs 110 money and 31 time sand, so 100 of them take 11,000 and 3,100.
  BroChange change = broTrain(brotherhood, tables, order("heavyInfantry", 100));
  ASSERT_FALSE(change.why);
  EXPECT_EQ(change.told["totalResourceCost"], 11'000);
  EXPECT_EQ(change.told["heavyInfantryTimeSandCost"], 3'100);
  // What is told is enough to rebuild the order from it.
  EXPECT_EQ(broTrainOrder(change.told)["heavyInfantry"], 100);
  EXPECT_EQ(own("heavyInfantry"), 100);
  EXPECT_EQ(brotherhood["money"], 89'000);
  EXPECT_EQ(brotherhood["timeSand"], 6'900);
  EXPECT_EQ(broPopulationLeft(brotherhood), 900);

  const BSONObject before = brotherhood;
  struct Case {
    const char *what, *type;
    Value amount;
    Refusal::Reason why;
  };
  // 223 units need 6,913 time sand and only 6,900 is left, though money and room would do; 222
  // would need 6,882. With 2 to the 60th units the price doesn't fit into 64 bits, and it has to
  // be refused instead of wrapping round to something payable.
  for (const Case& one :
       std::initializer_list<Case>{{"nothing", "heavyInfantry", 0, Refusal::missing},
                                   {"less than nothing", "heavyInfantry", -1, Refusal::locked},
                                   {"a type that is locked", "navy", 1, Refusal::locked},
                                   {"more than it can pay", "heavyInfantry", 223, Refusal::missing},
                                   {"so many that the price is beyond all numbers", "heavyInfantry",
                                    Value{1} << 60, Refusal::missing}}) {
    EXPECT_EQ(broTrain(brotherhood, tables, order(one.type, one.amount)).why.reason, one.why) << one.what;
    EXPECT_EQ(brotherhood, before) << one.what;
  }
  // With plenty in the treasury only the room can refuse: 1,000 places less the 100 units already
  // there.
  brotherhood["money"] = 10'000'000;
  brotherhood["timeSand"] = 10'000'000;
  EXPECT_TRUE(broTrain(brotherhood, tables, order("lightInfantry", 901)).why) << "there is room for 900";
  EXPECT_FALSE(broTrain(brotherhood, tables, order("lightInfantry", 900)).why);
}

TEST_F(BroArmyTest, EachLevelOfTheBarrackBringsAUnitAndRoom) {
  // The count is set past the training, so the barrack's currentPopulation of 7 shows that the
  // upgrade counts the units anew.
  brotherhood["units"]["heavyInfantry"]["own"] = 7;
  BroChange change = upgradeBroBarrack(brotherhood, tables, barracks);
  ASSERT_FALSE(change.why);
  // The upgrade takes 9,800 material and 980 time sand.
  EXPECT_EQ(brotherhood["material"], 40'200);
  EXPECT_EQ(brotherhood["timeSand"], 9'020);
  EXPECT_EQ(brotherhood["barrack"],
            BSONObject(R"({"currentLv":3,"maxPopulation":1500,"currentPopulation":7})"));
  EXPECT_EQ(change.told["newLv"], 3);
  EXPECT_EQ(change.told["unitType"], "cavalry");
  FieldView chariot = brotherhood["units"]["cavalry"];
  EXPECT_EQ(chariot["unitPhase"], 1);
  EXPECT_EQ(chariot["atk"], 13);
  EXPECT_GT(chariot["price"], 120);
  EXPECT_GT(chariot["atkSpeed"], 0) << "it would never strike";

  const BSONObject before = brotherhood;
  EXPECT_EQ(upgradeBroBarrack(brotherhood, tables, barracks).why.reason, Refusal::missing) << "level 4";
  // An empty table has no next level, which is told apart from one that can't be had yet.
  EXPECT_EQ(upgradeBroBarrack(brotherhood, tables, BSONObject::obj()).why.reason, Refusal::lastLevel);
  EXPECT_EQ(brotherhood, before);
}

// The price that is shown is the one that is taken.
TEST_F(BroArmyTest, AScrollStrengthensItsTypeAtOnce) {
  // The first number is the power before and the second what is added. The rest are the copies
  // held, the count of each item, the costs, and the attack gained over the basic 10.
  struct Case {
    Value power, more;
    int copies, items;
    Value money, timeSand, atk;
  };
  // The price changes between a power of 10 and 11: from 5 of each item to 15, and from 1,000
  // money to 4,000.
  for (const Case& one : {Case{0, 2, 5, 5, 1'000, 150, 1}, Case{10, 3, 5, 5, 1'000, 150, 1},
                          Case{11, 3, 15, 15, 4'000, 600, 2}, Case{99, 6, 500, 75, 25'000, 3'750, 5}}) {
    // Each case works on a copy, so powers and payments don't pile up.
    BSONObject record = brotherhood;
    record["scrolls"]["scroll18"] = BSONObject{{"lv1Count", one.copies}, {"power", one.power}};
    for (const char* item : {"item3", "item4"}) record["items"][item] = BSONObject{{"count", one.items}};
    // The record holds exactly the copies and items needed. A shown price that was too high would
    // be lacking here, and a taken price that was too low would leave some over below.
    EXPECT_FALSE(lackingIn(record, broScrollCost(record, tables, "scroll18"))) << one.power;
    BroChange change = useBroScroll(record, tables, "scroll18");
    ASSERT_FALSE(change.why) << one.power;
    EXPECT_EQ(record["scrolls"]["scroll18"]["lv1Count"], 0);
    EXPECT_EQ(record["scrolls"]["scroll18"]["power"], one.power + one.more);
    EXPECT_EQ(record["items"]["item3"]["count"].GetNumber() + record["items"]["item4"]["count"].GetNumber(),
              0);
    EXPECT_EQ(record["money"], 100'000 - one.money);
    EXPECT_EQ(record["timeSand"], 10'000 - one.timeSand);
    EXPECT_EQ(record["units"]["heavyInfantry"]["atk"], 10 + one.atk);
    EXPECT_EQ(change.told["itemPart2Nr"], one.items);
  }

  // A power of 99 could still rise to 105, but from 100 on nothing more is added, however many
  // copies there are.
  brotherhood["scrolls"]["scroll18"] = BSONObject{{"lv1Count", 1'000}, {"power", 100}};
  EXPECT_EQ(useBroScroll(brotherhood, tables, "scroll18").why.key, "MaxedLv");
  EXPECT_EQ(useBroScroll(brotherhood, tables, "scroll20").why.key, "ScrollFailedDemand");
  EXPECT_EQ(useBroScroll(brotherhood, tables, "scroll1").why.key, "ScrollFailedDemand") << "a spell";
  // The Spearman's, which needs the same items.
  brotherhood["scrolls"]["scroll28"] = BSONObject{{"lv1Count", 5}};
  for (const char* item : {"item3", "item4"}) brotherhood["items"][item] = BSONObject{{"count", 5}};
  EXPECT_EQ(useBroScroll(brotherhood, tables, "scroll28").why.key, "ScrollFailedUnit");
  // The refusal because of the unit comes before anything is taken, so the items are still there.
  EXPECT_EQ(brotherhood["items"]["item3"]["count"], 5);
}

TEST_F(BroArmyTest, ACompoundScrollTakesTheTwoThatItIsMadeOf) {
  // Six copies of each part where five are needed: the one left over shows that a fixed number is
  // taken, not the whole stock.
  for (const char* scroll : {"scroll18", "scroll19"})
    brotherhood["scrolls"][scroll] = BSONObject{{"lv1Count", 6}};
  for (const char* item : {"item3", "item4"}) brotherhood["items"][item] = BSONObject{{"count", 5}};
  BroChange change = useBroScroll(brotherhood, tables, "compoundScroll1");
  ASSERT_FALSE(change.why);
  EXPECT_EQ(change.told["com2ID"], "scroll19");
  EXPECT_EQ(brotherhood["scrolls"]["scroll19"]["lv1Count"], 1);
  // The power is kept under compoundScrolls, apart from that of the two parts.
  EXPECT_EQ(brotherhood["compoundScrolls"]["compoundScroll1"]["power"], 2);
  EXPECT_EQ(brotherhood["units"]["heavyInfantry"]["armor"], 1);
}

TEST_F(BroArmyTest, LendsWhatThereIsAndWhatTheBorrowerHasRoomFor) {
  brotherhood["units"]["heavyInfantry"]["own"] = 100;
  BSONObject player(R"({"playerInfo":{"maxPopulation":200},"units":{"broArmy":{}}})");
  struct Case {
    const char* what;
    BroLoan loan;
    std::string_view key;
  };
  // An empty key means that the loan is allowed. He may have 60 with a maxPopulation of 200, so 61
  // is one too many. lightInfantry is unlocked but has no units, which gives another answer than a
  // locked or unknown type.
  const Case cases[] = {{"all that he has room for", {"heavyInfantry", 60}, ""},
                        {"one more", {"heavyInfantry", 61}, "BroNotAllowed"},
                        {"none", {"heavyInfantry", 0}, "BroNotAllowed"},
                        {"what somebody else has borrowed meanwhile", {"lightInfantry", 1}, "BroUnitsGone"},
                        {"a locked type", {"navy", 1}, "BroNotAllowed"},
                        {"no type at all", {"dragons", 1}, "BroNotAllowed"}};
  for (const Case& one : cases)
    EXPECT_EQ(whyNotLend(brotherhood, player, tables, one.loan).key, one.key) << one.what;

  // The limit comes from the tables. With the units alone it is unknown, and then even a single
  // unit is refused.
  EXPECT_EQ(whyNotLend(brotherhood, player, BSONObject{{"Units", tables["Units"]}}, {"heavyInfantry", 1}).key,
            "BroNotAllowed")
      << "nobody knows how many he may";

  // Lending takes the units from the brotherhood and notes the loan, but putting them into the
  // player's record is left to the caller. The next question is refused because of that entry.
  player["units"]["broArmy"] = lendBroUnits(brotherhood, tables, {"heavyInfantry", 60}, "Bo", 5);
  EXPECT_EQ(player["units"]["broArmy"]["own"], 60);
  EXPECT_EQ(player["units"]["broArmy"]["atk"], 10);
  EXPECT_EQ(own("heavyInfantry"), 40);
  EXPECT_EQ(brotherhood["barrack"]["currentPopulation"], 40);
  EXPECT_EQ(brotherhood["borrowHistory"],
            BSONObject(R"([{"username":"Bo","unitType":"heavyInfantry","amount":60,"ts":5}])"));
  EXPECT_EQ(whyNotLend(brotherhood, player, tables, {"heavyInfantry", 1}).key, "BorrowNeedEmpty");
  // With the first loan this makes 31 entries, of which 20 are kept.
  for (int n = 0; n < 30; ++n) lendBroUnits(brotherhood, tables, {"heavyInfantry", 1}, "Cleo", 6);
  EXPECT_EQ(brotherhood["borrowHistory"].Count(), 20);
}

}  // namespace
