// What the player does with his own army: training and research.
#pragma once

#include "army/Magic.h"
#include "army/Research.h"
#include "core/Feature.h"

class ArmyRules : public Feature {
 public:
  explicit ArmyRules(DataEngine& i) : Feature(i, "army") { addResearch(i); }
  void addPanels(UIEngine& u) override;
  void frame(double) override {
    checkResearch(i_);
    checkSpells(i_);
  }
};
