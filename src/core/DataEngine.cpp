/*
 * Makes a new Loot at each call, from the player's data, the server's time and the engine's random
 * source.
 */
#include "core/DataEngine.h"

#include "core/Loot.h"
#include "storage/Database.h"

Loot DataEngine::loot() { return {d.db, d.serverTime, random}; }
