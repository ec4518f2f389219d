/*
 * Checks what was typed, sends it as a login or as a test of an account to be added, and closes
 * the panel only if that succeeds.
 */
#include "signin/CtlLoginUI.h"

#include "core/Accounts.h"
#include "engine/Platform.h"
#include "storage/Database.h"

// It serves another account each time.
void CtlLoginUI::onShown() {
  username_.set("");
  password_.set("");
  platform().pointer.edit(&username_);
}

void CtlLoginUI::doLogin() {
  std::string username = username_.value();
  if (username.empty()) return u.toast(text("RegNameNeed"), "red");
  if (password_.typedValue().find('"') != std::string::npos) return u.toast(text("RegPwdIllegal"), "red");
  // The account in use needn't be added again, so the panel just closes.
  if (isAccountAdd_ && username == i.d.username) return u.unsetPopupUI();
  start(login(std::move(username), password_.value()));
}

// Takes its strings by value, since it goes on after `doLogin` has returned.
Routine CtlLoginUI::login(std::string username, std::string password) {
  auto sending =
      isAccountAdd_ ? i.accounts.loginTest(username, password) : i.accounts.login(username, password);
  bool done = co_await std::move(sending);
  if (!done) co_return;
  u.unsetPopupUI();
  if (isAccountAdd_) u.restartWanted();  // one of the accounts can be chosen then
}
