// A part of the screen that uses the game: a panel, a row of its lists, a plate of the main screen.
#pragma once

#include "core/Format.h"
#include "storage/LngManager.h"
#include "ui/UIEngine.h"

class Piece : public Node {
 public:
  explicit Piece(Parent parent, Place place = {}) : Node(parent, place), u(above<UIEngine>()), i(u.i) {}

 protected:
  UIEngine& u;
  DataEngine& i;

  // A text of the table; the values take the places of "[1]", "[2]"
  // and "[3]". What another player wrote goes through `plain` first.
  std::string text(std::string_view key) const { return i.lng.getText(key); }
  template <class... Values>
  std::string text(std::string_view key, const Values&... values) const {
    return i.lng.getText(key, {std::string_view(word(values))...});
  }

 private:
  std::string word(std::integral auto number) const { return getNumberText(number, i.lng); }
  static std::string word(std::string_view words) { return std::string(words); }
};
