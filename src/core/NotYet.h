// Why something has to wait until a moment of the game's clock, with the time that is left: "Possible again in 2 h."
//
//   if (i.d.serverTime < until) return notYet(i, until);
#pragma once

#include "core/DataEngine.h"
#include "core/Refusal.h"

// `key` names another text, with a place for the time.
Refusal notYet(const DataEngine& i, Value until, std::string_view key = "NotYet");
