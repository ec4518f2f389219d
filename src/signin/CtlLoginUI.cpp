#include "signin/CtlLoginUI.h"

#include "core/Accounts.h"
#include "storage/Database.h"

void CtlLoginUI::doLogin() {
  std::string username = username_.value();
  if (username.empty()) return u.toast(text("RegNameNeed"), "red");
  if (password_.typedValue().find('"') != std::string::npos) return u.toast(text("RegPwdIllegal"), "red");
  if (isAccountAdd && username == i.d.username) return u.unsetPopupUI();
  start(login(std::move(username), password_.value()));
}

Routine CtlLoginUI::login(std::string username, std::string password) {
  if (!isAccountAdd) {
    if (co_await i.accounts.login(std::move(username), std::move(password))) u.unsetPopupUI();
  } else if (co_await i.accounts.loginTest(std::move(username), std::move(password))) {
    u.restartWanted();  // one of them can be chosen then
  }
}
