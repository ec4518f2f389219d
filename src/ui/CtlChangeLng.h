// The choice of a language. Whoever opens it says what happens with the choice.
#pragma once

#include "engine/Stack.h"
#include "storage/Languages.h"
#include "ui/Panel.h"

class CtlChangeLng : public Panel {
 public:
  explicit CtlChangeLng(UIEngine& u);

  std::function<void(std::string_view code)> confirmed;  // set by whoever opens the panel

  void selectLng(std::string_view targetLng) { choosenLng_ = targetLng; }
  void confirmChangeLng();  // nothing happens before a language was chosen
  std::string_view choosenLng() const { return choosenLng_; }

 private:
  std::string_view choosenLng_;
  Grid languages_{this, {182, look::line}, {24, 80, 580, 216}, {12, 12}};
  Button setBtn_{this, "Set"_t, [this] { confirmChangeLng(); }, {200, 314, 220, look::line}, look::yes};
};
