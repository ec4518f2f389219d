// The player's nation: its council, and the world war over real cities.
#pragma once

#include "core/Feature.h"
#include "core/Interval.h"

class NationRules : public Feature {
 public:
  explicit NationRules(DataEngine& i);

  void start() override { isAsked_ = false; }
  void frame(double dt) override;  // asks for what has changed in the world

 private:
  void take(BSONObject answer);

  bool isAsked_ = false;  // for all cities, once in a start
  Interval outdated_{200};
};
