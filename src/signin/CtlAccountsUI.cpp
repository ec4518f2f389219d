#include "signin/CtlAccountsUI.h"

void CtlAccountChoose::updateUI(const LocalAccounts::Entry& entry) {
  sourceData_ = entry;
  login_.setCaption(plain(entry.username));
  login_.action = [this] { above<CtlAccountsUI>().chosen = sourceData_; };
  delete_.action = [this] { above<CtlAccountsUI>().deleteData(sourceData_.uuid); };
  delete_.show(entry.prefix != LocalAccounts::defaultPrefix);  // the device's first account stays
}

// Its folder stays on the device: the account can be added again.
void CtlAccountsUI::deleteData(std::string_view uuid) {
  i.localAccounts.remove(uuid);
  loadAccountsUI();
}

void CtlAccountsUI::loadAccountsUI() {
  accounts_.fill(i.localAccounts.entries(),
                 [](CtlAccountChoose& row, const LocalAccounts::Entry& entry) { row.updateUI(entry); });
}
