// The player's mail, as the server sent it.
#pragma once

#include "core/DataEngine.h"
#include "datatree/Field.h"

// Files letters, and does what hidden messages bring: gifts, hot fixes, prices that this device does not
// know. Each has its effect once, however often it comes, and the server is told that it need not come again.
void takeMessages(DataEngine& i, FieldView messages);

// Puts a letter to the others. One `umid` is there once.
void fileMessage(DataEngine& i, FieldView message);

// Drops what is old: claimed rewards after an hour, a city's rewards after 12, everything after two days, and
// then the oldest of more than the settings allow.
void trimMessages(DataEngine& i);
