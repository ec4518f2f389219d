// The king of a player who has none yet.
#pragma once

#include "datatree/BSONObject.h"

BSONObject newKing();
