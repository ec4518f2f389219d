/*
 * Registers the seven panels of the world war and the council by their types, the same types by
 * which the shell opens them, as in open<CtlWorldWarUI>.
 */
#include "nation/CtlCouncilDonateCiv.h"
#include "nation/CtlCouncilPayRespect.h"
#include "nation/CtlCouncilUI.h"
#include "nation/CtlWWBattlePreUI.h"
#include "nation/CtlWWBroOccupied.h"
#include "nation/CtlWWDeployUI.h"
#include "nation/CtlWorldWarUI.h"
#include "nation/NationRules.h"

void NationRules::addPanels(UIEngine& u) {
  u.add<CtlWorldWarUI>();
  u.add<CtlWWBattlePreUI>();
  u.add<CtlWWDeployUI>();
  u.add<CtlWWBroOccupied>();
  u.add<CtlCouncilUI>();
  u.add<CtlCouncilDonateCiv>();
  u.add<CtlCouncilPayRespect>();
}
