// What it costs to send troops to a city: the troops themselves, time sand for the way, and gems for illusions of
// them. The game asks before it sends them, and the server before it lets them fight.
#pragma once

#include "core/Good.h"
#include "datatree/Field.h"

// In kilometres from the player's own city, rounded. Nothing: nobody knows where it lies.
std::optional<Value> getCityDistance(FieldView player, FieldView city);
// The settings tell what 100 km cost. Items make it cheaper.
Value deployTimeSand(Value distance, Value per100Km, float factor = 1);

// The palace that the world war asks for. 0: his is high enough.
Value missingPalaceLv(FieldView player, FieldView gameSettings);

inline constexpr int kMostIllusions = 5;

// `units` tells of each type how many he sends.
std::vector<Lot> deployPrice(FieldView player, FieldView gameSettings, FieldView city, FieldView units,
                             Value illusions, Value now);

// What is left of a price or a time while an item works that reduces it. The second one takes the first one's place.
float reducedByItem(FieldView player, FieldView gameSettings, std::string_view name, Value now);
