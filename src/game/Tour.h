// Where there is no display, the game plays itself: to the main screen, as a
// guest if nobody has signed in yet, and writes a picture of it.
#pragma once

#include "std.h"

class Game;

bool tour(Game& game, const std::filesystem::path& picture);
