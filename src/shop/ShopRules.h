// What can be bought, the casino, and what a VIP level gives.
#pragma once

#include "core/Feature.h"

class ShopRules : public Feature {
 public:
  explicit ShopRules(DataEngine& i);

  void addPanels(UIEngine& u) override;
  void start() override;

 private:
  void checkEntries();
};
