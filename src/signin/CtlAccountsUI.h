// The accounts of this device, when there are several: one is chosen before anything is loaded.
#pragma once

#include "engine/Button.h"
#include "engine/RowList.h"
#include "storage/LocalAccounts.h"
#include "ui/Screen.h"
#include "ui/StartScenery.h"

class CtlAccountChoose : public Piece {
 public:
  explicit CtlAccountChoose(Parent parent) : Piece(parent, {0, 0, 0, look::line}) {}
  void updateUI(const LocalAccounts::Entry& entry);

 private:
  LocalAccounts::Entry sourceData_;
  Button login_{this, "", {}, {0, 0, 360, look::line}};
  Button delete_{this, "×", {}, {368, 0, look::line, look::line}, look::danger};
};

class CtlAccountsUI : public Screen {
 public:
  using Screen::Screen;

  std::optional<LocalAccounts::Entry> chosen;

  void loadAccountsUI();
  void deleteData(std::string_view uuid);

 protected:
  void onShown() override { loadAccountsUI(); }

 private:
  StartScenery scenery_{this};
  Text title_{this, "GameTitle"_t, {80, 40, 800, 90}, look::name};
  RowList<CtlAccountChoose> accounts_{this, {264, 160, 432, 340}};
};
