// Settings, texts and tables that people edit reach the devices that have others. That holds also after somebody
// has put an older copy of the server's data in its place.
#pragma once

#include "datatree/BSONObject.h"

struct Realm;

// Rises whenever the content has changed. It tells when, in seconds: none comes twice, whatever was tried since a
// copy was made.
Value versionOf(Realm& realm, const std::string& name, FieldView content);

// The settings of the game as clients get them, with the versions in them.
BSONObject gameSettings(Realm& realm);

// The tables that a player's device has to keep (core/DeviceTables.h) and lacks, for an answer that is given
// `now`. `lastAnswer` is the time of the last one that the device has: what came with a later one was lost.
BSONObject newTables(Realm& realm, std::string_view uuid, Value lastAnswer, Value now);
// Notes such an answer, before its tables are sought. Who has had a later one than is known here can have tables that
// nobody knows of, and gets all of them.
void noteAnswer(Realm& realm, std::string_view uuid, Value lastAnswer, Value now);
