// Who has invited a player: his code is his name.
#pragma once

#include "std.h"

struct Realm;

// False: there is nobody of that name, or it is the player's own.
bool setInviter(Realm& realm, std::string_view uuid, const std::string& typed);
