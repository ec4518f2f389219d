// Counts out soldiers and other goods, by hand and by code.
#include "core/Goods.h"
#include "core/Path.h"
#include "engine/Slider.h"
#include "tests/ui/KitGame.h"
#include "ui/AmountPicker.h"
#include "ui/Requirement.h"
#include "ui/UnitPicker.h"
#include "ui/UnitSheet.h"

namespace {

// Each row first moves the slider by code and then types into the field, so both ways have to keep
// the same limits. For room 10 at 3 each, half the slider is 5, which holds one whole 3. The typed
// 100 is cut to 10 / 3 = 3, and the slider then stands at 3 * 3 / 10 = 0.9. No room, less than
// none and a price of 0 give an amount of 0.
TEST_F(KitGame, ASliderAndAFieldGiveOneAmount) {
  using enum AmountPicker::Rounding;
  struct Case {
    AmountPicker::Rounding rounding;
    Value room, one;
    float part;  // of the slider
    Value given;
    std::string typed;
    Value taken;
    float then;  // where the slider stands
  };
  for (const Case& c : {Case{fitting, 10, 3, 0.5f, 1, "100", 3, 0.9f},
                        {fitting, 5, 1, 0.5f, 2, "", 0, 0},   // halves go to the even number,
                        {fitting, 7, 1, 0.5f, 4, "0", 0, 0},  // and an emptied field reads "0"
                        {fitting, 0, 3, 1, 0, "5", 0, 0},
                        {fitting, -20, 3, 0.5f, 0, "5", 0, 0},  // more soldiers than room
                        {fitting, 100, 0, 1, 0, "5", 0, 0},
                        {nearest, 500, 2, 0.5f, 125, "300", 250, 1},
                        {down, 75, 1, 0.99f, 74, "999999999", 75, 1}}) {
    SCOPED_TRACE(std::to_string(c.room) + " for " + std::to_string(c.one) + " each");
    auto& picker = stage.make<AmountPicker>(Box{0, 0, 400, 56}, c.rounding);
    int told = 0;
    picker.changed = [&](Value) { ++told; };
    picker.setRoom(c.room, c.one);
    picker.move(c.part);
    EXPECT_EQ(picker.amount(), c.given);
    // Moving the slider by code tells nobody, so a caller that does it gets no call back.
    EXPECT_EQ(told, 0);
    hand.press(*picker.children().back());
    hand.key(Key::selectAll);
    c.typed.empty() ? hand.key(Key::del) : hand.type(c.typed);
    hand.key(Key::enter);
    EXPECT_EQ(picker.amount(), c.taken);
    EXPECT_EQ(picker.children().back()->caption(), std::to_string(c.taken));
    EXPECT_FLOAT_EQ(picker.part(), c.then);
    // The comparison counts as 0 or 1: one call for a typed amount that differs from the former
    // one, however many digits it had, and none when it stays the same.
    EXPECT_EQ(told, c.taken != c.given);
    // The callback holds a reference to this round's counter, so the picker has to go before the
    // round ends.
    picker.destroy();
  }
}

TEST_F(KitGame, AnAmountFollowsItsRoomAndCanGoBeyond) {
  auto& picker = stage.make<AmountPicker>(Box{0, 0, 400, 56}, AmountPicker::nearest);
  picker.setRoom(100);
  picker.setAmount(80);
  picker.setRoom(50);
  EXPECT_EQ(picker.amount(), 50);
  picker.setRoom(100);
  // What a smaller room has cut off doesn't come back with a larger one: 80 became 50 and stays
  // 50.
  EXPECT_EQ(picker.amount(), 50);
  // From here the room no longer cuts an amount set by code, while the slider stops at its end,
  // which is 1. A drag by hand still gives no more than the room, here 90.
  picker.goesBeyond = true;
  picker.setAmount(300);
  picker.setRoom(90);
  EXPECT_EQ(picker.amount(), 300);
  EXPECT_EQ(picker.part(), 1);

  Value told = -1;
  picker.changed = [&](Value amount) { told = amount; };
  const Node& slider = *picker.children().front();
  Box place = slider.rect();
  hand.drag(place.centre(), {place.right(), place.centre().y});
  EXPECT_EQ(told, 90);
}

TEST_F(KitGame, APriceTellsWhatIsMissing) {
  i.d.db["playerInfo"] = DataTree::obj();
  putAt(i.d.db, "playerInfo.maxPopulation", 100);
  putAt(i.d.db, "playerInfo.currentPopulation", 90);
  putAt(i.d.db, "playerInfo.timeSand.curPoints", 600);
  auto& cost = stage.make<CostView>(Stack::down, Box{0, 0, 400, 200});
  // Reads the rows that are on as one line, pictures by their name and the rest by their caption.
  // The short advance lets the view take up changed data, so a new population shows without
  // another call of set.
  auto words = [&] {
    std::string all;
    hand.advance(0.1);
    for (const Node* row : cost.children()) {
      if (!row->on()) continue;
      for (const Node* child : row->children()) {
        auto* image = dynamic_cast<const Image*>(child);
        std::string word = image ? image->name() : child->caption();
        if (!word.empty()) all += word + ' ';
      }
    }
    return all;
  };
  // Free population is 100 - 90 = 10, then 5, and 0 rather than -20 once there are 120. The 620 is
  // more than the 600 held and its row is still ok, so the first price decides.
  cost.set({{good::population, 10}, {good::timeSand, 310}}, {{good::timeSand, 620}});
  EXPECT_EQ(words(), "iconHouse 10/10 button-ok Hourglass 310 620 button-ok ");
  EXPECT_TRUE(cost.met());
  putAt(i.d.db, "playerInfo.currentPopulation", 95);
  EXPECT_EQ(words(), "iconHouse 10/5 button-no Hourglass 310 620 button-ok ");
  putAt(i.d.db, "playerInfo.currentPopulation", 120);
  cost.set({{good::population, 10}, {good::timeSand, 0}}, {{good::timeSand, 620}});
  EXPECT_EQ(words(), "iconHouse 10/0 button-no frozenHourglass 0 620 button-ok ");
  EXPECT_FALSE(cost.met());
}

TEST_F(KitGame, ASheetLeavesOutWhatAUnitLacks) {
  auto& sheet = stage.make<UnitSheet>(Box{0, 0, 400, 0});
  BSONObject record(
      R"({"unitPhase":2,"own":1234,"star":2,"atk":1000,"health":25,"atkSpeed":0,"atkCriticalOdd":7,
      "atkAccuracy":0,"atkSplash":0,"miss":0,"armor":0,"morale":0,"rage":0})");
  // The extra is counted for the attack alone: 1000 * 8 / 100 = 80, shown behind the value as +80.
  sheet.set("heavyInfantry", record,
            [](std::string_view attribute, Value value) { return attribute == "atk" ? value * 8 / 100 : 0; });
  hand.advance(0.1);
  for (const char* seen : {"Spearman", "1,234", "Attack", "1,000 +80", "25", "Critical hits"})
    EXPECT_TRUE(hand.sees(seen)) << seen << hand.screen();
  // A value of 0 is left out just like one that the record lacks.
  EXPECT_FALSE(hand.sees("Armor"));
  EXPECT_FALSE(hand.sees("Unity"));  // the record doesn't know it, and the log says so
  EXPECT_TRUE(std::ranges::any_of(platform.log.lines(),
                                  [](const auto& line) { return line.text == " 属性不存在 united"; }));
}

}  // namespace
