// What the king's policies and equipment give, as a player reads it.
#pragma once

#include "king/Advantage.h"

// "Gold production + 6%", "Cavalry - Attack + 2%", and "?" for what nobody knows.
std::string getKingBuffText(const DataEngine& i, const Advantage::Buff& buff);

// "Main : Gold production + 6%"
std::string getKingAdvantageMainAttrDesc(const DataEngine& i, const Advantage& advantage);
// "Extra : Gold production + 2% (40% Main)"
std::string getKingAdvantageAttachAttrDesc(const DataEngine& i, const Advantage& advantage);
