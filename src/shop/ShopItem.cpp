/*
 * Answers what an item brings, costs and requires by reading its settings entry and calling its
 * category's functions, afresh on each call. The checks build on each other: `isOffered` asks the
 * settings, `isListed` adds a known price, `isOnSale` adds the good, the VIP level and the room,
 * and `whyNot` adds the money. `ask` hands the purchase to `gemUsage`, and `listed` gathers a
 * category's items in order.
 */
#include "shop/ShopItem.h"

#include "core/BuffManager.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "core/Path.h"
#include "core/VIP.h"
#include "storage/Database.h"

namespace {

FieldView entriesOf(const DataEngine& i, const ShopKind& kind) {
  FieldView entries = fieldAt(FieldView(i.d.db), "gameSettings." + std::string(kind.entries));
  return entries.Count() > 0 || !kind.usual ? entries : kind.usual();
}

}  // namespace

FieldView ShopItem::entry() const { return entriesOf(i, kind)[pkgName]; }

bool ShopItem::isOffered() const {
  return (!kind.isSorted || entry()["inShop"].b()) && (!kind.isListed || kind.isListed(*this));
}

Lot ShopItem::brings() const { return kind.brings(*this); }

Lot ShopItem::price() const {
  return {kind.paidWith, "", kind.price ? kind.price(*this) : Cost::Price(entry()["price"]).amount};
}

// A category without this function, or a full price no higher than the price, gives 0.
Value ShopItem::fullPrice() const {
  Value full = kind.fullPrice ? kind.fullPrice(*this) : 0;
  return full != Cost::unknown && full > price().amount ? full : 0;
}

std::string ShopItem::desc() const { return kind.desc ? kind.desc(*this) : ""; }

Value ShopItem::runsUntil() const {
  return kind == shop::playerItemV2 ? i.d.db["playerInfo"]["advancedBuff"][pkgName].GetNumber() : 0;
}

// An entry for level 5 gives 5 to a player of level 3, and 0 from level 5 on.
int ShopItem::neededVIP() const {
  int level = toInt(entry()["vipLv"].GetNumber());
  return level > getVIPLevel(i.d.db) ? level : 0;
}

// Goods without a `most` are never full.
bool ShopItem::isFull() const {
  const Lot lot = brings();
  return lot.good && lot.good->most && (lot.amount < 1 || i.goods.resourceVacancy(*lot.good) < 1);
}

bool ShopItem::isOnSale() const { return isListed() && brings().good && neededVIP() == 0 && !isFull(); }

Refusal ShopItem::whyNot() const {
  // Comes before the look at the money, so nobody is told to get more for what he can't have
  // anyway.
  if (!isOnSale()) return {Refusal::gone};
  Refusal why = i.goods.lacking({{*kind.paidWith, price().amount}});
  why.key = why ? kind.tooLittle : "";
  return why;
}

void ShopItem::ask() const {
  const Lot lot = brings();
  BSONObject request = kind.request ? kind.request(*this) : BSONObject{{"pkgName", pkgName}};
  // `ShopRules` reads this amount back to check that what was promised still fits.
  if (lot.good) request.Merge(BSONObject{{"bought", i.goods.getShowName(lot)}, {"amount", lot.amount}});
  i.gemUsage.gemRequest(kind.purchase, kind.question, request);
}

std::vector<ShopItem> listed(DataEngine& i, const ShopKind& kind) {
  std::vector<std::pair<Value, std::string>> names;
  auto add = [&](Value order, const std::string& name) {
    if (ShopItem(i, kind, name).isListed()) names.emplace_back(order, name);
  };
  for (auto [name, entry] : entriesOf(i, kind)) add(kind.isSorted ? entry["shopOrder"].GetNumber() : 0, name);
  if (!kind.more.empty()) add(0, std::string(kind.more));
  // Stable, so equal orders keep their places: in an unsorted category all are 0, and the entries
  // stay as the settings have them, with `more` last.
  std::ranges::stable_sort(names, {}, &std::pair<Value, std::string>::first);
  std::vector<ShopItem> items;
  for (auto& [order, name] : names) items.emplace_back(i, kind, std::move(name));
  return items;
}
