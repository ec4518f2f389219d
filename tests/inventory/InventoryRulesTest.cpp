// Scrolls and items by their rules, with the server's tables and the example player's inventory.
#include "inventory/InventoryRules.h"

#include "core/Deeds.h"
#include "core/GemPrices.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "core/ScrollKind.h"
#include "core/Sync.h"
#include "core/Units.h"
#include "inventory/Activation.h"
#include "tests/core/RulesGame.h"
#include "tests/shared/Tables.h"

namespace {

// The references i and inventory point into game, so game has to be declared before them. A new
// fixture is built for each test, and no change to the player carries over.
struct InventoryRulesTest : testing::Test {
  RulesGame game{serverPlayer("grown").Print()};
  DataEngine& i = game.i;
  InventoryRules& inventory = i.inventory;

  void SetUp() override {
    i.units.updatePower();
    // A fixed seed makes the outcomes of scroll upgrades the same on each run.
    i.random = Random(3);
  }
  Value at(std::string_view path) { return game.at(path).GetNumber(); }
  void set(std::string_view path, Value number) { numberAt(i.d.db, path).SetNumber(number); }
  // The clock counts in milliseconds, the frame in seconds, so 0.1 moves serverTime by 100. Both
  // have to move together: deadlines lie on the server's clock, and the frame is what acts on
  // them.
  void pass(double seconds) {
    i.d.serverTime += roundEven(seconds * 1000);
    inventory.frame(seconds);
  }
};

TEST_F(InventoryRulesTest, AnActivationMakesTheUnitsStrongerWhenItsTimeIsOver) {
  std::string deeds;
  i.deeds.done.connect(
      [&](const Done& done) { deeds += std::string(done.deed.name) + ' ' + std::string(done.of); });
  // A Refusal converts to true when there is a reason to refuse, so false means that the
  // activation has begun.
  ASSERT_FALSE(inventory.activate("scroll28"));
  // The deed is told at the start, before any time has passed, and the goods are taken at the same
  // moment.
  EXPECT_EQ(deeds, "activateScroll scroll28");
  EXPECT_EQ(at("scrolls.scroll28.lv1Count"), 2);
  EXPECT_EQ(at("items.item3.count"), 4);
  EXPECT_EQ(at("playerInfo.money.curPoints"), 42000 - 2000);
  EXPECT_EQ(at("playerInfo.timeSand.curPoints"), 12000 - 240);
  EXPECT_EQ(inventory.activate("scroll28").reason, Refusal::upgrading);
  // The activation lasts 240 seconds. After 239 the attack is still 45, and the one second that
  // follows brings 47.
  pass(239);
  EXPECT_EQ(at("units.heavyInfantry.atk"), 45);
  // Empties the marks that the start has made, so that those read below come from the end of the
  // activation alone.
  i.sync.take();
  pass(1);
  EXPECT_EQ(at("units.heavyInfantry.atk"), 47);
  EXPECT_EQ(at("scrolls.scroll28.power"), 19);
  EXPECT_EQ(at("units.heavyInfantry.power"), 31);
  EXPECT_EQ(at("units.heavyInfantry.star"), 2) << "31 of 300";
  auto marks = i.sync.take();
  EXPECT_TRUE(marks.refreshKeys.contains("Units"));
  EXPECT_EQ(marks.entries["scrolls"], (std::set<std::string, std::less<>>{"scroll28"}));
  // Far beyond the deadline the gain is not given a second time.
  pass(1000);
  EXPECT_EQ(at("units.heavyInfantry.atk"), 47);
}

TEST_F(InventoryRulesTest, ACompoundScrollTakesTwoOthersAndNeedsNoneOfItself) {
  ASSERT_FALSE(inventory.activate("compoundScroll1"));
  EXPECT_EQ(at("scrolls.scroll18.lv1Count"), 2);
  EXPECT_EQ(at("scrolls.scroll19.lv1Count"), 0);
  // Read before the time passes, because the gain is checked as a difference and not as a fixed
  // number.
  Value armor = at("units.heavyInfantry.armor");
  pass(60);
  EXPECT_EQ(at("units.heavyInfantry.armor"), armor + 1);
  EXPECT_EQ(at("compoundScrolls.compoundScroll1.power"), 2);
  EXPECT_TRUE(game.at("compoundScrolls.compoundScroll1.scrollUpgraded").b());
}

TEST_F(InventoryRulesTest, WhyAScrollCantBeActivated) {
  // Each case changes one thing in a state that would otherwise do; the first changes nothing and
  // proves that. The section "Scrolls" describes a scroll (its unit, its parts), while "scrolls"
  // holds what the player has of it (copies, power).
  const struct {
    const char* what;
    std::function<void(Field db)> given;
    Refusal::Reason reason;
    std::string text;
  } cases[] = {
      {"all is there", [](Field) {}, Refusal::none, ""},
      {"a copy is missing", [](Field db) { db["scrolls"]["scroll28"]["lv1Count"] = 2; }, Refusal::missing,
       "ScrollFailedDemand"},
      {"it has given all", [](Field db) { db["scrolls"]["scroll28"]["power"] = 100; }, Refusal::lastLevel,
       "MaxedLv"},
      {"the unit is still locked", [](Field db) { db["units"]["heavyInfantry"]["unitPhase"] = 1; },
       Refusal::locked, "ScrollFailedUnit"},
      {"nobody knows its unit", [](Field db) { db["Scrolls"]["scroll28"]["unlockUnit"] = "Dragon"; },
       Refusal::gone, "ScrollFailedDemand"},
      {"nor its item", [](Field db) { db["Scrolls"]["scroll28"]["part1"] = "unheard"; }, Refusal::missing,
       "ScrollFailedDemand"},
  };
  // A full copy to go back to, so that the change of one case doesn't reach the next.
  const XSONObject start = i.d.db;
  for (const auto& [what, given, reason, text] : cases) {
    SCOPED_TRACE(what);
    i.d.db = start;
    given(i.d.db);
    // Copied after the case has made its change, so the comparison below sees only what activate
    // does: a refusal must leave the data untouched, a success must not.
    const XSONObject before = i.d.db;
    Refusal why = inventory.activate("scroll28");
    EXPECT_EQ(why.reason, reason);
    EXPECT_EQ(why.key, text);
    EXPECT_EQ(i.d.db == before, reason != Refusal::none);
  }
  EXPECT_EQ(inventory.activate("scroll8").reason, Refusal::gone) << "a spell";
}

TEST_F(InventoryRulesTest, ItemsShortenAnActivation) {
  // These are the times at which the two boosts end. One that ends exactly now still counts, one
  // that ended a millisecond ago doesn't.
  i.d.db["playerInfo"]["advancedBuff"] =
      BSONObject{{"ReduceScrollTime", i.d.serverTime}, {"ReduceScrollTime2", i.d.serverTime - 1}};
  i.d.db["gameSettings"]["itemControlV2"] =
      BSONObject(R"({"ReduceScrollTime": {"effect": 20}, "ReduceScrollTime2": {"effect": 50}})");
  ASSERT_FALSE(inventory.activate("scroll28"));
  // Of the 240 seconds the running boost takes 20 percent: 240 - 48 = 192. The ended one with its
  // 50 percent has no part in it.
  EXPECT_EQ(at("scrolls.scroll28.activatingUntil"), i.d.serverTime + 192'000);
  i.d.db["playerInfo"]["advancedBuff"]["ReduceScrollTime2"] = i.d.serverTime;
  ASSERT_FALSE(inventory.activate("compoundScroll1"));
  // With both running, the 60 seconds become 30, so the 50 percent count alone. Added up they
  // would leave 18 seconds, one after the other 24.
  EXPECT_EQ(at("compoundScrolls.compoundScroll1.activatingUntil"), i.d.serverTime + 30'000);
}

// An upgrade takes three copies and 800 gold at its start and decides 120 seconds later: either
// one copy of the next level, or the three copies back. The gold is not returned.
TEST_F(InventoryRulesTest, AnUpgradeGivesOneOfTheNextLevelOrTheCopiesBack) {
  EXPECT_EQ(inventory.upgrade.start("scroll18", 5).reason, Refusal::lastLevel);
  EXPECT_EQ(inventory.upgrade.start("scroll19", 1).reason, Refusal::missing);
  std::set<Value> outcomes;
  // Repeated until both outcomes have come up. Copies and gold are set anew in each round, to
  // exactly what one upgrade takes.
  for (int n = 0; n < 30; ++n) {
    set("scrolls.scroll18.lv2Count", 3);
    set("scrolls.scroll18.lv3Count", 0);
    set("playerInfo.money.curPoints", 800);
    ASSERT_FALSE(inventory.upgrade.start("scroll18", 2));
    // The running upgrade blocks a further one, even of another level.
    EXPECT_EQ(inventory.upgrade.start("scroll18", 1).reason, Refusal::upgrading);
    EXPECT_EQ(at("playerInfo.money.curPoints"), 0);
    pass(119);
    // A second before the end the copies are still gone, so they can't be used elsewhere in the
    // meantime.
    EXPECT_EQ(at("scrolls.scroll18.lv2Count"), 0);
    pass(1);
    EXPECT_FALSE(inventory.upgrade.running());
    // Packs both counts into one number: three copies back give 3 * 10 + 0 = 30, one of the next
    // level gives 0 * 10 + 1 = 1. A mixture would show up as a third number in the set.
    outcomes.insert(at("scrolls.scroll18.lv2Count") * 10 + at("scrolls.scroll18.lv3Count"));
  }
  EXPECT_EQ(outcomes, (std::set<Value>{1, 30}));
}

// An item1 brings 250 gold. A scroll brings 60 gold for each of its levels, so three of level 2
// bring 3 * 2 * 60 = 360.
TEST_F(InventoryRulesTest, SellingAndCrafting) {
  EXPECT_FALSE(inventory.sell("item1", 1, 2));
  EXPECT_EQ(at("playerInfo.money.curPoints"), 42000 + 500);
  EXPECT_EQ(at("items.item1.count"), 3);
  EXPECT_FALSE(inventory.sell("scroll18", 2, 3));
  EXPECT_EQ(at("playerInfo.money.curPoints"), 42500 + 3 * 2 * 60);
  EXPECT_TRUE(inventory.sell("scroll18", 2, 1));
  // An amount of nothing is refused, and so is an item that isn't known.
  EXPECT_TRUE(inventory.sell("item1", 1, 0));
  EXPECT_TRUE(inventory.sell("item99", 1, 1));
  // No more than there is room for, so that no gold is lost.
  const Value money = at("playerInfo.money.curPoints"), most = at("playerInfo.money.maxPoints");
  // The number sold is the room divided by the price of 250 and rounded up, but no more than the
  // three he has: 250 lets one go, 251 two, and 5000 would hold twenty but gives three.
  for (auto [room, sold] : {std::pair{0, 0}, {1, 1}, {250, 1}, {251, 2}, {5000, 3}}) {
    SCOPED_TRACE(room);
    set("items.item1.count", 3);
    set("playerInfo.money.curPoints", most - room);
    EXPECT_EQ(inventory.sellable("item1", 1), sold);
    EXPECT_EQ(inventory.whyNotSell().key, sold ? "" : "ResouceFull");
    // Three are asked for each time. If fewer fit, those are sold without a refusal; it refuses
    // only when the store is full.
    EXPECT_EQ(inventory.sell("item1", 1, 3).key, sold ? "" : "ResouceFull");
    EXPECT_EQ(at("items.item1.count"), 3 - sold);
    // The gold stops at the maximum: with room for 251, two items worth 500 fill it exactly to the
    // top.
    EXPECT_EQ(at("playerInfo.money.curPoints"), std::min(most, most - room + 250 * sold));
  }
  set("playerInfo.money.curPoints", money);

  ASSERT_FALSE(inventory.craft("compoundScroll1"));
  EXPECT_EQ(at("compoundScrolls.compoundScroll1.lv1Count"), 1);
  EXPECT_EQ(at("scrolls.scroll18.lv1Count"), 2);
  EXPECT_EQ(at("playerInfo.money.curPoints"), 42500 + 360 - 400);
  EXPECT_EQ(at("playerInfo.timeSand.curPoints"), 12000 - 60);
  // Gold and time sand would still do for a second one (42460 and 11940 against 400 and 60), so
  // what is missing is one of the scrolls that the first has used up.
  EXPECT_EQ(inventory.craft("compoundScroll1").reason, Refusal::missing);
}

TEST_F(InventoryRulesTest, GemsBuyWhatIsMissingAndTheTime) {
  set("playerInfo.gem", 100);
  ASSERT_FALSE(inventory.activate("scroll28"));
  // A purchase has two steps: gemRequest sets up the offer with its price in gemUsageInfo, and
  // doGemUsage pays and carries it out. Both return true on success, the opposite of a Refusal.
  ASSERT_TRUE(
      i.gemUsage.gemRequest("finishScrollActivate", "GemRequestUpgrade", {{"scrollIndex", "scroll28"}}));
  // Calculated before paying and while the clock stands still, so it covers the whole time that is
  // left.
  const Value time = calcTimeToGem(i, kActivation.left(i, i.d.db["scrolls"]["scroll28"]));
  EXPECT_EQ(i.gemUsage.gemUsageInfo["price"], time);
  ASSERT_TRUE(i.gemUsage.doGemUsage());
  // Paying ends the waiting, but the gain is looked for after a frame; a tenth of a second is
  // enough for that instead of 240.
  pass(0.1);
  EXPECT_EQ(at("scrolls.scroll28.power"), 19);

  // What is missing is worked out anew on each call. Once everything is there the list is empty,
  // and the request is refused.
  auto buy = [&] {
    return i.gemUsage.gemRequest("buyScrollMaterial", "GemRequestBuyItem",
                                 {{"lots", written(i.goods.missing(inventory.activationCost("scroll28")))}});
  };
  ASSERT_TRUE(buy()) << "a copy and two leather strips";
  EXPECT_EQ(i.gemUsage.gemUsageInfo["price"], 10);
  ASSERT_TRUE(i.gemUsage.doGemUsage());
  EXPECT_EQ(at("playerInfo.gem"), 100 - time - 10);
  EXPECT_FALSE(inventory.whyNotActivate("scroll28"));
  EXPECT_FALSE(buy()) << "nothing is missing any more";

  set("playerInfo.timeSand.curPoints", 0);
  set("playerInfo.timeSand.maxPoints", 100);
  // An activation takes 240 time sand. With a limit of 100 the missing sand could not be stored,
  // so no offer is made for it.
  EXPECT_FALSE(buy()) << "the stores have no room for it";
}

TEST_F(InventoryRulesTest, WhatTheServerGivesOutCanBeSeen) {
  const std::filesystem::path pictures = PALISADE_ROOT "/assets/Pictures";
  // The picture's name comes from the same getPicture the goods use, so this notices both a
  // missing file and a wrong name.
  auto look = [&](const Good& good, const std::string& id, const char* folder) {
    EXPECT_TRUE(std::filesystem::exists(pictures / folder / (i.goods.getPicture({&good, id}) + ".png")))
        << id;
  };
  // Goes through the data and not through a fixed list, so a scroll or an item that is added to
  // the tables without a picture fails here. Both sorts of scrolls share one folder.
  eachScroll(i.d.db, [&](const ScrollKind& kind, const std::string& id, FieldView) {
    look(kind.section == "scrolls" ? good::scroll : good::compoundScroll, id, "Scrolls");
  });
  for (auto [id, item] : FieldView(i.d.db["items"])) look(good::item, id, "Items");
}

}  // namespace
