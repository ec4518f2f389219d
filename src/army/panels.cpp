#include "army/ArmyRules.h"
#include "army/CtlResearchUI.h"

void ArmyRules::addPanels(UIEngine& u) { u.add<CtlResearchUI>(); }
