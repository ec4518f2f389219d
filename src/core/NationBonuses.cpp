/*
 * Computes army bonuses from the records it is given and changes none of them. Cities give
 * percentages by unit type, capitals tell the enemies, and the council's list gives the seat's
 * bonus.
 */
#include "core/NationBonuses.h"

#include "core/ByLevel.h"

Value cityLevelPart(FieldView city, FieldView gameSettings) {
  auto lv = static_cast<float>(city["lv"].GetNumber());
  auto factor = gameSettings["worldDominationControl"]["lvFactor"].GetNumber();
  // Grows with the level but stays below 100 for a positive factor: level 5 with factor 20 gives 5
  // / 25, so 20.
  return roundEven(safeDivide(lv, lv + static_cast<float>(factor)) * 100);
}

// The kind of a city's bonus is a number: 1 is health and 2 attack of the first type of units, and so on.
PerUnit<UnitBonus<Value>> cityBonuses(const std::vector<std::string>& occupied, FieldView cityData,
                                      FieldView cityXSON, FieldView gameSettings) {
  FieldView control = gameSettings["worldDominationControl"];
  PerUnit<UnitBonus<Value>> best{};
  for (const std::string& id : occupied) {
    FieldView city = cityData[id], now = cityXSON[id];
    Value bonus = city["buf"].GetNumber() - 1;
    // Twelve kinds, two for each of six unit types. Kind 4 becomes 3 here: index 1, and as it is
    // odd, attack.
    if (!now || bonus < 0 || bonus >= 12) continue;
    UnitBonus<Value>& buff = best[static_cast<size_t>(bonus / 2)];
    Value& percent = bonus % 2 == 0 ? buff.health : buff.atk;
    Value base = control["st" + std::to_string(city["st"].GetNumber()) + "v2"].GetNumber();
    percent = std::max(percent, base + cityLevelPart(now, gameSettings));
  }
  return best;
}

std::vector<std::string> nationsAtWar(std::string_view nation, FieldView capitals, FieldView cityXSON) {
  std::vector<std::string> enemies;
  for (auto [country, capital] : capitals) {
    FieldView owner = cityXSON[capital.str()]["ownerInfo3"];
    std::string holder = owner["brotherhoodNation"].str(owner["nation"].str());
    if (holder.empty() || holder == country) continue;
    // Both directions count, so a nation is listed twice if each holds the other's capital.
    if (country == nation) enemies.push_back(holder);
    if (holder == nation) enemies.push_back(country);
  }
  return enemies;
}

Value seatBonus(FieldView councils, std::string_view ubid) {
  // An empty `ubid` matches no record and gives 0.
  for (FieldView brotherhood : councils["current"]["brotherhoods"])
    if (!ubid.empty() && brotherhood["ubid"] == ubid) return brotherhood["buff"].GetNumber();
  return 0;
}
