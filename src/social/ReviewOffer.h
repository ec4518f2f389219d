// Asks the player to review the game, once or twice by the mode that the server has set.
#pragma once

#include "core/DataEngine.h"
#include "engine/Routine.h"

class UIEngine;

bool isReviewDue(const DataEngine& i);
Routine askForReview(UIEngine& u);
