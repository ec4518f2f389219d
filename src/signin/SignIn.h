// The ways into the game. Their rules are `i.accounts`.
#pragma once

#include "core/Feature.h"

class SignIn : public Feature {
 public:
  explicit SignIn(DataEngine& i) : Feature(i, "signin") {}
  void addPanels(UIEngine& u) override;
};
