// A player equips his king with his finger, in the real game against the server.
#include "core/Goods.h"
#include "core/Path.h"
#include "king/CtlKingAdvantageUI2.h"
#include "king/Exchange.h"
#include "storage/Languages.h"
#include "tests/shared/Audit.h"
#include "tests/shared/PlayedGame.h"

namespace {

struct KingByHand : TwoDevices {
  void SetUp() override { enter(device); }

  void enter(const TestFolder& folder) {
    open(folder);
    signIn([](Accounts& accounts) { return accounts.login("grown", "grown"); });
    openKing();
  }
  void openKing() {
    game->engine().shell.open<CtlKingAdvantageUI2>();
    hand().advance(0.3);
  }
  Hand& hand() { return game->hand; }
  void press(const std::string& words) {
    ASSERT_TRUE(hand().waitFor(words)) << words << '\n' << hand().screen();
    hand().press(words);
    hand().advance(0.2);
  }
  void pressKey(std::string_view key) { press("CtlKingAdvantageUI2/" + game->text(key)); }
  bool toasts(std::string_view key) { return hand().waitFor("ToastMsg/" + game->text(key)); }
  Button& upgrade() { return hand().find<Button>("CtlKingAttribute/" + game->text("BtnUpgrade")); }
  Value at(std::string_view path) { return fieldAt(FieldView(game->engine().d.db), path).GetNumber(); }
  std::string slots() { return fieldAt(FieldView(game->engine().d.db), "playerInfo.king.policy.slotData").Print(); }
  Value income() { return game->engine().city.hourly(kind::bank); }
};

TEST_F(KingByHand, PutsPoliciesIntoSlotsAndBuysOneMore) {
  const Value before = income();
  for (const char* level : {"Palace Lv. 7", "Palace Lv. 9", "VIP Lv. 4", "VIP Lv. 7", "VIP Lv. 10", "Lock/200"})
    EXPECT_TRUE(hand().sees(level)) << level;
  press("Press to fill");
  pressKey("BtnChoose");
  EXPECT_EQ(slots(), R"(["cnCiv",""])");
  EXPECT_EQ(income(), before * 105 / 100);
  press("Press to fill");
  hand().key(Key::escape);  // ends only the choice
  EXPECT_FALSE(hand().sees(game->text("BtnChoose")));
  press("Press to fill");
  pressKey("BtnChoose");
  EXPECT_EQ(slots(), R"(["","cnCiv"])");
  EXPECT_EQ(at("playerInfo.equipmentBuff.heavyInfantryAtk"), 20);

  press("Lock/200");
  press("Question/200");
  EXPECT_EQ(slots(), R"(["","cnCiv",""])");
  EXPECT_EQ(at("playerInfo.gem"), 300);
  server.type("send grown vip60.json");
  EXPECT_TRUE(hand().waitUntil([&] { return slots() == R"(["","cnCiv","",""])"; }));
}

}  // namespace
