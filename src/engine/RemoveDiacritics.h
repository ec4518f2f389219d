// The text without its accents: "Québec" gives "Quebec".
#pragma once

#include <string>

std::string RemoveDiacritics(const std::string& text);
