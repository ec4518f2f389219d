// The look of the game, in one place: colours, letters and
// measures. Panels are light, what lies over the city is dark.
#pragma once

#include "engine/Canvas.h"

namespace look {

// --- Light ground
inline constexpr Colour ink = Colour::rgb(0x33261a);
inline constexpr Colour inkFaint = Colour::rgb(0x6b543a);
inline constexpr Colour paper = Colour::rgb(0xf2e6cc);  // the ground of panels
inline constexpr Colour row = Colour::rgb(0xe6d6b4);    // rows on it, in turn
inline constexpr Colour rowLight = Colour::rgb(0xefe1c3);
inline constexpr Colour chosen = Colour::rgb(0xcfe3b4);
inline constexpr Colour edge = Colour::rgb(0xb99d76);
inline constexpr Colour groove = Colour::rgb(0xcdb992);  // in which a bar or a knob moves
inline constexpr Colour field = Colour::rgb(0xfffdf6);   // what can be typed into

// --- Dark ground
inline constexpr Colour inkOnDark = Colour::rgb(0xf7f0e0);
inline constexpr Colour night = Colour::rgb(0x1f2a33);  // plates of the main screen
inline constexpr Colour nightLight = Colour::rgb(0x33475a);
inline constexpr Colour toast = Colour::rgb(0x14181c, 0.92f);
inline constexpr Colour good = Colour::rgb(0x8cff3b), bad = Colour::rgb(0xcf1717);  // what a toast tells
inline constexpr Colour gained = Colour::rgb(0x1be800);
inline constexpr Colour accent = Colour::rgb(0xe0a83a);
inline constexpr Colour veil = Colour::rgb(0x0c1014, 0.55f);  // over what can't be used now

// --- Buttons, by what they do
inline constexpr Colour yes = Colour::rgb(0x2b6949);
inline constexpr Colour plain = Colour::rgb(0x6e4f2c);
inline constexpr Colour danger = Colour::rgb(0x943022);
inline constexpr Colour unusable = Colour::rgb(0xb8afa0);
inline constexpr Colour badge = Colour::rgb(0xd8321e);

// --- The ground of goods: of those without a quality, then from White to Orange, and of the rarest
inline constexpr std::array<Colour, 6> quality{rowLight,
                                               Colour::rgb(0xfffdf6),
                                               Colour::rgb(0xb5dc9c),
                                               Colour::rgb(0xa9cdf0),
                                               Colour::rgb(0xd3b8ec),
                                               Colour::rgb(0xf6b878)};
inline constexpr Colour rare = Colour::rgb(0xf7e27a);
// Their names on light ground, as colour tags have it.
inline constexpr std::array<std::string_view, 6> qualityInk{"33261A", "6B543A", "2F6B14",
                                                            "1D4F9E", "6F2AA8", "9C4A00"};

// --- Letters
inline constexpr float smallest = 14;  // long texts get smaller letters down to this, then end with "…"
inline constexpr float smallestOnWide = 17;
inline constexpr TextStyle body{.size = 20, .colour = ink};
inline constexpr TextStyle small{.size = 17, .colour = inkFaint};
inline constexpr TextStyle heading{.size = 20, .colour = plain, .bold = true};
inline constexpr TextStyle title{.size = 24, .colour = inkOnDark, .bold = true, .align = Align::centre};
inline constexpr TextStyle caption{.size = 20, .colour = inkOnDark, .bold = true, .align = Align::centre};
inline constexpr TextStyle onDark{.size = 18, .colour = inkOnDark, .bold = true};
inline constexpr TextStyle smallOnDark{.size = 17, .colour = inkOnDark};
inline constexpr TextStyle name{
    .size = 62, .colour = Colour::rgb(0xffe9c0), .bold = true, .align = Align::centre};

// Phones are longer than 3 : 2, and low: what is as large as elsewhere can't be read there. So from 960 units of
// width on, which is 3 : 2, panels and all in them are wider (`Node::widens`), by up to a third, and letters larger.
constexpr float widening(Size stage) { return 1 + std::clamp((stage.w - 960) / 320, 0.f, 1.f) / 3; }
constexpr float letterGrowth(Size stage) { return std::clamp((stage.w - 960) / 160, 0.f, 1.f); }
constexpr float grown(float letters, float growth) {
  return letters + growth * std::max(2.f, smallestOnWide - letters);
}

constexpr TextStyle centred(TextStyle style) {
  style.align = Align::centre;
  return style;
}
constexpr TextStyle atEnd(TextStyle style) {
  style.align = Align::end;
  return style;
}
// For numbers below each other: their units line up for all readers.
constexpr TextStyle inColumn(TextStyle style) {
  style.align = Align::right;
  return style;
}
constexpr TextStyle in(Colour colour, TextStyle style = body) {
  style.colour = colour;
  return style;
}

// --- Measures
inline constexpr float round = 10;  // of corners
inline constexpr float touch = 56;  // the least that a finger finds
inline constexpr float line = 64;   // the height of rows and main buttons
inline constexpr float gap = 8;

// --- What a list shows that is empty, above its words
inline constexpr std::string_view asleep = "asleep";
inline constexpr Size asleepSize{144, 96};

// A light sheet that lies on what is below it.
inline void sheet(Canvas& canvas, Size size) {
  canvas.shadow({0, 4, size.w, size.h}, 12, 22, Colour{0, 0, 0, 0.5f});
  canvas.box({0, 0, size.w, size.h}, edge, 12);
  canvas.box({2, 2, size.w - 4, size.h - 4}, paper, 10);
}

// A dark plate over the city.
inline void plate(Canvas& canvas, Size size) {
  canvas.box({0, 0, size.w, size.h}, night.faded(0.9f), round);
  canvas.frame({0, 0, size.w, size.h}, Colour{1, 1, 1, 0.12f}, 1, round);
}

}  // namespace look
