/*
 * Adds the training and the research panel to the UI engine.
 */
#include "army/ArmyRules.h"
#include "army/CtlBarrackTrain.h"
#include "army/CtlResearchUI.h"

void ArmyRules::addPanels(UIEngine& u) {
  u.add<CtlBarrackTrain>();
  u.add<CtlResearchUI>();
}
