// Who is left of the player's expedition.
#pragma once

#include "core/Format.h"
#include "core/Units.h"
#include "engine/Image.h"
#include "engine/Text.h"
#include "storage/Database.h"
#include "ui/Piece.h"
#include "ui/StarRow.h"

// Shows for each unit type how many are left in the expedition's army. The constructor makes one
// column per type, and set fills them. The numbers come from the army that set is given, while
// phase and stars come from the player's units in the database.
class CtlExpeditionUnitLeftUI : public Piece {
 public:
  CtlExpeditionUnitLeftUI(Parent parent, Place place) : Piece(parent, place) {
    int n = 0;
    for (CtlExpeditionLeftUnit*& unit : units_)
      unit = &make<CtlExpeditionLeftUnit>(Place::inside().column(n++, static_cast<int>(kUnitTypes.size())));
  }

  void set(FieldView army) {  // by type, with "own"
    for (std::string_view type : kUnitTypes) {
      FieldView atHome = i.d.db["units"][type];
      const Value phase = atHome["unitPhase"].GetNumber();
      CtlExpeditionLeftUnit& shown = *units_[type];
      // Phase 0 still gets a picture, that of phase 1, shown grey with dashes for the number and
      // no stars.
      const Unit* unit = findUnit(type, std::max<Value>(1, phase));
      shown.icon.set(unit ? unit->name : "");
      shown.icon.grey = phase < 1;
      shown.own.set(phase < 1 ? "- -" : getNumberText(army[type]["own"].GetNumber(), i.lng));
      shown.stars.set(phase < 1 ? 0 : atHome["star"].GetNumber());
    }
  }

 private:
  // The number stands beside its picture, and the stars below the number.
  struct CtlExpeditionLeftUnit : Node {
    using Node::Node;
    // The order matters: the number gets what the icon and the stars leave over.
    Room room{Place::inside(), 2};
    Image icon{this, {}, room.left({48, 48})};
    StarRow stars{this, room.bottom(16)};
    Text own{this, {}, room.rest()};
  };
  PerUnit<CtlExpeditionLeftUnit*> units_{};
};
