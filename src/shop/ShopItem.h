// One thing that a shop sells. The server's settings describe it, and its category says how.
//
//   for (const ShopItem& item : listed(i, shop::arena)) ...
//   if (!item.whyNot()) item.ask();
#pragma once

#include "core/Cost.h"
#include "core/DataEngine.h"
#include "core/Refusal.h"
#include "shop/ShopKind.h"

class ShopItem {
 public:
  ShopItem(DataEngine& engine, const ShopKind& itsKind, std::string name)
      : i(engine), kind(itsKind), pkgName(std::move(name)) {}

  DataEngine& i;
  const ShopKind& kind;
  const std::string pkgName;

  FieldView entry() const;  // of the settings
  bool isListed() const { return isOffered() && price().amount != Cost::unknown; }
  Lot brings() const;       // without a good: nothing
  Lot price() const;        // of `Cost::unknown`: it can't be sold
  Value fullPrice() const;  // 0: there is no higher one
  std::string desc() const;
  Value runsUntil() const;  // if it was bought before

  // --- What keeps the player from buying it
  int neededVIP() const;   // 0: his level is high enough
  bool isFull() const;     // his store is, or nearly: it would bring nothing
  Refusal whyNot() const;  // these, and his money

  void ask() const;  // him whether he pays

 private:
  friend class ShopRules;
  bool isOffered() const;  // by the settings
  bool isOnSale() const;   // for whoever can pay
};

std::vector<ShopItem> listed(DataEngine& i, const ShopKind& kind);
