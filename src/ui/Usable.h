// Whether the player can use something now. What he can't
// use is grey: dead, or, with a reason, answering with it.
//
//   setUsable(upgrade_, canPay && !busy);
//   setUsable(kingship_, level >= 5, text("KingshipLock", 5));
#pragma once

#include "std.h"

class Button;
class Node;

void setUsable(Button& button, bool usable, std::string why = {});
void setUsable(Node& tile, bool usable);  // an icon or a part of a row
