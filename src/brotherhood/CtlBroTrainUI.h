// The president trains the brotherhood's army from its treasury. From here everybody gets to borrow.
#pragma once

#include "army/CtlTrainUI.h"
#include "brotherhood/BrotherhoodRules.h"

class CtlBroTrainUI : public CtlTrainUI {
 public:
  explicit CtlBroTrainUI(Parent parent) : CtlTrainUI(parent, kBroArmy, 160) {}

 protected:
  void onShown() override { clear(); }

 private:
  void openBorrowUI();

  Button borrow_{this, "BtnBorrow"_t, [this] { openBorrowUI(); }, beside};
};
