// What the king's policies and equipment give, as a player reads it.
#pragma once

#include "king/Advantage.h"

std::string getKingBuffName(const DataEngine& i,
                            std::string_view buff);  // "Gold production", "Cavalry - Attack"

// "Main : Gold production + 6%", and "?" for what nobody knows.
std::string getKingAdvantageMainAttrDesc(const DataEngine& i, const Advantage& advantage);
// "Extra : Gold production + 2% (40% Main)"
std::string getKingAdvantageAttachAttrDesc(const DataEngine& i, const Advantage& advantage);
