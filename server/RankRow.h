// A player as rankings show him: who he is, his brotherhood if he has one, and what he stands there for.
#pragma once

#include "datatree/BSONObject.h"

struct Realm;

BSONObject rankRow(Realm& realm, FieldView player, std::string_view by, Value amount);
