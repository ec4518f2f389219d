// What scrolls and items take and are worth, by the tables and settings in a player's tree.
#pragma once

#include "core/Cost.h"

// The copies of a level are a good of their own: copiesOf("scroll18", 3).
const Good& copiesOf(std::string_view scroll, int level);

// Who pays for an activation, with which goods, and how many times what it costs a player.
struct ScrollPayer {
  const Good *scroll, *item, *money, *timeSand;
  int times = 1;
};
extern const ScrollPayer kPlayerPays, kBrotherhoodPays;

// The price of the next activation. Nobody can pay it if the table names something that there is not.
Cost activationCost(FieldView player, std::string_view scroll);
Cost activationCost(FieldView tables, std::string_view scroll, Value power, const ScrollPayer& payer);
// Of a compound scroll, from two others.
Cost craftingCost(FieldView player, std::string_view scroll);

// What one of a scroll or an item brings; 0: it can't be sold.
Value sellPrice(FieldView player, std::string_view id, int level = 1);
