/*
 * Works out gem prices from the server's settings and, for items, from the player's levels. Times,
 * resources and armies follow the curve in `priceOf`, while a shop item has a price in its
 * settings that a factor scales. `Cost::unknown` marks what has no usable price and is kept apart
 * from the lowest real price, one gem.
 */
#include "core/GemPrices.h"

#include "core/ByLevel.h"
#include "core/Cost.h"
#include "engine/Platform.h"
#include "storage/Database.h"
#include "storage/GameSettings.h"

namespace {

constexpr double kMost = std::numeric_limits<int32_t>::max();

// The more, the cheaper for each.
Value priceOf(Value amount, float exponent, float times) {
  // An exponent below 1 makes a large amount cheaper for each: with 0.5 and times 2, 10,000 costs
  // 200. The cap comes before the rounding, so the result fits 32 bits. A negative amount counts
  // as 0 and costs 1.
  double price = std::pow(static_cast<double>(std::max<Value>(0, amount)), exponent) * times;
  return price > 1 ? roundEven(std::min(price, kMost)) : 1;
}

std::string keyOf(const Good& resource) {
  std::string key = "SHOP_RES_";
  // `timeSand` gives SHOP_RES_TIMESAND. The inner cast is needed because toupper is not defined
  // for negative chars.
  for (char letter : resource.name)
    key += static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
  return key;
}

FieldView item(const DataEngine& i, std::string_view control, std::string_view pkgName) {
  return i.d.db["gameSettings"][control][pkgName];
}

Value priceIn(FieldView number) {
  return number.IsNumber() && number > 0 ? number.GetNumber() : Cost::unknown;
}

Value scaledPrice(FieldView price, float factor) {
  // Asked first, since the minimum of 1 would otherwise sell an unpriced item for a single gem.
  return priceIn(price) == Cost::unknown ? Cost::unknown
                                         : std::max<Value>(1, scaled(price.GetNumber(), factor));
}

float palaceFactor(const DataEngine& i, std::string_view pkgName) {
  // A percent for each palace level: with 20, level 10 doubles the price, while at level 3 the
  // factor of 0.6 is lifted to 1.
  auto ratio = static_cast<float>(item(i, "itemControlV2", pkgName)["palaceRatio"].GetNumber()) / 100;
  return std::max(1.f, static_cast<float>(i.d.db["buildings"]["palaceLv"].GetNumber()) * ratio);
}

}  // namespace

Value calcTimeToGem(const DataEngine& i, Value timemilli) {
  // Only full seconds count, and less than one still costs a gem.
  return priceOf(timemilli / kSecond, i.gameSettings.getConstPercent("GEM_TIME_EXPONENT"),
                 i.gameSettings.getConstPercent("GEM_TIME__TIMES"));
}

Value calcResourceToGem(const DataEngine& i, Value count, const Good& resource) {
  std::string key = keyOf(resource);
  return priceOf(count, i.gameSettings.getConstPercent(key + "_EXPONENT"),
                 i.gameSettings.getConstPercent(key + "_TIMES"));
}

Value getArmyPrice(FieldView gameSettings, Value armyValue, std::string_view limit) {
  FieldView card = gameSettings["itemControl"]["ShadowCard"];
  if (!card["gemPriceRatio"] || !card[limit]) return Cost::unknown;
  auto percent = [&](const char* name) {
    FieldView number = gameSettings["constControl"][keyOf(good::money) + name];
    return static_cast<float>(number.GetNumber()) / 100;
  };
  // The army's value becomes an amount of money, is priced as money is, and is then held under the
  // limit.
  Value money = scaled(armyValue, static_cast<float>(card["gemPriceRatio"].GetNumber()) / 100);
  return std::min(priceOf(money, percent("_EXPONENT"), percent("_TIMES")), card[limit].GetNumber());
}

Value getShadowCardPrice(const DataEngine& i) {
  return priceIn(item(i, "itemControl", "ShadowCard")["gemPriceMax"]);
}

Value getPlayerItemPrice(const DataEngine& i, std::string_view pkgName) {
  if (pkgName == "shadowCard") return getShadowCardPrice(i);
  // The level divides the price: 100 at level 4 becomes 25.
  return scaledPrice(item(i, "itemControl", pkgName)["gemPrice"],
                     1 / static_cast<float>(barrackLvToPalaceLv(i.d.db)));
}

Value getPlayerItemV2OrigionalPrice(const DataEngine& i, std::string_view pkgName) {
  // The same factor as for the sale price, so the two keep their proportion.
  return scaledPrice(item(i, "itemControlV2", pkgName)["normalPrice"], palaceFactor(i, pkgName));
}

Value getPlayerItemV2SalePrice(const DataEngine& i, std::string_view pkgName) {
  return scaledPrice(item(i, "itemControlV2", pkgName)["gemPrice"], palaceFactor(i, pkgName));
}
