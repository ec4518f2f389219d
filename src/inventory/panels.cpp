/*
 * Adds the inventory panel to the UI engine it is given.
 */
#include "inventory/CtlInventoryUI.h"

void InventoryRules::addPanels(UIEngine& u) { u.add<CtlInventoryUI>(); }
