// What a player's cities, and the seat of his brotherhood in the council, add to his army: of records and settings
// alone, so that the server computes the same as the game.
#pragma once

#include "core/ArmyBonuses.h"
#include "datatree/Field.h"

// The percentage that a city's level adds to what its stars bring.
Value cityLevelPart(FieldView city, FieldView gameSettings);

// Of the cities that strengthen the same, the best one counts. `cityData` tells what cities are, `cityXSON` how
// they stand now. One without a record adds nothing.
PerUnit<UnitBonus<Value>> cityBonuses(const std::vector<std::string>& occupied, FieldView cityData,
                                      FieldView cityXSON, FieldView gameSettings);

// Two nations are at war if one of them holds the other's capital. These are at war with his. `capitals` tells by
// nations which city is theirs.
std::vector<std::string> nationsAtWar(std::string_view nation, FieldView capitals, FieldView cityXSON);

// In hundredths of a percent. It counts whole in attacks on cities, and half in other battles.
Value seatBonus(FieldView councils, std::string_view ubid);
inline float overCities(Value seatBonus) { return static_cast<float>(seatBonus) / 100 / 100; }
inline float overPlayers(Value seatBonus) { return overCities(scaled(seatBonus, 0.5f)); }
