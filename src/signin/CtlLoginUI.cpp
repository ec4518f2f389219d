#include "signin/CtlLoginUI.h"

#include "core/Accounts.h"
#include "core/Censor.h"
#include "storage/Database.h"

CtlLoginUI::CtlLoginUI(UIEngine& engine) : Panel(engine, "BtnLogin", {500, 350}) {
  password_.hiddenLetters = true;
  login_.face = look::yes;
}

void CtlLoginUI::onShown() {
  Panel::onShown();
  nameTitle_.set(text("NameTitle"));
  username_.placeholder = text("NameHint");
  pwdTitle_.set(text("PwdTitle"));
  password_.placeholder = text("PwdHint");
  login_.setCaption(text("BtnLogin"));
}

void CtlLoginUI::doLogin() {
  std::string username = censorInput(username_.value()), password = password_.value();
  if (username.empty()) return u.toast(text("RegNameNeed"), "red");
  if (password.find('"') != std::string::npos) return u.toast(text("RegPwdIllegal"), "red");
  if (isAccountAdd && username == i.d.username) return u.unsetPopupUI();
  start(login(std::move(username), censorInput(password)));
}

Routine CtlLoginUI::login(std::string username, std::string password) {
  auto sending = isAccountAdd ? i.accounts.loginTest(username, password) : i.accounts.login(username, password);
  bool done = co_await std::move(sending);
  if (!done) co_return;
  u.unsetPopupUI();
  if (isAccountAdd) u.restartWanted();  // one of the accounts can be chosen then
}
