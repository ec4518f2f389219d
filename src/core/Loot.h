// What a player can find, as he is at this moment: scrolls for his units, and the items that these need.
//
//   Loot loot = i.loot();
//   for (const std::string& id : loot.getScroll("campaign", stars)) ...
//   i.goods.grant(loot.open(chest::honor), "honor", Goods::Telling::popup, chest::honor.picture);
//
// It knows only a player's tree, so battles draw from it wherever they are computed.
#pragma once

#include "core/Chest.h"
#include "core/KingKind.h"
#include "datatree/BSONObject.h"
#include "engine/Random.h"

class Loot {
 public:
  Loot(FieldView player, Value time, Random& random);

  // The ids that a battle of that mode brings with so many stars. There can be fewer items, and none.
  std::vector<std::string> getScroll(std::string_view mode, int star);
  std::vector<std::string> getItem(std::string_view mode, int star);

  // What is in a chest. Rewards of one's own take the place of the first ones.
  BSONObject open(const Chest& chest, const std::vector<BSONObject>& own = {});

  // What can be tapped out of a special chest, in any order: king items, scrolls, and resources worth so much money.
  BSONObject generateSpecialChestRewards(FieldView chest, Value resource);

  // --- Records of rewards, and lists of them
  BSONObject getRewardItem();   // a scroll or an item; nothing if there is none to find
  BSONObject getScrollItems();  // ten of them
  // Ten for the king, of 1 to 5 stars. Who has found much today finds less. None without settings.
  BSONObject getKingAdvantageItem(int stars);

  // One of the four resources, worth so much money. Each is drawn below its number, and time sand above all.
  struct Shares {
    double money = 0.25, material = 0.5, civilizationRes = 0.75;
    double sandPrice = 3.3;
  };
  BSONObject getRewardResource(Value amount, const Shares& shares);
  BSONObject getRewardResource(Value amount) { return getRewardResource(amount, {}); }
  BSONObject getRewardGem(Value amount);

 private:
  // Who is in a list twice is drawn twice as often.
  struct Pool {
    std::vector<std::string> current, past, all;  // for the units of now, for earlier ones, for any
  };
  int draws(std::string_view mode, int star);
  std::vector<std::string> draw(const Pool& pool, int times, bool fromAll);

  // For the king (KingLoot.cpp)
  void addMaterials(BSONObject& rewards, const KingKind& kind, FieldView config);
  BSONObject jewel(FieldView config);
  BSONObject sceptre(FieldView config);

  const FieldView player_;
  const Value time_;
  Random& random_;
  Pool scrolls_, items_;
  Value barrackLv_;
  bool isDoubled_;
};
