// The choice of a language; the one in force is marked. Whoever shows it says what happens with the choice.
#pragma once

#include "engine/Button.h"
#include "engine/Stack.h"
#include "storage/Languages.h"
#include "ui/Piece.h"

class CtlChangeLng : public Piece {
 public:
  static constexpr Size size{580, 312};  // in three columns
  explicit CtlChangeLng(Parent parent, Place place, int columns = 3);

  std::function<void(std::string_view code)> confirmed;  // with the button "Set",
  std::function<void(std::string_view code)> selected;   // or at once: then there is no such button

  void selectLng(std::string_view targetLng);
  void confirmChangeLng();  // nothing happens before a language was chosen
  std::string marked() const;

 protected:
  void onShown() override;
  void arrange() override;

 private:
  const int columns_;
  std::string_view choosenLng_;
  Grid languages_{this, {}, {}, {12, 12}};
  Button setBtn_{this, "Set"_t, [this] { confirmChangeLng(); }, {}, look::yes};
};
