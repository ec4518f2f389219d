// Takes from a stored player what he spends, once for each key: his device tells it as well.
#pragma once

#include "core/Good.h"
#include "server/Call.h"

void reduce(Call& call, const std::string& key, FieldView reduceData);
void reduce(Realm& realm, std::string_view uuid, const std::string& key, FieldView reduceData);

// What a request costs that comes as a parcel (`core/Parcels.h`). False: he doesn't have it, and nothing is taken.
bool pay(Call& call, const std::string& key, const std::vector<Lot>& price);
