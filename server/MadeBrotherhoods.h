// Brotherhoods that the server has made, with made members. No list names them, and nobody can join them. Those that
// stay and hold cities are the guards of the nations (Guards.h); these here live as long as a war.
#pragma once

#include "datatree/BSONObject.h"

struct Realm;

// A record like that of any brotherhood, made after `model`. Each member has, besides what others have, his data as
// `player`, and as `after` the uuid of the one whose types of units, phases and honour he has. His army is worth 60
// to 120 % of that one's.
BSONObject makeBrotherhood(Realm& realm, FieldView model);
