// A kind of soldiers in little room: how they look, how many there are, and their stars.
#pragma once

#include "ui/UnitCard.h"

class UnitTile : public UnitCard {
 public:
  static constexpr Size size{86, 116};
  explicit UnitTile(Parent parent, Place place = {{}, {}, size.w, size.h});

 protected:
  void arrange() override;
};
