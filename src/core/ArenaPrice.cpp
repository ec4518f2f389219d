/*
 * Reads two switches of the arena's kind and two amounts of the barrack's level from the settings,
 * and gives a lot for each good that costs something.
 */
#include "core/ArenaPrice.h"

std::vector<Lot> arenaPrice(FieldView gameSettings, const std::string& arenaType, Value barrackLv) {
  FieldView control = gameSettings["RTSControl"];
  const std::string level = "barrack" + std::to_string(barrackLv);
  std::vector<Lot> price;
  auto add = [&](const Good& good, Value amount) {
    if (amount > 0) price.push_back({&good, "", amount});
  };
  if (control[arenaType + "NeedResource"].b()) {
    Value amount = control[level + "Req"].GetNumber();
    add(good::money, amount);
    add(good::material, amount);
    // A whole division: 105 asks for 10, and below 10 nothing is asked.
    add(good::civilizationRes, amount / 10);
  }
  if (control[arenaType + "NeedHonor"].b()) add(good::honor, control[level + "Honor"].GetNumber());
  return price;
}
