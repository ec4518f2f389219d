/*
 * Adds a line of prices and a number picker to the card. set() lets the card fill itself first and
 * then replaces the name and decides whether the row is locked. setPrice() reads that lock, so it
 * has to come after set(). arrange() works the same way: the card's own layout runs first, and the
 * boxes given after it count.
 */
#include "ui/UnitPicker.h"

#include "core/Units.h"
#include "engine/ShowEach.h"

UnitPicker::UnitPicker(Parent parent, Place place, AmountPicker::Rounding rounding)
    : UnitCard(parent, place), picker(this, {}, rounding) {}

void UnitPicker::set(const Shown& shown, bool mayPick) {
  UnitCard::set(shown);
  // The phase goes in as it is, not raised to 1 as the card does for its picture: finding no unit
  // is what locks the row.
  const Unit* unit = findUnit(shown.type, shown.phase);
  if (unit) name_.set(text(shown.type) + " - " + text(unit->name));
  type_.hide();
  isLocked_ = !unit;
  prices_.grey = isLocked_;
  picker.setInteractable(unit && mayPick);
}

void UnitPicker::setPrice(const Cost& cost) {
  auto show = [this](IconAmount& line, const Lot& lot) {
    line.icon.set(lot.good->picture);
    line.set(isLocked_ ? 0 : lot.amount);
  };
  showEach(prices_, lines_, cost.lots(), show, "", Box{}, look::small);
}

void UnitPicker::arrange() {
  constexpr float kTop = 4, kLine = 23, kPrices = kTop + kLine;
  float x = pictureBox.right() + 8, right = boxNow().w - 6, number = own_.wish(0).w;
  UnitCard::arrange();
  giveBox(stars_, {pictureBox.x, pictureBox.bottom() + 1, pictureBox.w, 18});
  giveBox(name_, {x, kTop, right - x, kLine});
  // Prices and powers share one line, left of the own number. At a width of 430 with a number 40
  // wide, room is 288, attack gets 134.4 and health the other 153.6.
  const float room = right - x - number - 8, atk = (right - x) * 0.4f;
  giveBox(prices_, {x, kPrices, room, kLine});
  giveBox(atk_, {x, kPrices, atk, kLine});
  giveBox(health_, {x + atk, kPrices, room - atk, kLine});
  giveBox(own_, {right - number, kPrices, number, kLine});
  giveBox(picker, {x, boxNow().h - look::touch, right - x, look::touch});
}
