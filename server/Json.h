// Files that people edit. The trees' own reader makes the best of everything; here a slip of the hand is an
// error, so that nothing is lost when the file is written again.
#pragma once

#include "datatree/BSONObject.h"

// Throws, and names the file and the line, if not everything in the text could be read.
BSONObject readJson(std::string_view text, const std::string& file);
