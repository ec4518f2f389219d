// Whom the player can attack: where the opponent of each mode lies, and until when he may be attacked.
#pragma once

#include "core/DataEngine.h"

class Opponents {
 public:
  explicit Opponents(DataEngine& i) : i_(i) {}

 private:
  DataEngine& i_;
};
