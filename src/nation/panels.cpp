#include "nation/CtlCouncilDonateCiv.h"
#include "nation/CtlCouncilPayRespect.h"
#include "nation/CtlCouncilUI.h"

void NationRules::addPanels(UIEngine& u) {
  u.add<CtlCouncilUI>();
  u.add<CtlCouncilDonateCiv>();
  u.add<CtlCouncilPayRespect>();
}
