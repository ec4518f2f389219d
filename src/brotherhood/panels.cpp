#include "brotherhood/BrotherhoodRules.h"

void BrotherhoodRules::addPanels(UIEngine&) {}
