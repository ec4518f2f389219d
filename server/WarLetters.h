// What players read when a war over a city is over, with what it has brought them.
#pragma once

#include "server/WorldWar.h"

struct Realm;

void sendWarLetters(Realm& realm, const WorldWar::Outcome& war, FieldView gameSettings);
