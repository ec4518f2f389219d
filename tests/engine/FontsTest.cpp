/*
 * Lays out texts and checks the glyphs, lines, sizes and carets that come back, without painting
 * anything. A glyph carries the byte offset of its letter in the text, from which linesOf rebuilds
 * readable lines, while glyphsOf lets two layouts be compared by their glyph indices. The cases
 * cover line breaks, fitting into a place, both reading directions, tags, names that others wrote
 * and damaged UTF-8.
 */
#include "engine/Fonts.h"

#include <gtest/gtest.h>

#include "engine/Utf8.h"

namespace {

// The letters of each line as they stand from left to right, without spaces.
std::vector<std::string> linesOf(const TextLayout& layout, const std::string& text) {
  // Sorted by height and then from the left, so a line comes out as it is seen, not as it is read:
  // an Arabic word stands here with its first letter last. The multimap keeps glyphs that share an
  // x.
  std::map<float, std::multimap<float, uint32_t>> lines;
  for (auto& glyph : layout.glyphs) lines[glyph.at.y].emplace(glyph.at.x, glyph.source);
  std::vector<std::string> result;
  for (auto& [y, letters] : lines) {
    std::u32string line;
    // The offset counts bytes, so the text is cut there first and then decoded. A glyph joined
    // from several letters gives just one of them.
    for (auto& [x, source] : letters) line += toLetters(text.substr(source)).front();
    result.push_back(toUtf8(line));
  }
  return result;
}

std::vector<uint32_t> glyphsOf(const TextLayout& layout) {
  std::vector<uint32_t> glyphs;
  for (auto& glyph : layout.glyphs) glyphs.push_back(glyph.index);
  return glyphs;
}

}  // namespace

TEST(Fonts, BreaksLinesWhereReadersExpectIt) {
  struct Case {
    std::string text;
    float width;
    std::vector<std::string> lines;
  };
  Fonts fonts;
  // A width of 0 sets no limit. Four Chinese letters fit into 80, yet the first line of 城墙城墙。城墙
  // has three: the fourth goes down with its 。, which may not begin a line. In the same way （ may
  // not end one. The French spaces before ! and % and inside « » don't break either.
  for (auto& [text, width, lines] : std::vector<Case>{
           {"build the wall", 0, {"buildthewall"}},
           {"build the wall", 90, {"buildthe", "wall"}},
           {"build\nthe wall", 0, {"build", "thewall"}},
           {"incomprehensibilities", 100, {"incompreh", "ensibilities"}},
           {"Nordrhein-Westfalen", 120, {"Nordrhein-", "Westfalen"}},
           {"城墙城墙。城墙", 80, {"城墙城", "墙。城墙"}},
           {"城墙城（墙）", 80, {"城墙城", "（墙）"}},
           {"on attaque !", 96, {"on", "attaque!"}},
           {"dit « Oui »", 62, {"dit", "«Oui»"}},
           {"il reste 30 %", 90, {"ilreste", "30%"}},
           // Read from the right, first line first; numbers and names keep their own direction.
           {"مدينة 125 قلعة Tom سور", 135, {"125ةنيدم", "روسTomةعلق"}},
           // Signs stay with their numbers.
           {"مدينة +10%", 0, {"+10%ةنيدم"}},
           {"مدينة + 10%", 0, {"+10%ةنيدم"}},
           {"مدينة 45 -8", 0, {"-845ةنيدم"}},
           {"مدينة 5+9", 0, {"9+5ةنيدم"}},
       }) {
    auto layout = fonts.layout(text, {}, width);
    EXPECT_EQ(linesOf(layout, text), lines) << text;
    EXPECT_EQ(layout.lines, static_cast<int>(lines.size())) << text;
    EXPECT_TRUE(width <= 0 || layout.size.w <= width) << text;
    // What was measured is enough room.
    EXPECT_EQ(fonts.layout(text, {}, layout.size.w).lines, layout.lines) << text;
  }
}

