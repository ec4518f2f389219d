// The players of the table "players", for whoever wants to see more than a new city.
#pragma once

#include "std.h"

struct Realm;

// They begin to exist when somebody first asks for them. His uuid; empty: there is none of this name, or it belongs
// to a player who came otherwise.
std::string settleExample(Realm& realm, const std::string& name);
void settleExamples(Realm& realm);  // all of them

// He signs in, and his city is at work. Nothing happens for another player.
void startExampleWork(Realm& realm, const std::string& uuid);
