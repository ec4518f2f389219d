// What the server's settings make things cost in gems.
#pragma once

#include "core/DataEngine.h"

struct Good;

// A time that is not waited for, and an amount of a resource. Never less than one gem.
Value calcTimeToGem(const DataEngine& i, Value timemilli);
Value calcResourceToGem(const DataEngine& i, Value count, const Good& resource);

// An army that comes back, or an illusion of it. `limit` is the setting that tells the most that it can cost.
Value getArmyPrice(const DataEngine& i, Value armyValue, std::string_view limit);

// Items of the shops. One that the settings don't price is `Cost::unknown`, and can't be sold.
Value getShadowCardPrice(const DataEngine& i);
Value getPlayerItemPrice(const DataEngine& i, std::string_view pkgName);  // the better the army, the cheaper
Value getPlayerItemV2OrigionalPrice(const DataEngine& i, std::string_view pkgName);  // struck through
Value getPlayerItemV2SalePrice(const DataEngine& i, std::string_view pkgName);
