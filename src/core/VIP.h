// The player's VIP level, 1 to 10, and what it gives him. All of it follows from his points and from the settings,
// and is read anew each time.
//
//   if (getVIPLevel(i.d.db) < row["vipLv"]) ...
//   Value battles = getVIPPerk(i.d.db, vipPerk::extraCampaign).GetNumber();
//
// Points come through `i.goods.incVIPPoints`, which also tells of a new level.
#pragma once

#include "datatree/Field.h"

inline constexpr int kMostVIP = 10;

int getVIPLevelByPoints(FieldView vip, Value points);  // `vip` is the table of the settings
int getVIPLevel(FieldView db);
Value getVIPPointsToLevel(FieldView db, int targetLv);  // how many are missing
float getVIPProcess(FieldView db);                      // on the way to the next level, 0 to 1

namespace vipPerk {
inline constexpr std::string_view shopBonus = "shopBonus",  // percent
    extraCampaign = "extraCampaign",                        // battles a day
    vipBet = "vipBet",                                      // free bets a day
    vipShield = "vipShield",                                // hours of one more offer
    streakMax = "streakMax",                                // victories in a row that pay
    chatColor = "chatColor";                                // true or false
}  // namespace vipPerk

FieldView getVIPPerk(FieldView db, std::string_view perk, int level);
FieldView getVIPPerk(FieldView db, std::string_view perk);  // at the player's level

// The free bets of the casino. A day of them begins with the first one.
Value getVIPBetLeft(FieldView db, Value now);
bool useVIPBet(Field db, Value now);  // false: none is left
