/*
 * Holds the shop categories as rows of functions, and the functions behind them. `ShopItem` calls
 * a row's functions to learn price, gain and text, and `ShopRules` makes a gem purchase of each
 * row that has a `yes`. They work from the item's entry and the player's present state, so the
 * same item can bring or cost something else a moment later. Rows are compared by address, so they
 * must be passed by reference or pointer and never copied.
 */
#include "shop/ShopKind.h"

#include <charconv>

#include "battle/Shield.h"
#include "city/City.h"
#include "core/Format.h"
#include "core/GemPrices.h"
#include "core/Goods.h"
#include "core/Path.h"
#include "core/StartOptions.h"
#include "core/VIP.h"
#include "inventory/PlayerItems.h"
#include "shop/ShopItem.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

namespace {

// Shown like goods, but nobody keeps them: they work at once.
constexpr Good kAdvancedItem{.name = "playerItemV2", .text = "#Title", .picture = "#"};
constexpr Good kShieldHours{.name = "shield", .text = "Hours", .picture = "Shield"};

// What a server says of this very package, or else that.
std::string descKey(const ShopItem& item, std::string otherwise) {
  std::string own = item.pkgName + "Desc";
  return item.i.lng.hasText(own) ? own : otherwise;
}

// What the good is for.
std::string purpose(const ShopItem& item) {
  // A text for the package wins over the one for its good; if neither exists, the description
  // stays empty.
  const Good* good = item.brings().good;
  const std::string key = descKey(item, good ? std::string(good->name) + "Desc" : "");
  return item.i.lng.hasText(key) ? item.i.lng.getText(key) : "";
}

// --- Resources: a part of the free room in a store

Lot refill(const ShopItem& item) {
  // A good without a `most` has no store to fill, so it gives nothing, just as an unknown one
  // does.
  const Good* good = findGood(item.entry()["goodType"].str());
  if (!good || !good->most) return {};
  // A store that holds more than its limit counts as having no room, so the amount can't turn
  // negative. With 8000 free, a `refill` of 25 brings 2000.
  Value room = std::max<Value>(0, item.i.goods.resourceVacancy(*good));
  return {good, "", scaled(room, static_cast<float>(item.entry()["refill"].GetNumber()) / 100)};
}

// An unknown price keeps an item off the list. That happens here for an unusable good or a
// `refill` that isn't positive; a store that is merely full is left to `ShopItem::isFull`.
Value refillPrice(const ShopItem& item) {
  Lot lot = refill(item);
  return lot.good && item.entry()["refill"] > 0 ? calcResourceToGem(item.i, lot.amount, *lot.good)
                                                : Cost::unknown;
}

std::string refillDesc(const ShopItem& item) {
  const LngManager& lng = item.i.lng;
  Lot lot = refill(item);
  return lot.good ? lng.getText(
                        descKey(item, "ShopRefillDesc"),
                        {item.i.goods.getShowName(lot), std::to_string(item.entry()["refill"].GetNumber())})
                  : "";
}

// Holds the amount as it is at the moment of asking.
BSONObject refillRequest(const ShopItem& item) {
  Lot lot = refill(item);
  return {{"resType", lot.good ? lot.good->name : ""}, {"resCount", lot.amount}};
}

// --- Advanced items

// The level to which a package raises the palace; 0: it is something else.
Value palaceLevel(const ShopItem& item) {
  // "PalacePkgLv12" gives 12. Without digits behind the prefix `from_chars` leaves the 0 in place,
  // and the package counts as something else.
  constexpr std::string_view kPackage = "PalacePkgLv";
  Value level = 0;
  if (item.pkgName.starts_with(kPackage))
    std::from_chars(item.pkgName.data() + kPackage.size(), item.pkgName.data() + item.pkgName.size(), level);
  return level;
}

// `from_chars` stops at the first character that is no digit, so of a version like "12.3" only 12
// is compared, and an empty one counts as 0. A package for palace level 5 is there only while the
// palace is below 5.
bool isForThisPlayer(const ShopItem& item) {
  const std::string& version = item.i.options.link.clientVersion;
  Value own = 0, palace = palaceLevel(item);
  std::from_chars(version.data(), version.data() + version.size(), own);
  return own >= item.entry()["minVersion"].GetNumber() &&
         (palace == 0 || item.i.d.db["buildings"]["palaceLv"] < palace);
}

Value seconds(const ShopItem& item) { return item.entry()["time"].GetNumber(1); }

std::string advancedDesc(const ShopItem& item) {
  const LngManager& lng = item.i.lng;
  const Value amount = item.entry()["effect"].GetNumber(1);
  // The stamina limit grows by a plain number, the other effects are percentages. The palace text
  // comes last because it replaces whatever was put together before.
  std::string effect =
      item.pkgName == "StaminaLimit" ? getNumberText(amount, lng) : getPercentText(amount, lng);
  if (item.pkgName.starts_with("Double")) effect = '+' + effect;
  if (palaceLevel(item) > 0) effect = lng.getText("Palace");
  return lng.getText(item.pkgName + "Desc",
                     {getGreenText(effect), getGreenText(getDurationText(seconds(item), lng))});
}

void activate(const ShopItem& item) {
  DataEngine& i = item.i;
  // A palace package works at once and has no end, so it leaves before a duration is written or
  // the toast is shown.
  if (Value level = palaceLevel(item)) return i.city.directUpgardePalaceToLv(level);
  // Counts from the later of the running end and now: two hours bought with one hour left end
  // three hours from now, while a boost that has run out begins afresh.
  const Value until =
      safeAdd(std::max(item.runsUntil(), i.d.serverTime), safeMultiply(seconds(item), kSecond));
  // `ShopItem::runsUntil` reads this place, which is how the next purchase can add to it.
  putAt(i.d.db, "playerInfo.advancedBuff.#", until, item.pkgName);
  // These two are also written at the resource they double: "DoubleGold" sets
  // `playerInfo.money.doubleUntil`.
  for (auto [name, resource] : {std::pair{"DoubleGold", "money"}, {"DoubleMaterial", "material"}})
    if (item.pkgName == name) putAt(i.d.db, "playerInfo.#.doubleUntil", until, resource);
  i.shell.toast(i.lng.getText("BoostStarted"), "green");
}

// --- What entries name

Lot experience(const ShopItem& item) {
  // Entries of another `goodType` bring nothing and so can't be bought.
  FieldView entry = item.entry();
  return entry["goodType"] == "exp" ? Lot{&good::exp, "", entry["amount"].GetNumber()} : Lot{};
}

// Only what can also be a reward, and no more than he has room for; with a full store he can't have it.
Lot reward(const ShopItem& item) {
  FieldView entry = item.entry();
  Lot lot{findGood(entry["goodType"].str()), entry["goodQuality"].str(), entry["amount"].GetNumber()};
  if (!lot.good || lot.amount < 1) return {};
  // An entry of 500 with room for 300 brings 300. Without room the amount stays uncut, and
  // `ShopItem::isFull` is what refuses the purchase. The 0 for goods without a `most` means no
  // limit here.
  if (Value room = lot.good->most ? item.i.goods.resourceVacancy(*lot.good) : 0; room > 0)
    lot.amount = std::min(room, lot.amount);
  // A good counted by amount passes as it is; one that comes in qualities needs an entry that
  // names a valid one.
  bool isPlain = lot.good->reward == Good::Reward::amount;
  bool hasQuality = lot.good->reward == Good::Reward::quality && getQuality(lot) > 0;
  return isPlain || hasQuality ? lot : Lot{};
}

// Asks `brings` again when the purchase takes effect, so the amount fits the room there is by
// then.
void gain(const ShopItem& item) { item.i.goods.gain({item.brings()}, "shop"); }

// --- The shield. One offer is as long as the player's VIP level makes it.

constexpr std::string_view kVIPShield = "vipShield";

FieldView usualShields() {
  // Static, because the view that is returned looks into it after the call.
  static const BSONObject shields(
      R"({"shield1": {"hours": 2}, "shield2": {"hours": 4}, "shield3": {"hours": 8}})");
  return shields;
}

// The VIP shield has no settings entry; its hours come from the perk of the player's level.
Value hours(const ShopItem& item) {
  return (item.pkgName == kVIPShield ? getVIPPerk(item.i.d.db, vipPerk::vipShield) : item.entry()["hours"])
      .GetNumber();
}

Value hoursPrice(const ShopItem& item) {
  // Zero hours have no price, which keeps the VIP shield off the list of a player whose level
  // doesn't grant one.
  return hours(item) > 0 ? shieldPrice(hours(item)).lots().front().amount : Cost::unknown;
}

}  // namespace

