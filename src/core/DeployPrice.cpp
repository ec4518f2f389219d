/*
 * Builds the price of a deployment as a list of lots: the troops sent, then time sand by distance,
 * then gems for illusions. The troops' worth is summed while they are listed, because the gem
 * price depends on it. Nothing is spent here; the functions only read the player, the settings and
 * the city.
 */
#include "core/DeployPrice.h"

#include "core/Cities.h"
#include "core/GemPrices.h"
#include "core/UnitPrices.h"

std::optional<Value> getCityDistance(FieldView player, FieldView city) {
  FieldView here = player["playerInfo"]["location"];
  if (!city || !here) return {};
  return roundEven(Cities::getDistance(here["latitude"].GetNumber(), here["longitude"].GetNumber(),
                                       city["la"].GetNumber(), city["lo"].GetNumber()));
}

Value deployTimeSand(Value distance, Value per100Km, float factor) {
  // 250 km at 40 for each 100 km and a factor of 0.8 cost 80.
  return std::max<Value>(
      0, roundEven(static_cast<float>(distance) * (static_cast<float>(per100Km) / 100) * factor));
}

Value missingPalaceLv(FieldView player, FieldView gameSettings) {
  Value needed = gameSettings["pvpControl"]["wwUnlockPalaceLv"].GetNumber();
  // Gives the level needed, not the gap: a player at 4 where 6 is asked for gets 6.
  return player["buildings"]["palaceLv"] < needed ? needed : 0;
}

std::vector<Lot> deployPrice(FieldView player, FieldView gameSettings, FieldView city, FieldView units,
                             Value illusions, Value now) {
  std::vector<Lot> price;
  auto add = [&](const Good& good, std::string_view id, Value amount) {
    // Amounts of 0 or less leave no line, so the list holds only what really has to be paid.
    if (amount > 0) price.push_back({&good, std::string(id), amount});
  };
  Value worth = 0;
  for (std::string_view type : kUnitTypes) {
    FieldView own = player["units"][type];
    Value sent = units[type]["own"].GetNumber();
    add(good::unit, type, sent);
    Value each = calculatePrice(own["atk"].GetNumber(), own["health"].GetNumber());
    // A negative count must not lower the worth of the other troops, so it counts as 0.
    worth = safeAdd(worth, safeMultiply(std::max<Value>(0, sent), each));
  }
  // An unknown distance counts as 0, so no time sand is asked for.
  add(good::timeSand, "",
      deployTimeSand(getCityDistance(player, city).value_or(0), gameSettings["wwTSRatio"].GetNumber(),
                     reducedByItem(player, gameSettings, "ReduceWWTS", now)));
  // The worth of the whole army sets the price of one illusion, which is then multiplied by their
  // number.
  add(good::gem, "", safeMultiply(illusions, getArmyPrice(gameSettings, worth, "gemPriceMax")));
  return price;
}

float reducedByItem(FieldView player, FieldView gameSettings, std::string_view name, Value now) {
  FieldView until = player["playerInfo"]["advancedBuff"];
  std::string working(name);
  // The stronger claim is tested first: while the item with "2" at its end runs, its effect is
  // read and the plain one's end no longer matters.
  if (until[working + '2'] >= now) working += '2';
  if (until[working] < now) return 1;
  FieldView effect = gameSettings["itemControlV2"][working]["effect"];
  // An effect of 30 leaves a factor of 0.7; from 100 on nothing is left to pay, and the factor
  // never goes below 0.
  return std::max(0.f, 1 - static_cast<float>(effect.GetNumber()) / 100);
}
