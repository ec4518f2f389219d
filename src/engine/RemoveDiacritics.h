#pragma once

#include <string>

/// The text without its accents: "Québec" gives "Quebec".
std::string RemoveDiacritics(const std::string& text);
