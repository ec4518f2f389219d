// Gives bytes of any kind to everything that reads what comes from the network. The fuzz test looks for bytes
// that break something; the ordinary tests replay those that once did.
#pragma once

#include "std.h"

// The first byte chooses who gets the rest. Throws std::logic_error if something is wrong.
void takeAnyBytes(std::string_view input);
