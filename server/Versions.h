// Settings and texts that people edit have a version, which rises by itself whenever they have changed.
#pragma once

#include "datatree/BSONObject.h"

struct Realm;

// 0: there is nothing.
Value versionOf(Realm& realm, const std::string& name, FieldView content);

// The settings of the game as clients get them, with the versions in them.
BSONObject gameSettings(Realm& realm);

// The tables that a player's device has to keep (core/DeviceTables.h) and lacks, for an answer that is given
// `now`. `lastAnswer` is the time of the last one that the device has: what came with a later one was lost.
BSONObject newTables(Realm& realm, std::string_view uuid, Value lastAnswer, Value now);
