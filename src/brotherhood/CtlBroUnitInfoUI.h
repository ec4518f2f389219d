// What the units of a brotherhood are worth.
#pragma once

#include "brotherhood/BrotherhoodRules.h"
#include "engine/RowList.h"
#include "ui/UnitSheet.h"

// Reads the brotherhood's record again at each update, so the sheets follow its units without a
// signal of their own.
class CtlBroUnitInfoUI : public Piece {
 public:
  explicit CtlBroUnitInfoUI(Parent parent) : Piece(parent, Place::inside()) {
    sheets_.keepsPlace = true;
    sheets_.whenEmpty.set("BroNoUnits"_t);
  }

 protected:
  void update() override {
    sheets_.fill(kUnitTypes, [this](UnitSheet& sheet, std::string_view type) {
      FieldView record = i.brotherhood.record()["units"][type];
      sheet.namesType = true;
      // A type whose unitPhase is 0 leaves its sheet unset and answers false; above 0 it is set
      // and answers true.
      if (record["unitPhase"] > 0) sheet.set(type, record);
      return record["unitPhase"] > 0;
    });
  }

 private:
  RowList<UnitSheet> sheets_{this, Place::inside()};
};
