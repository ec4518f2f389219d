#include "city/panels.h"

#include "city/CtlBackLayer.h"

void addCityPanels(UIEngine& u) { u.add<CtlBackLayer>(); }
