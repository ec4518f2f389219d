// What the player does with the boosts, boxes and cards that he has won or bought.
#pragma once

#include "core/PlayerItem.h"
#include "core/Refusal.h"

// A boost begins, or runs on; a box is opened. Cards have their use elsewhere.
Refusal usePlayerItem(DataEngine& i, const std::string& id);

// What a boost does, and for how long; or what a box holds.
std::string getPlayerItemDesc(const DataEngine& i, std::string_view id);
