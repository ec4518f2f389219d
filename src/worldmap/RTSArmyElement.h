// Troops on the map, and whose they are.
#pragma once

#include "engine/Stack.h"
#include "ui/Piece.h"
#include "ui/PlayerLine.h"
#include "ui/UnitSheet.h"

class RTSArmyElement : public Piece {
 public:
  explicit RTSArmyElement(Parent parent, Place place = {}) : Piece(parent, place) {}

  void set(const PlayerLine::Player& owner, FieldView army);

  Size wish(float width) const override;

 protected:
  void arrange() override;

 private:
  PlayerLine player_{this};
  Stack units_{this};
  std::vector<UnitSheet*> sheets_;
};

// The owner as records of troops, marches and fights have him.
PlayerLine::Player ownerOf(const DataEngine& i, FieldView record);
