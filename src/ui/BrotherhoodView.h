// A brotherhood, from any record of one: emblem, flag and name, its level with the way to the next, and its honour.
// What the record lacks is left out.
#pragma once

#include "ui/Bar.h"
#include "ui/GroupLine.h"
#include "ui/IconAmount.h"
#include "ui/Piece.h"

class BrotherhoodView : public Piece {
 public:
  explicit BrotherhoodView(Parent parent, Place place = {}) : Piece(parent, place) {}

  void set(FieldView brotherhood);

  Size wish(float) const override { return {0, look::line}; }

 protected:
  void arrange() override;

 private:
  Image emblem_{this};
  GroupLine name_{this};
  Bar level_{this};
  Text levelAlone_{this};  // of others nobody knows how far the next one is
  IconAmount honor_{this, "Honor"};
};
