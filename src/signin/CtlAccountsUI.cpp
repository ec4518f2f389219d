#include "signin/CtlAccountsUI.h"

void CtlAccountChoose::updateUI(const LocalAccounts::Entry& entry) {
  sourceData_ = entry;
  login_.setCaption(plain(entry.username));
  login_.action = [this] { above<CtlAccountsUI>().chosen = sourceData_; };
  delete_.action = [this] {
    auto& accounts = above<CtlAccountsUI>();
    accounts.start(accounts.deleteData(sourceData_));
  };
  delete_.show(entry.prefix != LocalAccounts::defaultPrefix);  // the device's first account stays
}

// Its folder stays on the device: who has a name and knows its password can add the account again.
Routine CtlAccountsUI::deleteData(LocalAccounts::Entry entry) {
  std::string question =
      text(entry.isAuto ? "RemoveGuestConfirm" : "RemoveAccountConfirm", plain(entry.username));
  bool isSure = co_await u.confirm(std::move(question));
  if (!isSure) co_return;
  i.localAccounts.remove(entry.uuid);
  loadAccountsUI();
}

void CtlAccountsUI::loadAccountsUI() {
  accounts_.fill(i.localAccounts.entries(),
                 [](CtlAccountChoose& row, const LocalAccounts::Entry& entry) { row.updateUI(entry); });
}
