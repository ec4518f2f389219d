// A player uses what he has, and his game is killed each time. He has what he paid for, or the price.
#include "army/Magic.h"
#include "battle/BattleRules.h"
#include "battle/Stamina.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "core/HonorChest.h"
#include "core/Messages.h"
#include "core/Opponents.h"
#include "core/Ranks.h"
#include "inventory/InventoryRules.h"
#include "inventory/PlayerItems.h"
#include "king/Advantage.h"
#include "king/Exchange.h"
#include "king/KingRules.h"
#include "quests/QuestRules.h"
#include "shop/Casino.h"
#include "shop/ShopItem.h"
#include "tests/shared/Holdings.h"
#include "tests/shared/PlayedGame.h"

namespace {

// Makes each payment of a table in a running game, cuts the game off a moment later and starts it
// again on the same device. `stock` takes what he holds before, after and at the restart, and the
// last has to equal one of the other two. A payment that was lost is made again until it lasts, so
// the next one begins with its result and the order of the table counts. At the end a second
// device signs in and has to show the same.
bool buy(DataEngine& i, const ShopKind& kind, const char* name) {
  ShopItem(i, kind, name).ask();
  return i.gemUsage.doGemUsage();
}

// With what "spoils.json" brings.
std::string letter(const DataEngine& i) {
  // Gives the first message that can still be claimed, or an empty text, which the test takes as a
  // sign that the letter hasn't come yet.
  for (FieldView message : FieldView(i.d.db)["interact"]["messages"])
    if (canClaim(message)) return message["umid"].text();
  return {};
}

// An expedition loses its first battle. Its army comes back for gems, and now nobody is a match for it.
bool comeBack(DataEngine& i) {
  auto meet = [&i](Value strength) {
    // A copy of his own units in which just the numbers are changed. Both opponents get it, so the
    // second is as strong as the first.
    BSONObject units = FieldView(i.d.db)["units"];
    for (std::string_view type : kUnitTypes) units[type]["own"] = strength;
    BSONObject opponent{{"units", units}}, opponents{{"first", opponent}, {"second", opponent}};
    i.opponents.expeditionOppList = opponents;
  };
  Expedition& expedition = i.battle.expedition;
  meet(100'000);
  // 100 against 100'000 of each type, so that the battle is lost.
  i.d.db["playerInfo"]["expedition"]["units"]["heavyInfantry"]["own"] = 100;
  if (expedition.startBattle()) return false;
  expedition.frame();
  // The server's time is moved on between two frames, so that the battle ends without waiting.
  // `meet(0)` has to come after that, or he would have lost to nobody.
  i.d.serverTime += 10'000;
  expedition.frame();
  meet(0);
  return i.gemUsage.gemRequest("expeditionResurrect", "ResurrectHint") && i.gemUsage.doGemUsage();
}

// All that these payments change.
Holdings stock(FieldView db) {
  // What isn't named here isn't compared. A payment that changes only something else would look as
  // if it had changed nothing and fail the test, so its field has to be added.
  return holdingsOf(db, {"scrolls", "compoundScrolls", "items", "buff", "playerInfo.gem", "playerInfo.items",
                         "playerInfo.king", "playerInfo.pvpData", "playerInfo.broCoin", "playerInfo.bet",
                         "playerInfo.advancedBuff", "playerInfo.arena", "playerInfo.expedition"});
}

TEST_F(TwoDevices, WhoIsKilledHasWhatHePaidForOrThePrice) {
  // `pay` tells whether he has paid, so calls that return a refusal are turned round with `!`. It
  // is a plain function pointer: the lambdas can't capture and get what they need from the engine.
  const struct {
    const char* name;
    bool (*pay)(DataEngine&);
  } payments[] = {
      {"an activation", [](DataEngine& i) { return !i.inventory.activate("scroll28"); }},
      {"an upgrade", [](DataEngine& i) { return !i.inventory.upgrade.start("scroll18", 2); }},
      {"crafting", [](DataEngine& i) { return !i.inventory.craft("compoundScroll1"); }},
      {"a sale", [](DataEngine& i) { return !i.inventory.sell("item1", 1, 2); }},
      {"a spell", [](DataEngine& i) { return !castSpell(i, "scroll8"); }},
      {"a boost", [](DataEngine& i) { return !usePlayerItem(i, "allAtk1Day"); }},
      {"a box of scrolls", [](DataEngine& i) { return !usePlayerItem(i, "box1"); }},
      {"a box for the king", [](DataEngine& i) { return !usePlayerItem(i, "box2"); }},
      {"a chest that is prepared", [](DataEngine& i) { return !i.king.chests.prepare(0); }},
      {"a chest that gems open",
       [](DataEngine& i) {
         i.king.chests.gemRequestOpen(0);
         return i.gemUsage.doGemUsage();
       }},
      {"an exchange",
       [](DataEngine& i) {
         return !exchangeItem(i, {&good::policyItem, "cerealsWhite", 6}, 2);
       }},
      {"a better policy",
       [](DataEngine& i) { return !Advantage(i, king::policy, "cnCiv").upgrade(attribute::main); }},
      {"a slot of the king",
       [](DataEngine& i) {
         i.king.slots.gemRequestSlot(king::policy);
         return i.gemUsage.doGemUsage();
       }},
      {"a stage of stamina",
       [](DataEngine& i) {
         payAttack(i, attackStamina(i));
         claimPvPReward(i);
         return readyPvPReward(i) == 0;
       }},
      {"what runs for a day", [](DataEngine& i) { return buy(i, shop::playerItemV2, "DoubleGold"); }},
      {"a boost from the shop", [](DataEngine& i) { return buy(i, shop::playerItem, "allAtk1Day"); }},
      {"a sceptre for coins", [](DataEngine& i) { return buy(i, shop::brotherhood, "sceptreWhite"); }},
      {"a bet", [](DataEngine& i) { return !placeBet(i, bet::gemOnce); }},
      {"ten bets", [](DataEngine& i) { return !placeBet(i, bet::goldTenTimes); }},
      {"the day's reward", [](DataEngine& i) { return i.quests.daily.getDailyRewards(); }},
      {"quests",
       [](DataEngine& i) {
         i.quests.tasks.checkTasks();
         return i.quests.tasks.getAllRewards() > 0;
       }},
      {"the chest of honour",
       [](DataEngine& i) {
         i.ranks.take(BSONObject{{"playerHonorRank", 1}});
         getHonorRewards(i);
         return !isHonorRewardsReady(i);
       }},
      {"the arena's chest",
       [](DataEngine& i) {
         i.opponents.arenaMatchData = BSONObject(R"({"arenaRank": 80, "arenaSize": 101, "matchData": {}})");
         i.battle.arena.getArenaRewards();
         return !i.battle.arena.isArenaRewardsReady();
       }},
      {"an army that comes back", comeBack},
      {"a letter", [](DataEngine& i) { return claimMessage(i, letter(i)); }},
  };
  // `turn` counts on through payments and repeats. A payment lost at 0 seconds is tried again with
  // 0.04, then 0.2, then 2, so it isn't cut off at the same early moment forever.
  constexpr double kMoments[] = {0, 0.04, 0.2, 2};  // after the payment, in seconds
  server.stop();
  server.options.clock = [] { return 1'800'000'000'000; };  // his city gets nothing done meanwhile
  server.start();
  open(device);
  signIn(grownLogsIn);
  server.type("send grown spoils.json");
  ASSERT_TRUE(game->hand.waitUntil([&] { return !letter(game->engine()).empty(); }));
  size_t turn = 0;
  Holdings last;
  for (const auto& [name, pay] : payments) {
    SCOPED_TRACE(name);
    for (bool isPaid = false; !isPaid;) {
      game->hand.advance(0.2);
      const Holdings before = stock(game->engine().d.db);
      ASSERT_TRUE(pay(game->engine()));
      const Holdings after = stock(game->engine().d.db);
      // Without a change, before and after would be the same, and the restart would prove nothing.
      ASSERT_NE(differences(before, after), "");
      game->hand.advance(kMoments[turn++ % std::size(kMoments)]);
      // From here on the files refuse whatever the old game asks for, so it can't save on its way
      // out. The next game finds what was written up to this moment.
      game->platform.files.allow = [](std::string_view, const std::filesystem::path&) { return false; };
      open(device);
      ASSERT_TRUE(game->reachesMain()) << game->hand.screen();
      last = stock(game->engine().d.db);
      // A payment done by half equals neither state and fails below, for instance when gems are
      // gone and nothing came for them. If it was undone entirely, the loop pays once more.
      isPaid = last == after;
      if (!isPaid) {
        ASSERT_EQ(differences(last, before), "") << "nor is it as after the payment:\n"
                                                 << differences(last, after);
      }
    }
  }

  // Time for the last payment to reach the server, from which the other device has to learn it.
  game->hand.advance(3);
  open(other);
  signIn(grownLogsIn);
  EXPECT_EQ(differences(stock(game->engine().d.db), last), "")
      << "also on a device that knows nothing of him";
}

}  // namespace
