// What each message over the chat and the map's link tells of who sends it.
#pragma once

#include "core/DataEngine.h"

// A copy of the message with the sender in it.
BSONObject signedMessage(const DataEngine& i, FieldView message);
