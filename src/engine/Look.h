// The colours and measures that all widgets share: panels are light, what lies over the city is dark.
#pragma once

#include "engine/Geometry.h"

namespace look {

inline constexpr Colour ink = Colour::rgb(0x3b2f2a);         // text on light ground
inline constexpr Colour inkFaint = Colour::rgb(0x8d7c6d);
inline constexpr Colour inkOnDark = Colour::rgb(0xf6ecd8);
inline constexpr Colour paper = Colour::rgb(0xf8f1e1);       // the ground of panels
inline constexpr Colour paperDark = Colour::rgb(0xeadcc0);   // rows and fields on it
inline constexpr Colour edge = Colour::rgb(0xb99d76);
inline constexpr Colour night = Colour::rgb(0x1d2733);       // main screen and toasts
inline constexpr Colour nightLight = Colour::rgb(0x2f4256);
inline constexpr Colour gold = Colour::rgb(0xf0b94a);        // what can be pressed
inline constexpr Colour goldDark = Colour::rgb(0xd08c2a);
inline constexpr Colour grey = Colour::rgb(0xb9b2a6);        // what can't
inline constexpr Colour greyDark = Colour::rgb(0x98917f);
inline constexpr Colour green = Colour::rgb(0x5d9c4d);
inline constexpr Colour red = Colour::rgb(0xc0452f);

inline constexpr float round = 10;

}  // namespace look
