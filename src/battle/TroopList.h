// The army of an opponent, as the player's spies see it.
#pragma once

#include "engine/RowList.h"
#include "ui/UnitCard.h"

class TroopList : public RowList<UnitCard> {
 public:
  TroopList(Parent parent, Place place) : RowList(parent, place, UnitCard::withPower) {
    whenEmpty.set("NoEnemyTroops"_t);
  }

  void set(FieldView opponent);
};
