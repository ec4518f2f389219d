// The colours and measures that all widgets share: panels are light, what lies over the city is dark.
#pragma once

#include "engine/Canvas.h"

namespace look {

inline constexpr Colour ink = Colour::rgb(0x33261a);         // text on light ground
inline constexpr Colour inkFaint = Colour::rgb(0x6b543a);
inline constexpr Colour inkOnDark = Colour::rgb(0xf7f0e0);
inline constexpr Colour paper = Colour::rgb(0xf2e6cc);       // the ground of panels
inline constexpr Colour row = Colour::rgb(0xe6d6b4);         // rows on it, in turn
inline constexpr Colour rowLight = Colour::rgb(0xefe1c3);
inline constexpr Colour edge = Colour::rgb(0xb99d76);
inline constexpr Colour night = Colour::rgb(0x1f2a33);       // main screen and toasts
inline constexpr Colour nightLight = Colour::rgb(0x33475a);
inline constexpr Colour accent = Colour::rgb(0xe0a83a);
inline constexpr Colour yes = Colour::rgb(0x2f6f4f);         // buttons by what they do
inline constexpr Colour plain = Colour::rgb(0x7a5a34);
inline constexpr Colour danger = Colour::rgb(0x9a3324);
inline constexpr Colour unusable = Colour::rgb(0xb8afa0);
inline constexpr Colour green = Colour::rgb(0x005c00);       // marks in text on light ground
inline constexpr Colour red = Colour::rgb(0xa12727);

inline constexpr float round = 10;

// A light sheet that lies on what is below it.
inline void sheet(Canvas& canvas, Size size) {
  canvas.shadow({0, 0, size.w, size.h}, 12, 18, Colour{0, 0, 0, 0.45f});
  canvas.box({0, 0, size.w, size.h}, paper, 12);
  canvas.frame({0, 0, size.w, size.h}, edge, 2, 12);
}

}  // namespace look
