// Whether the player can use something now. A button that he can't use is grey, and says why when it is pressed.
//
//   setUsable(upgrade_, building.whyNotUpgrade());
//   setUsable(claim_, isFinished, "NotDoneYet");  // the text that it answers with otherwise
#pragma once

#include "core/Refusal.h"

class Button;
class DataEngine;
class Node;

void setUsable(Button& button, const Refusal& why);
void setUsable(Button& button, bool usable, std::string_view otherwise);
void setUsable(Button& button, bool usable) = delete;  // it could not say why
void setUsable(Node& tile, bool usable);               // an icon or a part of a row

// What he reads. A refusal without a text names what is missing, or else says as much as its reason does.
std::string whyText(const DataEngine& i, const Refusal& why);
