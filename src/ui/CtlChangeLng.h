// The choice of a language. Whoever opens it says what happens with the choice.
#pragma once

#include "engine/Button.h"
#include "engine/Stack.h"
#include "storage/Languages.h"
#include "ui/Panel.h"

class CtlChangeLng;

// One language, in its own script.
class BtnChooseLng : public Button {
 public:
  BtnChooseLng(Parent parent, CtlChangeLng& panel, const Language& language);

  const std::string_view targetLng;

 protected:
  void onFrame(float) override;

 private:
  CtlChangeLng& changeLngUI_;
};

class CtlChangeLng : public Panel {
 public:
  explicit CtlChangeLng(UIEngine& u);

  std::function<void(std::string_view code)> confirmed;  // set by whoever opens the panel

  void selectLng(std::string_view targetLng) { choosenLng_ = targetLng; }
  void confirmChangeLng();  // nothing happens before a language was chosen
  std::string_view choosenLng() const { return choosenLng_; }

 protected:
  void onShown() override;

 private:
  std::string_view choosenLng_;
  Grid languages_{this, {182, 62}, {24, 24, 580, 220}, {14, 14}};
  Button setBtn_{this, "", [this] { confirmChangeLng(); }, {210, 262, 200, 54}};
};
