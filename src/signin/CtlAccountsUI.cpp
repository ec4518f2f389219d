#include "signin/CtlAccountsUI.h"

#include "storage/LngManager.h"

CtlAccountChoose::CtlAccountChoose(Parent parent, CtlAccountsUI& list) : Node(parent, {0, 0, 0, 60}), list_(list) {
  login_.action = [this] { list_.chosen = sourceData_.prefix; };
  delete_.face = look::danger;
  delete_.action = [this] { list_.deleteData(sourceData_.uuid); };
}

void CtlAccountChoose::updateUI(const LocalAccounts::Entry& entry) {
  sourceData_ = entry;
  login_.setCaption(plain(entry.username));
  delete_.show(entry.prefix != LocalAccounts::defaultPrefix);  // the device's first account stays
}

CtlAccountsUI::CtlAccountsUI(UIEngine& engine) : Screen(engine) {
  title_.setStyle({.size = 62, .colour = Colour::rgb(0xffe9c0), .bold = true, .align = Align::centre});
  accounts_.make = [this](Node& list) -> CtlAccountChoose& { return list.makeHidden<CtlAccountChoose>(*this); };
}

// Its folder stays on the device: the account can be added again.
void CtlAccountsUI::deleteData(std::string_view uuid) {
  i.localAccounts.remove(uuid);
  loadAccountsUI();
}

void CtlAccountsUI::loadAccountsUI() {
  title_.set(i.lng.getText("GameTitle"));
  auto entries = i.localAccounts.entries();
  accounts_.fill(static_cast<int>(entries.size()),
                 [&](CtlAccountChoose& row, int n) { row.updateUI(entries[static_cast<size_t>(n)]); });
}
