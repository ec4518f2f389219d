// Asks whether the building that follows the finger may stay
// where it is. What the answers do is said by whoever opens it.
#pragma once

#include "city/BuildingBar.h"
#include "engine/Button.h"
#include "ui/Landmark.h"

class CtlPlacing : public BuildingBar {
 public:
  using BuildingBar::BuildingBar;

  struct Answers {
    std::function<bool()> yes;  // false: it can't stay here, and the question remains
    std::function<void()> no = {};
  };
  void open(CtlBuildingAnimation& building, Answers answers);
  void yes();
  void no();

  Size wish(float) const override { return {264, look::touch + 16}; }
  bool onBack() override {
    no();
    return true;
  }

 private:
  Answers answers_;
  Button no_{this, "No"_t, [this] { no(); }, {8, 8, 120, look::touch}, look::danger};
  Button yes_{this, "Sure"_t, [this] { yes(); }, {136, 8, 120, look::touch}, look::yes};
  Landmark keep_{&yes_};  // "Sure Bank"
  WayOut out_{&no_, *this};
};
