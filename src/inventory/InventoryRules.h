// Scrolls, items, spells and boxes: holding and using them.
#pragma once

#include "core/Feature.h"

class InventoryRules : public Feature {
 public:
  explicit InventoryRules(DataEngine& i) : Feature(i, "inventory") {}
};
