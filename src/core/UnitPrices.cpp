/*
 * Derives prices from attack and health, and training times from prices. After a change of attack
 * or health, updateUnitPrice() must run before updateUnitTrainTime(), which reads the stored
 * price.
 */
#include "core/UnitPrices.h"

Value calculatePrice(Value atk, Value health) {
  Value price = roundEven(static_cast<float>(atk) + static_cast<float>(health) / 2.76f);
  // Rounds down to a step that grows with the price: attack 1000 and health 690 make 1250, which
  // becomes 1200.
  Value step = price <= 100 ? 1 : price < 1000 ? 10 : 100;
  return price / step * step;
}

Value calcTrainTime(Value price) {
  return price < 1 ? 0 : roundEven(std::pow(static_cast<double>(price), double{0.556f}) * double{2.3f});
}

void updateUnitPrice(Field tree) {
  for (std::string_view type : kUnitTypes)
    if (Field unit = tree["units"][type])
      unit["price"] = calculatePrice(unit["atk"].GetNumber(), unit["health"].GetNumber());
}

void updateUnitTrainTime(Field tree) {
  for (std::string_view type : kUnitTypes)
    if (Field unit = tree["units"][type]) unit["trainTime"] = calcTrainTime(unit["price"].GetNumber());
}
