// What the player could do next: a line of the main screen that leads there. The first steps come first, then what the
// day has to offer, then one of his quests.
#pragma once

#include "engine/Button.h"
#include "ui/Every.h"
#include "ui/Piece.h"

class GuideLine : public Piece {
 public:
  GuideLine(Parent parent, Place place) : Piece(parent, place) {}

 private:
  void refresh();
  void openGuideDetails();

  bool isDaily_ = false;
  std::string suggested_;  // a quest, until it is finished
  Button line_{this, {}, [this] { openGuideDetails(); }, Place::inside(), look::night};
  Every anew_{this, 0.5, [this] { refresh(); }};
};
