// Whom a player can find and attack: another player as he is known to others, or an army that the server has made.
#pragma once

#include "datatree/BSONObject.h"

// Is in the ids of those that it has made.
inline constexpr std::string_view kMadeOpponent = "bazinga";
inline bool isMadeOpponent(std::string_view id) { return id.find(kMadeOpponent) != std::string_view::npos; }

// What a battle reads of a player's data, with what others may know of him.
BSONObject offeredPlayer(FieldView player);