namespace shop {

// Has no `yes`, so `ShopRules` adds no purchase for it and "refillResource" must be registered
// elsewhere.
const ShopKind resource{.entries = "shopControl.resource",
                        .price = refillPrice,
                        .brings = refill,
                        .desc = refillDesc,
                        .purchase = "refillResource",
                        .request = refillRequest};

// `ShopItem::runsUntil` knows this row by its address. The package name travels in the lot's
// second field, and one piece is sold at a time.
const ShopKind playerItemV2{
    .entries = "itemControlV2",
    .isListed = isForThisPlayer,
    .isSorted = true,
    .price = [](const ShopItem& item) { return getPlayerItemV2SalePrice(item.i, item.pkgName); },
    .fullPrice = [](const ShopItem& item) { return getPlayerItemV2OrigionalPrice(item.i, item.pkgName); },
    .brings =
        [](const ShopItem& item) {
          return Lot{&kAdvancedItem, item.pkgName, 1};
        },
    .desc = advancedDesc,
    .question = "ShopActivateConfirm",
    .purchase = "gemBuyItemV2",
    .yes = activate};

const ShopKind playerItem{
    .entries = "itemControl",
    .isSorted = true,
    .price = [](const ShopItem& item) { return getPlayerItemPrice(item.i, item.pkgName); },
    .brings =
        [](const ShopItem& item) {
          return Lot{&good::playerItem, item.pkgName, 1};
        },
    .desc = [](const ShopItem& item) { return getPlayerItemDesc(item.i, item.pkgName); },
    .question = "ShopBuyItemOnly",
    .purchase = "gemBuyBuffItem",
    .yes = gain};

// Names no price function, so the entry's own `price` counts, as it does for the two coin shops
// below.
const ShopKind item{.entries = "shopControl.item",
                    .brings = experience,
                    .desc = purpose,
                    .question = "ShopActivateConfirm",
                    .purchase = "gemBuyExp",
                    .yes = gain};

const ShopKind arena{.entries = "shopControl.arena",
                     .paidWith = &good::arenaCoin,
                     .tooLittle = "ArenaCoinNotEnough",
                     .brings = reward,
                     .desc = purpose,
                     .purchase = "arenaCoinBuy",
                     .yes = gain};

const ShopKind brotherhood{.entries = "shopControl.brotherhood",
                           .paidWith = &good::broCoin,
                           .tooLittle = "CoinNotEnough",
                           .brings = reward,
                           .desc = purpose,
                           .purchase = "broCoinBuy",
                           .yes = gain};

// The entries come from `usualShields` if the settings have none, and `more` adds the VIP shield
// behind them. There is neither a purchase nor a `yes` in this row.
const ShopKind shield{
    .entries = "shopControl.shield",
    .usual = usualShields,
    .more = kVIPShield,
    .paidWith = &good::timeSand,
    .tooLittle = "",
    .price = hoursPrice,
    .brings =
        [](const ShopItem& item) {
          return Lot{&kShieldHours, "", hours(item)};
        },
    .desc = [](const ShopItem& item) { return item.i.lng.getText(descKey(item, "ShieldDesc")); }};

}  // namespace shop

// A new category has to be entered here too, or `ShopRules` neither registers its purchase nor
// checks its entries. The array is static, so the span stays valid.
std::span<const ShopKind* const> allShopKinds() {
  static constexpr std::array kAll{&shop::resource, &shop::playerItemV2, &shop::playerItem, &shop::item,
                                   &shop::arena,    &shop::brotherhood,  &shop::shield};
  return kAll;
}
