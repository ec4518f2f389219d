// Soldiers on the sheet of the kit: as cards, to be counted out, and with all that they are worth.
#include "core/Goods.h"
#include "ui/KitSheet.h"
#include "ui/UnitPicker.h"
#include "ui/UnitSheet.h"
#include "ui/UnitTile.h"

// Fills one part of the sheet with unit cards from top to bottom, then goes back up for a second
// column at x = 300 with rows of stars and a tile.
void KitSheet::showUnits() {
  Node& on = add("UnitCard, UnitTile, StarRow", 6 * 94 + 26);
  float y = 0;
  // Naming the type on the first entry is enough, since the bare braces after it convert to the
  // same one. The entries differ in the fields that change a card: lent, attack and health, none
  // owned, not yet open.
  for (const UnitCard::Shown& shown :
       {UnitCard::Shown{.type = "lightInfantry", .phase = 2, .own = 1240, .star = 3},
        {.type = "heavyInfantry", .phase = 5, .lent = true, .own = 75, .star = 1},
        {.type = "cavalry", .phase = 3, .own = 12, .star = 7, .atk = 320, .health = 1900},
        {.type = "navy", .own = 0},
        {.type = "airForce", .opensAt = 19, .own = 0}}) {
    // Cavalry alone has an attack here, 320, and so gets the size with room for power.
    Size size = shown.atk ? UnitCard::withPower : UnitCard::size;
    on.make<UnitCard>(Box{0, y, size.w, size.h}).set(shown);
    // Goes on by the height just used, as the cards are not all of one size.
    y += size.h + look::gap;
  }
  on.make<UnitCard>(Box{0, y, kWidth, UnitCard::wide.h})
      .set({.type = "longRange",
            .phase = 2,
            .own = 1240,
            .star = 5,
            .lost = 310,
            .atkBuff = 35,
            .healthBuff = 120});
  y = 6;
  // Stars without a most, with some of them reached, with all reached, and a count as high as 13.
  for (auto [count, most] : {std::pair<Value, Value>{0, 0}, {2, 0}, {2, 5}, {5, 5}, {13, 0}}) {
    on.make<StarRow>(Box{300, y, 124, 24}).set(count, most);
    y += 34;
  }
  // The five rows of stars start at 6, 40, 74, 108 and 142, so the last ends at 166 and the tile
  // at 196 stays clear of them.
  on.make<UnitTile>(Box{318, 196, UnitTile::size.w, UnitTile::size.h})
      .set({.type = "lightInfantry", .phase = 1, .own = 1240, .star = 5});
}

void KitSheet::showPickers() {
  Node& on = add("AmountPicker, UnitPicker", look::touch + 3 * 116 + 8);
  auto& alone = on.make<AmountPicker>(Box{0, 0, kWidth, look::touch});
  // Room and amount are both 100, which shows the picker at the upper end of its range.
  alone.setRoom(100);
  alone.setAmount(100);
  float y = look::touch + 16;
  for (const UnitCard::Shown& shown :
       {UnitCard::Shown{.type = "heavyInfantry", .phase = 5, .own = 1240, .star = 5},
        {.type = "longRange", .phase = 1, .own = 75},
        {.type = "navy", .opensAt = 5, .own = 0}}) {
    auto& row = on.make<UnitPicker>(Box{0, y, kWidth, UnitPicker::size.h});
    row.set(shown);
    row.setPrice({{good::money, 1110}, {good::timeSand, 310}, {good::population, 3}});
    row.picker.setRoom(100, 3);
    // Heavy infantry is the one entry here with stars, so its picker alone is moved; the other two
    // stay as `setRoom` leaves them.
    if (shown.star) row.picker.move(0.5f);
    y += UnitPicker::size.h + look::gap;
  }
}

void KitSheet::showSheets() {
  const BSONObject army(R"({"unitPhase":2,"own":1240,"star":2,"health":831,"atk":45,"atkSpeed":12,)"
                        R"("atkCriticalOdd":7,"atkAccuracy":20,"atkSplash":3,"miss":5,"armor":5,"morale":10,)"
                        R"("rage":0,"united":10})");
  Node& on = add("UnitSheet", 376);
  auto& own = on.make<UnitSheet>(Box{0, 0, kWidth, 0});
  // Gives a bonus for attack and 0 for any other attribute: an attack of 45 gets 45 * 0.2 = 9.
  own.set("heavyInfantry", army, [](std::string_view attribute, Value value) {
    return attribute == "atk" ? roundEven(static_cast<double>(value) * 0.2) : 0;
  });
  // The counterpart of the sheet above: narrower, with no function for a bonus, no stars, and
  // zeros in all attributes but health and armor.
  on.make<UnitSheet>(Box{0, 232, 208, 0})
      .set("navy", BSONObject{{"own", 75},
                              {"unitPhase", 3},
                              {"health", 9000},
                              {"atk", 0},
                              {"atkSpeed", 0},
                              {"atkCriticalOdd", 0},
                              {"atkAccuracy", 0},
                              {"atkSplash", 0},
                              {"miss", 0},
                              {"armor", 12},
                              {"morale", 0},
                              {"rage", 0},
                              {"united", 0}});
}
