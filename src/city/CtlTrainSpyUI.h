// How many spies to train, and the way to send them out.
#pragma once

#include "ui/AmountPicker.h"
#include "ui/Panel.h"
#include "ui/Requirement.h"

class CtlTrainSpyUI : public Panel {
 public:
  explicit CtlTrainSpyUI(UIEngine& u) : Panel(u, "BlackSuite"_t, {720, 420}) {}

 protected:
  // Cost and refusal belong to the amount in count_, so they are out of date until this runs
  // again.
  void update() override;

 private:
  void train();
  void startMarch();

  // Cut from the page before the rest, then divided between the two buttons.
  Room buttons_ = page.bottom(look::line);
  // Opens the panel that asks first; no spy leaves from here.
  Button march_{this, "BtnMarchSpy"_t, [this] { startMarch(); }, buttons_.left(240)};
  Button train_{this, "BtnTrainSpy"_t, [this] { train(); }, buttons_.right(240), look::yes};
  Image spy_{this, {}, page.left({206, 206})};
  AmountPicker count_{this, page.top(look::touch), AmountPicker::nearest};
  CostView cost_{this, Stack::down, page.rest()};
};