TEST(Fonts, FitsAPlaceWithSmallerLettersAndThenLeavesOutTheEnd) {
  Fonts fonts;
  const TextStyle style{.size = 20};
  struct Case {
    std::string text;
    Size room;
    float letters;  // their size
    bool cut;
  };
  // The wanted size is 20 and the smallest is 14. Two lines at 20 come before one line of smaller
  // letters if the height allows them, and smaller letters come before a broken word. The end is
  // left out at 14 and not before.
  for (auto& [text, room, letters, cut] : std::vector<Case>{
           {"wall", {100, 26}, 20, false},
           {"a wall of stakes", {100, 54}, 20, false},    // two lines
           {"a wall of stakes", {125, 26}, 17, false},    // one line, smaller
           {"Befestigungsanlage", {150, 54}, 16, false},  // smaller rather than a broken word
           {"a wall of stakes and stones", {100, 26}, 14, true},
           {"<color=#ff0000>a wall of</color> stakes and stones", {100, 26}, 14, true},
           {"Donaudampfschifffahrtsgesellschaft", {60, 20}, 14, true},
           {"سور من الأوتاد والحجارة حول المدينة", {100, 26}, 14, true},
       }) {
    auto layout = fonts.fit(text, style, room, 14);
    EXPECT_EQ(layout.letterSize, letters) << text;
    EXPECT_EQ(layout.cut, cut) << text;
    EXPECT_LE(layout.size.w, room.w + 0.5f) << text;
    EXPECT_LE(layout.size.h, room.h + 5) << text;
  }
  // What can't be broken well is broken, but nothing of it is missing where there is room.
  const std::string link = "https://example.org/the-siege-of-bern";
  auto layout = fonts.fit(link, style, {120, 80}, 14);
  // The layout counts as cut although its last glyph comes from the last byte of the link: a badly
  // broken word sets the flag too, not just a missing end.
  EXPECT_TRUE(layout.cut);
  EXPECT_EQ(layout.glyphs.back().source, link.size() - 1);
}

TEST(Fonts, MakesPartsOfATextSmaller) {
  Fonts fonts;
  auto all = fonts.layout("1:05:43", {}), part = fonts.layout("1:05<small>:43</small>", {}),
       more = fonts.layout("1:05<small>:43</small> left", {});
  // Only ":43" shrinks. The line keeps its full height, and glyph 3, the 5 before the tag, keeps
  // its place.
  EXPECT_LT(part.size.w, all.size.w - 5);
  EXPECT_EQ(part.size.h, all.size.h);
  EXPECT_EQ(part.glyphs[3].at, all.glyphs[3].at);
  EXPECT_LT(part.glyphs.back().scale, 0.8f);
  EXPECT_EQ(more.glyphs.back().scale, 1);
  EXPECT_EQ(shown("1:05<small>:43</small>"), "1:05:43");
}

TEST(Fonts, AlignsByTheDirectionOfTheText) {
  Fonts fonts;
  auto left = [&](const char* text, Align align) {
    return fonts.layout(text, {.align = align}, 300).glyphs[0].at.x;
  };
  // Start and end follow the reading direction, so start is the left side for "wall" and the right
  // side for the Arabic word. The 0 for its end also shows that glyphs[0] is the leftmost glyph
  // there, not the first letter read.
  EXPECT_EQ(left("wall", Align::start), 0);
  EXPECT_GT(left("wall", Align::end), 250);
  EXPECT_GT(left("سور", Align::start), 250);
  EXPECT_EQ(left("سور", Align::end), 0);
  EXPECT_NEAR(left("wall", Align::centre), left("wall", Align::end) / 2, 0.1f);
}

TEST(Fonts, ArabicLettersJoin) {
  Fonts fonts;
  auto three = glyphsOf(fonts.layout("ببب", {}));
  // The same letter three times must give three shapes, for the beginning, middle and end of a
  // word. The pair below must join into one glyph.
  EXPECT_EQ(std::set(three.begin(), three.end()).size(), 3u);
  EXPECT_EQ(glyphsOf(fonts.layout("لا", {})).size(), 1u);
}

TEST(Fonts, HasLettersForEveryPlayer) {
  Fonts fonts;
  // A font gives index 0 for a letter that it doesn't have.
  for (const char* text :
       {"Größe", "Крепость", "سور", "城墙", "しろ", "성벽", "קיר", "กำแพง", "दीवार", "კედელი", "★→"})
    for (bool bold : {false, true})
      for (auto glyph : glyphsOf(fonts.layout(text, {.bold = bold}))) EXPECT_NE(glyph, 0u) << text;
}

TEST(Fonts, ColourTagsNestAndNothingElseIsATag) {
  Fonts fonts;
  Colour base = colours::black, red{1, 0, 0, 1}, faint{0, 0, 1, 128 / 255.f};
  // A closing tag returns to the colour around it, not to the base, so d is red again. Two more
  // digits set the opacity: 80 in hex is 128 of 255.
  auto layout = fonts.layout("a<color=#ff0000>b<color=#0000ff80>c</color>d</color>e", {.colour = base});
  std::vector<Colour> colours;
  for (auto& glyph : layout.glyphs) colours.push_back(glyph.colour);
  EXPECT_EQ(colours, (std::vector{base, red, faint, red, base}));

  for (const char* text :
       {"<b>", "a<3", "<color=red>", "<color=#12345>", "<color=#ff0000", "<color=#gg0000>", "<"})
    EXPECT_EQ(shown(text), text);
  // With tags off, the 15 characters of the tag are drawn as well as the a.
  EXPECT_EQ(glyphsOf(fonts.layout("<color=#ff0000>a", {.tags = false})).size(), 16u);
}

