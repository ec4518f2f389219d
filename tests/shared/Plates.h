// Words that stand at the very edge of the row, card or button on which they are written: one line for each.
#pragma once

#include "engine/Button.h"
#include "engine/Platform.h"
#include "ui/GoodTile.h"
#include "ui/ListRow.h"
#include "ui/UnitCard.h"
#include "ui/UnitSheet.h"

inline bool isPlate(const Node& node) {
  auto* button = dynamic_cast<const Button*>(&node);
  return button ? button->face.a > 0
                : dynamic_cast<const ListRow*>(&node) || dynamic_cast<const UnitCard*>(&node) ||
                      dynamic_cast<const UnitSheet*>(&node) || dynamic_cast<const GoodTile*>(&node);
}

// What the lines of a text cover on the screen.
inline Box linesOf(const Text& text) {
  Box room = text.rect();
  Size lines = text.measured();
  auto part = [](Align align, bool fromRight) {
    if (align == Align::centre) return 0.5f;
    if (align == Align::start || align == Align::end) return (align == Align::end) != fromRight ? 1.f : 0.f;
    return align == Align::right ? 1.f : 0.f;
  };
  return {room.x + (room.w - lines.w) * part(text.style().align, text.parent()->mirrored()),
          room.y + (room.h - lines.h) * part(text.down, false), lines.w, lines.h};
}

inline std::string tightTexts(const Node& node, const Node* plate = nullptr) {
  if (!node.shown() || node.pose.scale < 1) return {};
  constexpr float kBeside = 2, kAbove = -0.1f;  // lines are higher than their letters
  std::string found;
  auto* text = dynamic_cast<const Text*>(&node);
  if (text && plate && !text->words().empty()) {
    Box lines = linesOf(*text), all = plate->rect();
    if (std::min(lines.x - all.x, all.right() - lines.right()) < kBeside ||
        std::min(lines.y - all.y, all.bottom() - lines.bottom()) < kAbove)
      found = className(*plate) + " \"" + text->caption() + "\" touches the edge\n";
  }
  if (isPlate(node)) plate = &node;
  for (const Node* child : node.children()) found += tightTexts(*child, plate);
  return found;
}
