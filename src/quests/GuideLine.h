// What the player could do next: a line of the main screen that leads there. The first steps come first, then what the
// day has to offer, then one of his quests.
#pragma once

#include "engine/Button.h"
#include "ui/Every.h"
#include "ui/Piece.h"

class GuideLine : public Piece {
 public:
  GuideLine(Parent parent, Place place) : Piece(parent, place) { line_.arrow.pointsOn = true; }

 private:
  void refresh();
  void openGuideDetails();

  bool isDaily_ = false;
  std::string suggested_;  // a quest, until it is finished
  // Fingers find more of it than eyes: what is below belongs to the city.
  struct Line : Button {
    using Button::Button;
    static constexpr float seen = 34;
    void draw(Canvas& canvas) override { look::plate(canvas, {box().w, seen}); }
    Image arrow{this, "arrow", {8, 5, 24, 24}};
    Text title{this, {}, Room(Place::inside({40, 0, 8, 0})).top(seen), look::onDark};
  } line_{this, {}, [this] { openGuideDetails(); }, Place::inside()};
  Every anew_{this, 0.5, [this] { refresh(); }};
};
