// Name and password of an account: to log in, or, from inside the game, to add it to those of this device.
#pragma once

#include "engine/InputField.h"
#include "ui/Panel.h"

class CtlLoginUI : public Panel {
 public:
  explicit CtlLoginUI(UIEngine& u);

  bool isAccountAdd = false;  // set by whoever opens it

 protected:
  void onShown() override;

 private:
  void doLogin();
  Routine login(std::string username, std::string password);

  Text nameTitle_{this, "", {40, 76, 420, 26}};
  InputField username_{this, "", {40, 104, 420, 48}};
  Text pwdTitle_{this, "", {40, 166, 420, 26}};
  InputField password_{this, "", {40, 194, 420, 48}};
  Button login_{this, "", [this] { doLogin(); }, {130, 268, 240, 56}};
};
