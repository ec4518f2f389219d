// The light sheet that most of the game's screens are drawn on, in the middle of the screen. Hidden until it is opened.
#pragma once

#include "engine/Text.h"

class Panel : public Node {
 public:
  Panel(Parent parent, std::string title, Size size);

  bool solid() const override { return true; }
  void setTitle(std::string title) { title_.set(std::move(title)); }

 protected:
  static constexpr float kTitleHeight = 56;  // of the bar at the top; without a title there is none
  void draw(Canvas& canvas) override;

 private:
  Text title_{this};
};
