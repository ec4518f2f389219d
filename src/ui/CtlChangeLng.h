// The choice of a language. Whoever shows it says what happens with the choice.
#pragma once

#include "engine/Button.h"
#include "engine/Stack.h"
#include "storage/Languages.h"
#include "ui/Piece.h"

class CtlChangeLng : public Piece {
 public:
  static constexpr Size size{580, 312};
  CtlChangeLng(Parent parent, Point at);

  std::function<void(std::string_view code)> confirmed;

  void selectLng(std::string_view targetLng) { choosenLng_ = targetLng; }
  void confirmChangeLng();  // nothing happens before a language was chosen
  std::string_view choosenLng() const { return choosenLng_; }

 private:
  std::string_view choosenLng_;
  Grid languages_{this, {182, look::line}, {0, 0, 580, 216}, {12, 12}};
  Button setBtn_{this, "Set"_t, [this] { confirmChangeLng(); }, {180, 248, 220, look::line}, look::yes};
};
