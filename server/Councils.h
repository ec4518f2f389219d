// The councils of the nations. In each election the brotherhoods that have done best in the world war get the
// first seats, and the nation's guard the one after them. What a council has decided goes on by itself when
// somebody of its nation asks.
#pragma once

#include "datatree/BSONObject.h"

struct Call;
struct Realm;

namespace councils {

std::string nationOf(const Call& call);  // of the player who asks

// The last election that is due; its moment. The first one is a day after the server's first start.
std::optional<Value> dueElection(Realm& realm);
// By the points that brotherhoods have now, by their ubid.
void elect(Realm& realm, Value time, FieldView brotherhoods);

// As the players of that nation know it: its record is described in core/Council.h. Nothing: there is no such
// nation.
BSONObject shown(Realm& realm, std::string_view nation);

// Whether somebody may do it is for the caller to ask.
void payRespect(Realm& realm, std::string_view nation);
void donate(Realm& realm, std::string_view nation, const std::string& ubid, Value civilizationRes);
void enact(Realm& realm, std::string_view nation, int policy);
void enactEverywhere(Realm& realm, int policy);
void setNationMission(Realm& realm, std::string_view nation, const BSONObject& result);

}  // namespace councils
