// The barrack of a brotherhood: its president trains the army and raises the building; all see what it has, and borrow
// from it.
#pragma once

#include "brotherhood/CtlBroBarrackUpgrade.h"
#include "brotherhood/CtlBroCampUI.h"
#include "brotherhood/CtlBroTrainUI.h"
#include "brotherhood/CtlBroUnitInfoUI.h"
#include "brotherhood/MemberPanel.h"
#include "ui/TabView.h"

class CtlBroBarrackUI : public MemberPanel {
 public:
  explicit CtlBroBarrackUI(UIEngine& u) : MemberPanel(u, "BtnBroBarrack"_t) {}

 private:
  TabView tabs_{this, page.rest()};
  CtlBroTrainUI training_{tabs_.page("BtnTrain"_t)};
  CtlBroCampUI camp_{tabs_.page("Camp"_t)};
  CtlBroUnitInfoUI units_{tabs_.page("UnitsInfo"_t)};
  CtlBroBarrackUpgrade upgrade_{tabs_.page("BtnUpgrade"_t)};
};
