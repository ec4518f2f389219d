// A player uses what he has, and his game is killed each time. He has what he paid for, or the price.
#include "army/Magic.h"
#include "battle/Stamina.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "inventory/InventoryRules.h"
#include "inventory/PlayerItems.h"
#include "king/Advantage.h"
#include "king/Exchange.h"
#include "king/KingRules.h"
#include "tests/shared/PlayedGame.h"

namespace {

RoutineOf<bool> grown(Accounts& accounts) { return accounts.login("grown", "grown"); }

using Stock = std::map<std::string, std::string>;

// Moments are left out: the work of an example player is always under way.
void add(FieldView field, Stock& all) {
  constexpr Value kMoment = 1'000'000'000'000;
  if (field.isContainer())
    for (FieldView member : field) add(member, all);
  else if (field.GetNumber() < kMoment)
    all[field.path()] = field.Print();
}

// All that these payments change, but for what his city makes meanwhile.
Stock stock(FieldView db) {
  Stock all;
  for (const char* section : {"scrolls", "compoundScrolls", "items", "buff"}) add(db[section], all);
  for (const char* part : {"gem", "items", "king", "pvpData"}) add(db["playerInfo"][part], all);
  return all;
}

TEST_F(TwoDevices, WhoIsKilledHasWhatHePaidForOrThePrice) {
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
  };
  constexpr double kMoments[] = {0, 0.04, 0.2, 2};  // after the payment, in seconds
  open(device);
  signIn(grown);
  size_t turn = 0;
  Stock last;
  for (const auto& [name, pay] : payments) {
    SCOPED_TRACE(name);
    for (bool isPaid = false; !isPaid;) {
      game->hand.advance(0.2);
      const Stock before = stock(game->engine().d.db);
      ASSERT_TRUE(pay(game->engine()));
      const Stock after = stock(game->engine().d.db);
      ASSERT_NE(after, before);
      game->hand.advance(kMoments[turn++ % std::size(kMoments)]);
      game->platform.files.allow = [](std::string_view, const std::filesystem::path&) { return false; };
      open(device);
      ASSERT_TRUE(game->reachesMain()) << game->hand.screen();
      last = stock(game->engine().d.db);
      isPaid = last == after;
      if (!isPaid) {
        ASSERT_EQ(last, before);
      }
    }
  }

  game->hand.advance(3);
  open(other);
  signIn(grown);
  EXPECT_EQ(stock(game->engine().d.db), last) << "also on a device that knows nothing of him";
}

}  // namespace
