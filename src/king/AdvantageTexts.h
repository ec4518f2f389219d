// What the king's policies and equipment give, as a player reads it.
#pragma once

#include "king/Advantage.h"

// "Gold production + 6%", "Cavalry - Attack + 2%", and "?" for what nobody knows.
std::string getKingBuffText(const DataEngine& i, const Advantage::Buff& buff);
// "Material production + 2%", "Extra bonus : + 2%" if the main one is of that name too, "Extra bonus : not drawn yet".
std::string getKingAttachedText(const DataEngine& i, const Advantage& advantage);

// "Gold production + 6%", and in the next line what it will be with the next level.
std::string getKingAdvantageMainAttrDesc(const DataEngine& i, const Advantage& advantage);
// "Material production + 2% (40% Main)" and the same.
std::string getKingAdvantageAttachAttrDesc(const DataEngine& i, const Advantage& advantage);
