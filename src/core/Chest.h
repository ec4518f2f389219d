// What chests hold, a row for each place they come from: ten king items, or ten scrolls and items.
//
//   i.goods.grant(i.loot().open(chest::stamina), "pvp", Goods::Telling::chest);
//   i.goods.grant(i.loot().open(chest::king(star), {coins, gems}), "arena", Goods::Telling::chest);
//
// The second one's own rewards take the place of the first ones.
#pragma once

struct Chest {
  int leastStars = 0, mostStars = 0;  // of the king items: the more, the better
  int scrolls = 0;                    // so many times in 100 there are scrolls and items instead,
  bool waitsForKing = false;          // and always while the palace is too low for a king
};

namespace chest {

inline constexpr Chest earned{1, 4, 49};  // for battles, deployments and shares
inline constexpr Chest special{1, 4};     // its king items
inline constexpr Chest vip{3, 5}, review = vip;
inline constexpr Chest kingBox{1, 1}, scrollBox{.scrolls = 100};
inline constexpr Chest stamina{1, 1, 49};
inline constexpr Chest dailyTask{1, 1, 49, true};
inline constexpr Chest expedition{5, 5, 49};
inline constexpr Chest honor = scrollBox;
constexpr Chest king(int stars) { return {stars, stars}; }  // arenas, occupied cities

}  // namespace chest
