// What a full victory over an opponent would bring. Asked once for each: every estimate comes out a little different.
#pragma once

#include "battle/AttackMode.h"
#include "engine/Stack.h"
#include "ui/IconAmount.h"
#include "ui/Piece.h"

class VictoryList : public Piece {
 public:
  explicit VictoryList(Parent parent) : Piece(parent, {0, 0, 0, 150}) {}

  void set(const AttackMode& mode, std::string_view id, bool isAtWar);

 private:
  static constexpr float line = 28;

  Room room_{Place::inside(), 4};
  Text title_{this, "VictoryBrings"_t, room_.top(26), look::heading};
  Stack gains_{this, Stack::down, room_.rest(), 2};
  IconAmount money_{&gains_, "icon_money", {0, 0, 0, line}},
      material_{&gains_, "IconMaterial", {0, 0, 0, line}}, civRes_{&gains_, "iconCiv", {0, 0, 0, line}},
      exp_{&gains_, "Lv", {0, 0, 0, line}};
};
