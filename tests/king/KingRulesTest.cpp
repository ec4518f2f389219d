// Policies, equipment and their goods by their rules, with the server's tables and the example player's king.
#include "king/KingRules.h"

#include "core/BuffManager.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "core/Migration.h"
#include "core/Sync.h"
#include "king/AdvantageTexts.h"
#include "king/Exchange.h"
#include "tests/core/RulesGame.h"
#include "tests/shared/Tables.h"

namespace {

// Every test starts from the same player: his policies stand still, while a piece of equipment is
// being upgraded and has 500 seconds left.
struct KingRulesTest : testing::Test {
  RulesGame game{serverPlayer("grown").Print()};
  DataEngine& i = game.i;
  KingSlots& slots = i.king.slots;

  void SetUp() override {
    // Has to come before the king starts, so that the rules find the player's data in its present
    // form.
    dbVersionCheck(i);
    i.d.db["playerInfo"]["king"]["equipment"]["upgradeUntil"] = RulesGame::now + 500'000;
    i.king.start();
    // Throws away the marks made by the preparation, so that a test sees only its own.
    i.sync.take();
  }
  Advantage policy(const std::string& id) { return {i, king::policy, id}; }
  Advantage piece(const std::string& id) { return {i, king::equipment, id}; }
  Value at(std::string_view path) { return game.at(path).GetNumber(); }
  // Takes any content, not just numbers: the tests also write texts, whole arrays and null, to
  // take things out of the settings.
  void set(std::string_view path, const FieldContent& content) { putAt(i.d.db, path, content); }
  void pass(double seconds) {
    i.d.serverTime += roundEven(seconds * 1000);
    i.king.frame(seconds);
  }
};

// --- What the table and the server's settings say of each other

TEST_F(KingRulesTest, TheServerSettlesWhatEachAdvantageTakesAndGives) {
  for (const KingKind* kind : kingKinds()) {
    FieldView config = kind->config(i.d.db);
    // The settings and the code each have a list of advantages. Equal length, together with each
    // id being known, means that they name the same ones.
    EXPECT_EQ(config[kind->advantageRows].Count(), std::ssize(kind->advantages));
    for (std::string_view id : kind->advantages) {
      Advantage advantage(i, *kind, std::string(id));
      EXPECT_TRUE(advantage.isKnown()) << id;
      // The buff comes from the settings, so a name there that the code doesn't handle is noticed
      // here.
      EXPECT_NE(std::ranges::find(kind->buffs, advantage.buff(attribute::main).name), kind->buffs.end())
          << id;
      const Cost cost = advantage.cost(attribute::main);
      for (const Lot& lot : cost.lots()) EXPECT_LT(lot.amount, 100) << id << ' ' << lot.id;
    }
    // The number of possible draws depends on the kind and not on the advantage, so an empty id
    // will do.
    EXPECT_EQ(std::ssize(Advantage(i, *kind, "").draws()), std::ssize(kind->buffs));
  }
}

// --- Levels

TEST_F(KingRulesTest, AnUpgradeTakesItsGoodsAndHoldsUpOnlyItsOwnKind) {
  Advantage money = policy("cnCiv");
  EXPECT_EQ(money.whyNotUpgrade(attribute::main).reason, Refusal::missing);
  // Makes the green cereals that were missing: 6 of the 7 white ones become two green, and one
  // white stays.
  ASSERT_FALSE(exchangeItem(i, {&good::policyItem, "cerealsWhite", 7}, 2));
  EXPECT_EQ(at("playerInfo.king.policyItems.cerealsWhite"), 1);
  i.sync.take();

  ASSERT_FALSE(money.upgrade(attribute::main));
  EXPECT_TRUE(i.sync.marked().refreshKeys.contains("KingData"));
  // He has exactly what the upgrade costs, so all four goods go down to zero.
  for (const char* taken :
       {"sceptreGreen", "policyItems.woodGreen", "policyItems.cottonGreen", "policyItems.cerealsGreen"})
    EXPECT_EQ(at("playerInfo.king." + std::string(taken)), 0) << taken;
  EXPECT_EQ(policy("egyptCiv").whyNotUpgrade(attribute::main).reason, Refusal::upgrading);
  // A policy is being upgraded here as well, but the answer is that the attached bonus is locked:
  // that reason comes before the waiting.
  EXPECT_EQ(policy("cnCiv").whyNotUpgrade(attribute::attached).reason, Refusal::locked);
  // The equipment has an upgrade of its own, which goes on beside that of the policy. The result
  // points to the attribute in work and is null when there is none.
  EXPECT_EQ(piece("elfShield").running(), &attribute::main);

  // A level counts for the buffs only while the policy stands in a slot, so it is put there to
  // make the change visible.
  slots.put(king::policy, 0, "cnCiv");
  // The upgrade takes 320 seconds: nothing after 319, the new level one second later. The shield
  // follows after 320 + 180 = 500.
  pass(319);
  EXPECT_EQ(at("playerInfo.policyBuff.moneyBuff"), 5);
  pass(1);
  EXPECT_EQ(at("playerInfo.policyBuff.moneyBuff"), 6);
  EXPECT_EQ(money.level(attribute::main), 6);
  EXPECT_EQ(money.running(), nullptr);
  EXPECT_EQ(i.shell.toasts.back().text, "Finished: Chinese coinage");
  EXPECT_EQ(piece("elfShield").level(attribute::main), 3);
  pass(180);
  EXPECT_EQ(piece("elfShield").level(attribute::main), 4);
}

TEST_F(KingRulesTest, TheLastLevelsTakeDaysAndHaveNoNext) {
  Advantage money = policy("cnCiv");
  set("playerInfo.king.policy.cnCiv.mainLv", 24);
  set("buildings.palaceLv", 10);
  set("gameSettings.policyConfig.mainAttrLv.lv25.time", 25 * 86'400);
  i.goods.inc(good::sceptre, "Orange", 5);
  for (const char* material : {"woodOrange", "cottonOrange", "cerealsOrange"})
    i.goods.inc(good::policyItem, material, 10);
  ASSERT_FALSE(money.upgrade(attribute::main));
  // 25 days are 2,160,000,000 milliseconds, more than a signed 32-bit number holds
  // (2,147,483,647), while 24 days would still fit. So the time has to be calculated with wider
  // numbers all the way.
  EXPECT_EQ(money.until() - i.d.serverTime, 25 * 86'400'000LL);
  pass(25 * 86'400);
  EXPECT_EQ(money.level(attribute::main), 25);
  EXPECT_EQ(money.whyNotUpgrade(attribute::main).reason, Refusal::lastLevel);
  EXPECT_EQ(money.quality(), 5);
}

TEST_F(KingRulesTest, AnAttachedBuffIsWorthAPartOfTheMainOne) {
  set("playerInfo.king.policy.cnCiv.attachBuffType", "moneyBuff");
  struct Case {
    Value main, percent, worth;
  };
  // The attached buff is worth its percentage of the main effect, halves go to the even number,
  // and the least is 1: 30 * 5 percent = 1.5 gives 2, 50 * 5 percent = 2.5 gives 2 as well, and 5
  // * 10 percent = 0.5 would give 0 and is raised to 1.
  for (auto [main, percent, worth] :
       {Case{40, 25, 10}, Case{30, 5, 2}, Case{50, 5, 2}, Case{5, 10, 1}, Case{3, 10, 1}, Case{0, 0, 1}}) {
    set("gameSettings.policyConfig.mainAttrLv.lv5.effect", main);
    set("gameSettings.policyConfig.secondAttrLv.lv1.effect", percent);
    EXPECT_EQ(policy("cnCiv").buff(attribute::attached).percent, worth) << main << ' ' << percent;
  }
  // The settings name the good by a text, which may stand for the pearl or for one of the policy
  // goods. The second level is the one changed, because the cost is that of the next level.
  for (auto [item, good] : {std::pair("pearl", &good::pearl), {"woodGreen", &good::policyItem}}) {
    set("gameSettings.policyConfig.secondAttrLv.lv2.itemType", item);
    EXPECT_EQ(policy("cnCiv").cost(attribute::attached).lots().at(0).good, good) << item;
  }
}

// --- What gems do

TEST_F(KingRulesTest, GemsBuyWhatIsMissingAndNothingThatIsOutOfReach) {
  auto& gems = i.gemUsage;
  const BSONObject draw{{"type", "policy"}, {"advantageID", "cnCiv"}};
  EXPECT_FALSE(
      gems.gemRequest("randomAttr", "RandomInitConfirm", draw));  // his main attribute is too low for it
  set("playerInfo.king.policy.cnCiv.mainLv", 6);
  ASSERT_TRUE(gems.gemRequest("randomAttr", "RandomInitConfirm", draw));
  ASSERT_TRUE(gems.doGemUsage());
  // The draw has cost 50 of his 500 gems; the refused request before it cost nothing.
  EXPECT_EQ(at("playerInfo.gem"), 450);
  EXPECT_NE(policy("cnCiv").buff(attribute::attached).name, "");

  std::vector<Lot> missing = policy("egyptCiv").toBuy();
  EXPECT_EQ(priceOfKingItems(i, missing), 60);
  set("gameSettings.shopControl.gemAddon.kingItemWhite", 1);
  // With the lowest addon each line would come to almost nothing, so each is raised to one gem:
  // three lines, three gems.
  EXPECT_EQ(priceOfKingItems(i, missing), 3);  // at least a gem for each line

  // Who asks for the end of an upgrade doesn't pay for the next one.
  const BSONObject finish{{"type", "equipment"}, {"advantageID", "elfShield"}, {"attrType", "main"}};
  ASSERT_TRUE(gems.gemRequest("finishAdvantage", "GemRequestUpgrade", finish));
  // The upgrade ends by itself between the question and the payment. The payment then finds
  // nothing to finish and leaves the gems as they are.
  pass(500);
  EXPECT_FALSE(gems.doGemUsage());
  EXPECT_EQ(at("playerInfo.gem"), 450);
}

// --- Slots

TEST_F(KingRulesTest, SlotsFollowTheLevelsAndKeepWhatStandsInThem) {
  EXPECT_EQ(slots.open(king::policy), 2);
  set("playerInfo.king.policy.gemBoughtSlot", 1);
  set("buildings.palaceLv", 9);
  i.king.start();
  // Two from the start, one bought, and two more that the palace brings with its levels.
  EXPECT_EQ(slots.open(king::policy), 5);
  slots.put(king::policy, 4, "romaCiv");
  EXPECT_EQ(slots.at(king::policy, 4), "romaCiv");
  EXPECT_EQ(at("playerInfo.policyBuff.trainMoneyBuff"), 1);

  set("buildings.palaceLv", 1);
  i.king.start();
  // The lower palace takes its two slots back, and the bought one stays. The policy in the fifth
  // slot is now beyond the open ones but still counts.
  EXPECT_EQ(slots.open(king::policy), 3);
  EXPECT_EQ(at("playerInfo.policyBuff.trainMoneyBuff"), 1);  // it stays, but nothing else comes there
  // Three calls that change nothing: a slot that isn't open, one below zero, and a piece of
  // equipment offered as a policy.
  slots.put(king::policy, 4, "ukCiv");
  slots.put(king::policy, -1, "ukCiv");
  slots.put(king::policy, 0, "elfShield");
  EXPECT_EQ(game.at("playerInfo.king.policy.slotData").Print(), R"(["","","","","romaCiv"])");

  set("playerInfo.king.equipment.gemBoughtSlot", 9);
  i.king.start();
  EXPECT_EQ(slots.price(king::equipment), 200);
  set("playerInfo.king.equipment.gemBoughtSlot", 10);
  i.king.start();
  // Nine bought slots still leave one to buy for 200; after the tenth there is no price.
  EXPECT_EQ(slots.price(king::equipment), Cost::unknown);  // there are no more pieces than slots
}

TEST_F(KingRulesTest, TheBuffsOfAllSlotsAddUpAndAreToldWhenTheyChange) {
  EXPECT_EQ(at("playerInfo.equipmentBuff.heavyInfantryAtk"), 20);
  set("playerInfo.king.equipment.fireTotem.attachBuffType", "heavyInfantryAtk");
  set("gameSettings.equipmentConfig.equipments.icyRing.fixedBuff", "heavyInfantryAtk");
  // Filling the slot works out the sum anew, and with it the two settings changed above: the 20 he
  // had, plus 4 and 2.
  slots.put(king::equipment, 1, "icyRing");
  EXPECT_EQ(at("playerInfo.equipmentBuff.heavyInfantryAtk"), 20 + 4 + 2);
  EXPECT_TRUE(i.sync.marked().refreshKeys.contains("KingshipBuff"));
  i.sync.take();
  // Calculated again with the same result, so nothing is marked and nothing has to be told.
  slots.updateKingBuff();
  EXPECT_FALSE(i.sync.marked().refreshKeys.contains("KingshipBuff"));
  // The units get their bonus from here, so the same sum has to arrive there.
  EXPECT_EQ(i.bm.kingBuff()["heavyInfantry"].atk, 26);
}

// --- Exchange

TEST_F(KingRulesTest, GoodsAreExchangedByTheirRates) {
  struct Case {
    const Good& good;
    const char* id;
    Value amount;
    int quality;
    Value gained, left;  // of 40
  };
  // Policy and equipment goods change three to one: up two qualities takes nine for one, down two
  // gives nine for one. So 10 white wood give one of quality 3 and one is left over. Sceptres take
  // four for one on the way up and give two for one on the way down: 16 of 17 white become one,
  // and 3 blue become 12. The rows with no gain have too few, more than he holds, a negative
  // amount, the same quality, a good without qualities, or a quality beyond the last.
  const Case cases[] = {
      {good::policyItem, "woodGreen", 10, 1, 30, 30},
      {good::policyItem, "woodGreen", 10, 3, 3, 31},
      {good::policyItem, "woodWhite", 10, 3, 1, 31},
      {good::policyItem, "woodWhite", 2, 2, 0, 40},
      {good::equipmentItem, "ironBlue", 2, 1, 18, 38},
      {good::sceptre, "Blue", 3, 1, 12, 37},
      {good::sceptre, "White", 17, 3, 1, 24},
      {good::policyItem, "woodGreen", 41, 1, 0, 40},
      {good::policyItem, "woodGreen", -5, 1, 0, 40},
      {good::policyItem, "woodGreen", 5, 2, 0, 40},
      {good::pearl, "", 5, 2, 0, 40},
      {good::policyItem, "woodGreen", 5, 6, 0, 40},
  };
  for (const Case& c : cases) {
    const Lot base{&c.good, c.id, c.amount};
    auto stock = [&] {
      Value all = 0;
      for (const Lot& lot : kingStock(i)) all += lot.amount;
      return all;
    };
    // Brings the good to exactly 40, whatever the cases before have left.
    i.goods.inc(c.good, c.id, 40 - i.goods.held(c.good, c.id));
    const Value before = stock();
    EXPECT_EQ(!exchangeItem(i, base, c.quality), c.gained > 0) << c.id << ' ' << c.amount;
    EXPECT_EQ(i.goods.held(c.good, c.id), c.left) << c.id << ' ' << c.amount;
    // Looks at the sum of all goods, so something taken or given elsewhere is noticed too. For the
    // first case: 40 become 30 left and 30 gained, 20 more than before.
    EXPECT_EQ(stock(), before - 40 + c.left + c.gained) << c.id << ' ' << c.amount;
  }
  EXPECT_EQ(at("playerInfo.king.policy.dailyLoot"), 0);  // it was no loot
}

// --- Bad data

TEST_F(KingRulesTest, WhatNobodyKnowsGivesNothingAndCanBeReplaced) {
  set("playerInfo.king.policy.slotData", BSONObject(R"(["oldCiv","usCiv"])"));
  set("gameSettings.policyConfig.policies.usCiv", nullptr);
  set("gameSettings.policyConfig.policies.cnCiv.fixedBuff", "luckBuff");
  i.king.start();
  EXPECT_EQ(getKingBuffText(i, policy("usCiv").buff(attribute::main)), "?");
  EXPECT_EQ(policy("usCiv").whyNotUpgrade(attribute::main).reason, Refusal::gone);
  // The slot still names a policy that the settings no longer have. It gives no buff, and the
  // start gets through it.
  EXPECT_EQ(at("playerInfo.policyBuff.trainTSBuff"), 0);
  // An unknown entry doesn't block its slot: a known policy can be put in its place.
  slots.put(king::policy, 0, "cnCiv");
  slots.put(king::policy, 1, "romaCiv");
  // The buff named in the settings isn't one the code knows, so it gets no field of its own,
  // although its policy stands in a slot.
  EXPECT_FALSE(game.at("playerInfo.policyBuff").HasField("luckBuff"));
  EXPECT_EQ(at("playerInfo.policyBuff.trainMoneyBuff"), 1);

  set("playerInfo.king.equipment.harvestID", "oldSword");
  // The time runs out for a piece that doesn't exist. The upgrade still ends, or no other could
  // begin, but no level is given, not even to the shield.
  pass(500);
  EXPECT_FALSE(game.at("playerInfo.king.equipment.upgrading").b());
  EXPECT_EQ(piece("elfShield").level(attribute::main), 3);

  // Without any settings the start and a frame still have to run through. No slot is open then,
  // and each policy counts as gone.
  for (const char* settings : {"policyConfig", "equipmentConfig"})
    set("gameSettings." + std::string(settings), nullptr);
  i.king.start();
  pass(1);
  EXPECT_EQ(slots.open(king::policy), 0);
  EXPECT_EQ(policy("cnCiv").whyNotUpgrade(attribute::main).reason, Refusal::gone);
}

}  // namespace
