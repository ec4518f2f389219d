// Whether the player can use something now. What he can't use is
// grey: dead, or, if the refusal has a text, answering with it.
//
//   setUsable(upgrade_, canPay && !busy);
//   setUsable(upgrade_, building.whyNotUpgrade());
#pragma once

#include "core/Refusal.h"

class Button;
class Node;

void setUsable(Button& button, const Refusal& why);
void setUsable(Button& button, bool usable);
void setUsable(Node& tile, bool usable);  // an icon or a part of a row
