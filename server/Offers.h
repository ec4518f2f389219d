// Whom a player may attack. The server has offered him these opponents, and fights only against them. Other players
// are held for him meanwhile: nobody else finds them.
#pragma once

#include "combat/BattleMode.h"
#include "datatree/BSONObject.h"

struct Realm;

namespace record {
inline constexpr std::string_view offers = "players/*/offers";
}

namespace offers {

inline constexpr Value time = 10 * kMinute;  // for so long he can attack them

// A player as he stands: less what battles have taken from him that his device has not applied yet.
BSONObject standing(Realm& realm, std::string_view uuid);
Value armyWorth(Realm& realm, std::string_view uuid);  // of him as he stands
bool isShielded(Realm& realm, std::string_view uuid);

// Whether somebody else looks at him.
bool isHeld(Realm& realm, std::string_view uuid, std::string_view asker);
void hold(Realm& realm, std::string_view asker, const BattleMode& mode, const std::string& uuid);
// For his brotherhood: he avenges what that report tells.
void holdWanted(Realm& realm, std::string_view asker, const std::string& uuid, const std::string& urid);
// One that the server has made lies here until he is fought.
void keep(Realm& realm, std::string_view asker, const BattleMode& mode, const std::string& id,
          FieldView made);

// Those whom others can find as well; who was offered to him before in this way stays with them. What they are is for
// the caller to know.
void share(Realm& realm, std::string_view asker, const BattleMode& mode, const std::vector<std::string>& ids);
bool isShared(Realm& realm, std::string_view asker, const BattleMode& mode, const std::string& id);

void release(Realm& realm, std::string_view asker, const std::string& id);
// Those that he has. Of the made ones, whom nobody gives back, only so many of the last stay.
void prolong(Realm& realm, std::string_view asker, const BattleMode& mode, int made);

// The opponent's data of now, as whom he attacks them. Nothing: he was not offered to him, or too long ago.
BSONObject find(Realm& realm, std::string_view asker, const BattleMode& mode, const std::string& id);

}  // namespace offers
