// Who the opponent of the battle panel is, what honour is at stake, and how long the army needs.
#pragma once

#include "battle/AttackMode.h"
#include "ui/IconAmount.h"
#include "ui/Piece.h"
#include "ui/PlayerLine.h"

class OpponentHead : public Piece {
 public:
  OpponentHead(Parent parent, Place place) : Piece(parent, place) {}

  void set(const AttackMode& mode, std::string_view id, FieldView opponent);

 private:
  // Where his nation and the player's are at war.
  struct War : Node {
    using Node::Node;
    Room room{Place::inside(), 4};
    Image home{this, {}, room.left({36, 24})}, swords{this, "BtnBattle", room.left({26, 26})},
        enemy{this, {}, room.left({36, 24})};
  };

  Room room_{Place::inside(), 6};
  PlayerLine player_{this, room_.top(52)};
  IconAmount honor_{this, "Honor", room_.top(26)};
  Room way_ = room_.top(26);
  War war_{this, way_.right(106)};
  IconAmount eta_{this, "Hourglass", way_.rest()};
};
