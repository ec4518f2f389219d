// An opponent of the past at the head of the battle panel: the name, the date and the story of his battle.
#pragma once

#include "engine/ScrollView.h"
#include "engine/Text.h"
#include "ui/Piece.h"

class StoryHead : public Piece {
 public:
  explicit StoryHead(Parent parent) : Piece(parent) {}

  void set(FieldView opponent);

 private:
  std::string date(std::string words) const;

  Room room_{Place::inside(), 2};
  Text name_{this, {}, room_.top(28), look::heading}, date_{this, {}, room_.top(22), look::small};
  ScrollView page_{this, room_.rest()};
  Text story_{&page_.content, {}, {}, look::small};
};
