// Settings and texts that people edit have a version, which rises by itself whenever they have changed.
#pragma once

#include "datatree/BSONObject.h"

struct Realm;

// 0: there is nothing.
Value versionOf(Realm& realm, const std::string& name, FieldView content);

// The settings of the game as clients get them, with the versions in them.
BSONObject gameSettings(Realm& realm);
