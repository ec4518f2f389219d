// Who the opponent of the battle panel is, what honour is at stake, and how long the army needs.
#pragma once

#include "battle/AttackMode.h"
#include "engine/Stack.h"
#include "ui/IconAmount.h"
#include "ui/Piece.h"
#include "ui/PlayerLine.h"

class OpponentHead : public Piece {
 public:
  explicit OpponentHead(Parent parent) : Piece(parent) { player_.tellsNation = true; }

  void set(const AttackMode& mode, std::string_view id, FieldView opponent);

  Size wish(float width) const override { return rows_.wish(width); }

 private:
  // Where his nation and the player's are at war.
  struct War : Node {
    using Node::Node;
    Room room{Place::inside(), 4};
    Image home{this, {}, room.left({36, 24})}, swords{this, "BtnBattle", room.left({26, 26})},
        enemy{this, {}, room.left({36, 24})};
  };

  Stack rows_{this, Stack::down, Place::inside(), 6};
  PlayerLine player_{&rows_};
  IconAmount honor_{&rows_, "Honor", {0, 0, 0, 26}};
  Node way_{&rows_, {0, 0, 0, 26}};
  Room wayRoom_;
  War war_{&way_, wayRoom_.right(106)};
  IconAmount eta_{&way_, "Hourglass", wayRoom_.rest()};
};
