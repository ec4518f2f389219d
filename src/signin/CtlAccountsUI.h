// The accounts of this device, when there are several: one is chosen before anything is loaded.
#pragma once

#include "engine/Button.h"
#include "engine/RowList.h"
#include "storage/LocalAccounts.h"
#include "ui/Screen.h"
#include "ui/StartScenery.h"

class CtlAccountsUI;

class CtlAccountChoose : public Node {
 public:
  CtlAccountChoose(Parent parent, CtlAccountsUI& list);
  void updateUI(const LocalAccounts::Entry& entry);

 private:
  LocalAccounts::Entry sourceData_;
  CtlAccountsUI& list_;
  Button login_{this, "", {}, {0, 0, 360, 60}};
  Button delete_{this, "×", {}, {372, 0, 60, 60}};
};

class CtlAccountsUI : public Screen {
 public:
  explicit CtlAccountsUI(UIEngine& u);

  std::optional<std::string> chosen;  // the prefix of the account's folder

  void loadAccountsUI();
  void deleteData(std::string_view uuid);

 protected:
  void onShown() override { loadAccountsUI(); }

 private:
  StartScenery scenery_{this};
  Text title_{this, "", {80, 40, 800, 90}};
  RowList<CtlAccountChoose> accounts_{this, {264, 160, 432, 340}};
};
