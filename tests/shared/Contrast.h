// Words that can hardly be told from what lies behind them: one line for each.
#pragma once

#include "engine/Platform.h"
#include "engine/ScrollView.h"
#include "engine/Text.h"

// Measures texts against one picture of the screen, taken in the constructor, so the tree must not
// change before paleTexts has walked it. The walk goes down from a node and narrows the part that
// is seen at whatever clips. For a text, the ground is read from the picture, but the ink is
// worked out from its style and the tints above it, since thin letters leave few pixels of their
// pure colour. The ratio of both lights decides whether a line is written.
class Contrast {
 public:
  explicit Contrast(Platform& platform)
      : picture_(platform.picture()), scale_(static_cast<float>(picture_.width) / platform.stage().w) {}

  std::string paleTexts(const Node& node, Box seen) const {
    if (!node.shown() || node.pose.scale < 1) return {};
    if (node.clips()) seen = seen.common(unfadedOf(node));
    std::string found;
    auto* text = dynamic_cast<const Text*>(&node);
    if (text && !text->words().empty())
      if (double contrast = of(*text, seen); contrast < kLeast)
        found = className(*node.parent()) + " \"" + text->caption() + "\" has a contrast of " +
                std::to_string(contrast) + '\n';
    for (const Node* child : node.children()) found += paleTexts(*child, seen);
    return found;
  }

 private:
  static constexpr double kLeast = 4.5;

  // What a list shows but where it fades, because it goes on.
  static Box unfadedOf(const Node& node) {
    auto* list = dynamic_cast<const ScrollView*>(&node);
    Box all = node.rect();
    if (!list) return all;
    Box part = list->unfaded();
    // unfaded() counts from the list's own corner, so it is moved to where the list stands on the
    // screen.
    return {all.x + part.x, all.y + part.y, part.w, part.h};
  }

  double of(const Text& text, Box seen) const {
    Box words = text.rect();
    if (float high = text.measured().h; text.down == Align::centre && high < words.h)
      words = {words.x, words.centre().y - high / 2, words.w, high};
    std::optional<Colour> ground = groundOf(words.common(seen));
    // With no pixel to judge, kLeast is returned, which is not below itself: no fault is told.
    if (!ground) return kLeast;
    Colour ink = text.style().colour;
    // Tints multiply from the text up to the root, and a grey node greys what has come together so
    // far, so the order of the two steps matters.
    for (const Node* node = &text; node; node = node->parent()) {
      ink = ink * node->pose.tint;
      if (node->grey) ink = ink.greyed();
    }
    Colour shown = ground->towards({ink.r, ink.g, ink.b, 1}, ink.a);
    double light = lightOf(shown), dark = lightOf(*ground);
    if (light < dark) std::swap(light, dark);
    // Black on white gives 1.05 / 0.05 = 21, and equal colours give 1. The swap above keeps the
    // ratio from falling below 1.
    return (light + 0.05) / (dark + 0.05);
  }

  // The colour of which there is most.
  std::optional<Colour> groundOf(Box box) const {
    struct Sum {
      int count = 0;
      Colour all{0, 0, 0, 0};
    };
    std::map<int, Sum> sums;
    for (int y = pixel(box.y); y < std::min(pixel(box.bottom()), picture_.height); ++y)
      for (int x = pixel(box.x); x < std::min(pixel(box.right()), picture_.width); ++x) {
        const uint8_t* at = &picture_.rgba[static_cast<size_t>(y * picture_.width + x) * 4];
        // Sixteen steps a channel put nearly equal colours together: 255, 128, 0 falls under 15 *
        // 256 + 8 * 16 + 0 = 3968.
        Sum& sum = sums[at[0] / 16 * 256 + at[1] / 16 * 16 + at[2] / 16];
        ++sum.count;
        sum.all = {sum.all.r + at[0], sum.all.g + at[1], sum.all.b + at[2], 1};
      }
    if (sums.empty()) return {};
    const Sum& most = std::ranges::max_element(sums, {}, [](auto& one) { return one.second.count; })->second;
    // The sums hold bytes, so this one factor makes them a mean between 0 and 1.
    float part = 1 / (255.f * static_cast<float>(most.count));
    return Colour{most.all.r * part, most.all.g * part, most.all.b * part};
  }
  int pixel(float units) const { return std::max(0, static_cast<int>(units * scale_)); }

  // As eyes see it.
  static double lightOf(Colour colour) {
    auto linear = [](double part) {
      return part <= 0.04045 ? part / 12.92 : std::pow((part + 0.055) / 1.055, 2.4);
    };
    return 0.2126 * linear(colour.r) + 0.7152 * linear(colour.g) + 0.0722 * linear(colour.b);
  }

  const Bitmap picture_;
  const float scale_;
};

// Takes a new picture at each call, so it tells of the screen as it is now.
inline std::string paleTexts(const Node& node) {
  return Contrast(node.platform()).paleTexts(node, node.platform().game().rect());
}
