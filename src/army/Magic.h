// Spells: cast for gems, they double the time sand or strengthen the army for four hours, and as much longer with
// each further cast.
#pragma once

#include "core/Refusal.h"

inline constexpr Value kSpellPrice = 100;

// By the ids of their scrolls.
std::vector<std::string> allSpells();
Value getMagicCountdown(const DataEngine& i, std::string_view spell);  // milliseconds; 0: it doesn't work now
Refusal castSpell(DataEngine& i, const std::string& spell);
void checkSpells(DataEngine& i);  // ends those whose time is over
