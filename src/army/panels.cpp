#include "army/ArmyRules.h"
#include "army/CtlBarrackTrain.h"

void ArmyRules::addPanels(UIEngine& u) { u.add<CtlBarrackTrain>(); }
