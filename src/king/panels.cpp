#include "king/CtlKingChestUI.h"
#include "king/KingRules.h"

void KingRules::addPanels(UIEngine& u) { u.add<CtlKingChestUI>(); }
