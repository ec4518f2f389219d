// The king: his policies, his equipment, and the chests that bring such goods.
#pragma once

#include "core/Feature.h"
#include "king/KingSlots.h"

class KingRules : public Feature {
 public:
  explicit KingRules(DataEngine& i);

  void addPanels(UIEngine& u) override;
  void start() override { slots.start(); }
  void frame(double) override;

  KingSlots slots{i_};
};
