// What the barrack does: it trains the city's army, and tells what its units are worth.
#pragma once

#include "army/CtlTrainUI.h"
#include "army/CtlUnitInfoUI.h"
#include "ui/Panel.h"
#include "ui/TabView.h"

class CtlBarrackTrain : public Panel {
 public:
  explicit CtlBarrackTrain(UIEngine& u) : Panel(u, "Training"_t) {}

 protected:
  void onShown() override { training_.clear(); }

 private:
  TabView tabs_{this, page.rest()};
  CtlTrainUI training_{tabs_.page("TrainUnits"_t), kCityArmy};
  CtlUnitInfoUI units_{tabs_.page("UnitsInfo"_t)};
};
