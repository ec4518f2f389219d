// Keeps what players had before their battles, for whoever balances them.
#pragma once

#include <string_view>

namespace record {
inline constexpr std::string_view sample = "sample";  // the last one
}
