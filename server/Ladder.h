// The arena's ranking. It begins with a hundred made players; who joins stands at its end, and climbs by beating
// somebody above him.
#pragma once

#include "datatree/BSONObject.h"

struct Realm;

namespace ladder {

// Whom a player can attack now, with his own place: what "oppPlayers" holds. Who asks for the first time joins.
BSONObject match(Realm& realm, const std::string& uuid);

// As whom he attacks one of them. Nothing: he was not offered to him, or too long ago.
BSONObject opponent(Realm& realm, const std::string& uuid, const std::string& id);

// The winner takes the other's place if it is the better one, and all between move down by one.
void won(Realm& realm, std::string_view winner, std::string_view loser);

BSONObject best(Realm& realm);  // the first hundred

}  // namespace ladder
