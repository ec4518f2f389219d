// Name and password of an account: to log in, or, from inside the game, to add it to those of this device.
#pragma once

#include "core/Censor.h"
#include "ui/CensoredField.h"
#include "ui/Panel.h"

class CtlLoginUI : public Panel {
 public:
  explicit CtlLoginUI(UIEngine& u) : Panel(u, "BtnLogin"_t, {500, 364}) {
    password_.hiddenLetters = true;
    username_.limit = password_.limit = kMostTyped;
    username_.submits = password_.submits = &login_;
  }

  void about(bool isAccountAdd) { isAccountAdd_ = isAccountAdd; }  // to those of this device

 protected:
  void onShown() override;

 private:
  bool isAccountAdd_ = false;

  void doLogin();
  Routine login(std::string username, std::string password);

  Text nameTitle_{this, "NameTitle"_t, page.top(24), look::small};
  CensoredField username_{this, "NameHint"_t, page.top(look::touch)};
  Text pwdTitle_{this, "PwdTitle"_t, page.top(24), look::small};
  CensoredField password_{this, "PwdHint"_t, page.top(look::touch)};
  Button login_{this, "BtnLogin"_t, [this] { doLogin(); }, page.bottom({240, look::line}), look::yes};
};
