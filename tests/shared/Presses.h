// For tests that press whatever there is to press.
#pragma once

#include "engine/Button.h"
#include "tests/shared/PlayedGame.h"

// The buttons that can be pressed now, in the order in which they lie there. Of rows that look alike one is enough.
std::vector<Button*> buttonsOf(Node& node);

// All that takes a press now, buildings and the ground too, but for the ways out of the game.
std::vector<Node*> allThatTakesAPress(PlayedGame& game);

// Closes what is open, up to the main screen.
void goBack(PlayedGame& game);
