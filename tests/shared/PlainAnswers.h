// Ours tells the game more than other servers of its protocol do. What the game needs for its life must not be among
// that: `server.speakPlainly()` leaves it out.
#pragma once

#include "std.h"

struct Realm;

void answerPlainly(Realm& realm);

// From now on heartbeats tell nothing of this field, as those of a game that doesn't know it.
void hearNothingOf(Realm& realm, std::string_view field);
