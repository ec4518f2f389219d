/*
 * Makes a button for each level, with n from 0 standing for level n + 1, whose caption asks the
 * stock for the count, and marks the chosen one by its colours.
 */
#include "inventory/LevelPicker.h"

#include "core/Format.h"

LevelPicker::LevelPicker(Parent parent, Place place, const Stock& stock)
    : Piece(parent, place), stock_(stock) {
  for (int n = 0; n < std::ssize(buttons_); ++n) {
    auto name = [this, n] {
      return scroll_.empty() ? ""
                             : "Lv. " + std::to_string(n + 1) + "\n×" +
                                   getNumberText(stock_.held(scroll_, n + 1).amount, i.lng);
    };
    buttons_[static_cast<size_t>(n)] = &make<Button>(
        name, [this, n] { choose(n + 1); }, Place::inside().column(n, ScrollUpgrade::lastLevel, 4));
  }
  // This has to follow the loop, since choose() colours the buttons through the pointers set
  // there.
  choose(1);
}

void LevelPicker::set(const std::string& scroll) {
  // The same scroll again keeps the level that the player has chosen.
  if (scroll == scroll_) return;
  scroll_ = scroll;
  choose(1);
}

void LevelPicker::choose(int level) {
  level_ = level;
  for (int n = 0; n < std::ssize(buttons_); ++n) {
    Button& button = *buttons_[static_cast<size_t>(n)];
    button.face = n + 1 == level ? look::plain : look::row;
    button.label.setColour(n + 1 == level ? look::inkOnDark : look::ink);
  }
}