TEST(Fonts, WhatOthersWroteShowsAsItWasWritten) {
  Fonts fonts;
  Colour green{0, 1, 0, 1};
  for (std::string name :
       {"Tom", "<color=#ff0000>Tom", "</color>Tom", "<", "<<color=#ff0000>>", "سور", "7 Zwerge!", ""}) {
    auto written = glyphsOf(fonts.layout(name, {.tags = false}));
    // Inside a tagged sentence, plain(name) must give the same glyphs as the bare name with tags
    // off. A </color> in the name must not end the green around it.
    auto safe = fonts.layout("<color=#00ff00>" + plain(name) + "</color>", {});
    EXPECT_EQ(glyphsOf(safe), written) << name;
    for (auto& glyph : safe.glyphs) EXPECT_EQ(glyph.colour, green) << name;
    EXPECT_EQ(shown("<color=#00ff00>" + plain(name) + "</color>"), name);
  }
  // A name can't turn the sentence around it.
  std::string reversing = "\u202eTom\u2069", sentence = plain(reversing) + " wins";
  // If U+202E took effect, the name would stand here as "moT".
  EXPECT_EQ(linesOf(fonts.layout(sentence, {}), sentence).front().substr(0, 3), "Tom");
}

TEST(Fonts, CaretsStandBetweenTheLettersAsTheyAreRead) {
  Fonts fonts;
  auto latin = fonts.layout("wall ", {.wrap = false}).carets;
  // There is one caret before each letter and one after the last, so five characters give six. The
  // space at the end counts.
  ASSERT_EQ(latin.size(), 6u);
  for (size_t i = 1; i < latin.size(); ++i) EXPECT_GT(latin[i].x, latin[i - 1].x);
  auto hebrew = fonts.layout("קיר", {.wrap = false});
  ASSERT_EQ(hebrew.carets.size(), 4u);
  // Hebrew is read from the right: the first caret stands at the full width and the last at 0.
  EXPECT_NEAR(hebrew.carets.front().x, hebrew.size.w, 0.01f);
  EXPECT_NEAR(hebrew.carets.back().x, 0, 0.01f);
  EXPECT_GT(fonts.layout("", {}).carets.at(0).h, 18);
  auto lines = fonts.layout("on \n\nto", {}).carets;  // an empty one between two
  // Seven characters give eight carets. Caret 3 stands before the first line break and still on
  // the first line, 4 on the empty line, and 5 before the t on the third.
  ASSERT_EQ(lines.size(), 8u);
  EXPECT_EQ(lines[3].y, lines[0].y);
  EXPECT_GT(lines[4].y, lines[3].y);
  EXPECT_EQ(lines[5].x, 0);
  EXPECT_GT(lines[5].y, lines[4].y);
}

TEST(Fonts, BrokenTextIsShownSomehow) {
  Fonts fonts;
  // The fixed seed makes the same texts in every run, so a failure can be repeated.
  std::mt19937 random(7);
  const std::string pieces[] = {"\xff",
                                "\xe5\x9f",
                                "\xf0\x9f\x98\x80",
                                "<color=#",
                                "ff0000>",
                                "</color>",
                                "ش",
                                "לא",
                                "\u202e",
                                "\u2067",
                                "\n",
                                " ",
                                "a",
                                "12",
                                "\xed\xa0\x80",
                                std::string(1, '\0'),
                                "城"};
  for (int round = 0; round < 3000; ++round) {
    std::string text;
    for (auto n = random() % 20; n > 0; --n) text += pieces[random() % std::size(pieces)];
    auto layout = fonts.layout(text, {.align = Align::centre}, static_cast<float>(random() % 60));
    for (auto& glyph : layout.glyphs) {
      ASSERT_LT(glyph.source, text.size());
      ASSERT_TRUE(std::isfinite(glyph.at.x + glyph.at.y));
    }
    // Whatever the bytes are, plain may neither add nor lose a glyph.
    ASSERT_EQ(glyphsOf(fonts.layout(plain(text), {})).size(),
              glyphsOf(fonts.layout(text, {.tags = false})).size());
  }
}
