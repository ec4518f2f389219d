// Trains units for the expedition.
#pragma once

#include "army/CtlTrainUI.h"
#include "battle/Expedition.h"
#include "ui/Panel.h"

// Wraps the common training view for the expedition's army, below a hint, and clears that view
// whenever the panel is shown.
class CtlExpeditionTrainUI : public Panel {
 public:
  explicit CtlExpeditionTrainUI(UIEngine& u) : Panel(u, "Training"_t) {}

 protected:
  void onShown() override { training_.clear(); }

 private:
  Text hint_{this, "ExpeditionTrainHint"_t, page.top(30), look::small};
  Node rest_{this, page.rest()};
  CtlTrainUI training_{&rest_, kExpeditionArmy};
};
