// The shops, a row for each category: where its entries lie, which of them are sold and in which order, what pays,
// and what a yes does.
#pragma once

#include "core/Good.h"

class ShopItem;

struct ShopKind {
  std::string_view entries;                          // where they lie in the settings
  FieldView (*usual)() = nullptr;                    // the entries where the settings name none
  std::string_view more = {};                        // one that has no entry
  bool (*isListed)(const ShopItem& item) = nullptr;  // none: always
  bool isSorted = false;                             // by `shopOrder`; and only those `inShop` are there

  const Good* paidWith = &good::gem;
  std::string_view tooLittle = "GemNotEnough";     // for whoever has less than the price
  Value (*price)(const ShopItem& item) = nullptr;  // none: the entry has it
  Value (*fullPrice)(const ShopItem& item) = nullptr;

  Lot (*brings)(const ShopItem& item);  // without a good: nothing, and then it can't be bought
  std::string (*desc)(const ShopItem& item) = nullptr;

  std::string_view question = "GemRequestGeneral";
  std::string_view purchase = {};  // its row among the gem purchases, and what that asks for
  BSONObject (*request)(const ShopItem& item) = nullptr;
  void (*yes)(const ShopItem& item) = nullptr;  // none: that row is there already

  friend bool operator==(const ShopKind& a, const ShopKind& b) { return &a == &b; }
};

namespace shop {
extern const ShopKind resource, playerItemV2, playerItem, item, arena, brotherhood, shield;
}
std::span<const ShopKind* const> allShopKinds();
