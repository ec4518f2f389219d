// What chests hold, and how they look, a row for each place they come from: ten king items, or ten scrolls and items.
//
//   i.goods.grant(i.loot().open(chest::stamina), "pvp", Goods::Telling::popup, chest::stamina.picture);
//   BSONObject rewards = i.loot().open(chest::king(star), {coins, gems});
//
// The second one's own rewards take the place of the first ones.
#pragma once

#include "std.h"

struct Chest {
  int leastStars = 0, mostStars = 0;  // of the king items: the more, the better
  int scrolls = 0;                    // so many times in 100 there are scrolls and items instead,
  bool waitsForKing = false;          // and always while the palace is too low for a king
  // Closed. The same name with "Open" shows it opened.
  std::string_view picture = "TreasureChest";
};

namespace chest {

// The king's chests: each kind of them has a picture of its own, with the name of its type in his record.
inline constexpr Chest earned{1, 4, 49};  // for battles, deployments and shares
inline constexpr Chest special{1, 4};     // its king items
inline constexpr Chest vip{3, 5, 0, false, "vipChest"}, review = vip;
inline constexpr Chest kingBox{1, 1, 0, false, "kingBox"}, scrollBox{.scrolls = 100, .picture = "scrollBox"};
inline constexpr Chest stamina{1, 1, 49, false, "staminaChest"};
inline constexpr Chest dailyTask{1, 1, 49, true, "dailyChest"};
inline constexpr Chest expedition{5, 5, 49, false, "expeditionChest"};
inline constexpr Chest honor{.scrolls = 100, .picture = "honorChest"};
constexpr Chest king(int stars) { return {stars, stars, 0, false, "arenaChest"}; }

}  // namespace chest
