// Passwords are stored only in this form: salted, and slow to try.
#pragma once

#include "std.h"

std::string hashPassword(std::string_view password, std::string_view salt);
std::string quickHash(std::string_view text);             // for comparisons in memory
bool sameSecret(std::string_view a, std::string_view b);  // takes equally long wherever they differ
