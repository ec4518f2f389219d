/*
 * Shows how full the barrack is and a card for each unit type. The cards are made once in the
 * constructor, in the order of kUnitTypes, and update() relies on that order when it fills them
 * from the record.
 */
#include "brotherhood/CtlBroCampUI.h"

#include "brotherhood/BrotherhoodRules.h"
#include "core/Format.h"

CtlBroCampUI::CtlBroCampUI(Parent parent) : Piece(parent, Place::inside()) {
  constexpr int kColumns = 3;
  Place line;
  for (int n = 0; n < std::ssize(kUnitTypes); ++n) {
    if (n % kColumns == 0) line = inside_.top(UnitCard::size.h);
    cards_.push_back(&make<UnitCard>(line.column(n % kColumns, kColumns)));
  }
}

void CtlBroCampUI::update() {
  FieldView record = i.brotherhood.record(), barrack = record["barrack"];
  emblem_.set(record["brotherhoodIcon"].str());
  level_.set("Lv. " + std::to_string(record["barrackLv"].GetNumber()));
  // maxPopulation is the amount in one bar and the limit in the other: with 40 of 100 places taken
  // and 500 possible, they read 100/500 and 40/100.
  most_.set(barrack["maxPopulation"].GetNumber(), i.brotherhood.barrack.mostPopulation());
  current_.set(barrack["currentPopulation"].GetNumber(), barrack["maxPopulation"].GetNumber());
  for (size_t n = 0; n < cards_.size(); ++n) {
    UnitCard::Shown shown = UnitCard::read(kUnitTypes[n], record["units"][kUnitTypes[n]]);
    shown.opensAt = unlockLevel(record["Barrack"], shown.type);
    cards_[n]->set(shown);
  }
}

void CtlBroCampUI::Population::set(Value amount, Value most) {
  bar.set(amount, most);
  bar.label.set(getNumberText(amount, i.lng) + '/' + getNumberText(most, i.lng));
}
