// The arenas of the real-time map, as the table "arenas" describes them.
#pragma once

struct Realm;

void addArenas(Realm& realm);
