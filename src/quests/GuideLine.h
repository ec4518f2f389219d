// What the player could do next: a line of the main screen that leads there. The first steps come first, then what the
// day has to offer, then one of his quests.
#pragma once

#include "engine/Button.h"
#include "ui/Every.h"
#include "ui/Landmark.h"
#include "ui/Piece.h"

class GuideLine : public Piece {
 public:
  GuideLine(Parent parent, Place place);

  // Takes him there by the hand, if somebody knows how. It is asked for the first steps by their task, and without one
  // before they begin and when they are over.
  std::function<bool(std::string_view task)> lead;
  bool hasLine() const { return line_.on(); }

 private:
  void refresh();
  void openGuideDetails();

  bool isDaily_ = false;
  std::string step_;       // the task of the first steps that he is at
  std::string suggested_;  // a quest, until it is finished
  struct Line : Button {
    using Button::Button;
    void draw(Canvas& canvas) override {
      canvas.box({4, 5, box().w - 8, box().h - 9}, isDown() ? look::accent.faded(0.5f) : look::nightLight,
                 look::round - 3);
    }
    Room all{Place::inside({10, 5, 8, 4})};
    Image arrow{this, "arrow", all.left({26, 26})};
    Text title{this, {}, all.rest(), look::onDark};
  } line_{this, {}, [this] { openGuideDetails(); }, Place::inside()};
  Landmark name_{&line_, "GuideLine"};
  Every anew_{this, 0.5, [this] { refresh(); }};
};
