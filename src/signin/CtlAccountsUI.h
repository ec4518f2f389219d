// The accounts of this device, when there are several: one is chosen before anything is loaded.
#pragma once

#include "engine/Button.h"
#include "engine/RowList.h"
#include "storage/LocalAccounts.h"
#include "ui/Screen.h"
#include "ui/StartScenery.h"

// One row of the list. `updateUI` can fill it again with another account, so the buttons take the
// account from the row when they are pressed.
class CtlAccountChoose : public Piece {
 public:
  explicit CtlAccountChoose(Parent parent) : Piece(parent, {0, 0, 0, look::line}) {}
  void updateUI(const LocalAccounts::Entry& entry);

 private:
  LocalAccounts::Entry sourceData_;
  // Cut up in the order of declaration: `delete_` takes its strip first and `login_` gets the
  // rest.
  Room row_;
  Button delete_{this, "×", {}, row_.right(look::line), look::danger};
  Button login_{this, "", {}, row_.rest()};
};

class CtlAccountsUI : public Screen {
 public:
  using Screen::Screen;

  // Empty until a row's login button is pressed.
  std::optional<LocalAccounts::Entry> chosen;

  void loadAccountsUI();
  // Takes its own copy, because it waits for an answer while the row that asked may be filled
  // anew.
  Routine deleteData(LocalAccounts::Entry entry);

 protected:
  void onShown() override { loadAccountsUI(); }

 private:
  StartScenery scenery_{this};
  Room middle_ = Place::inside().middle({800, 560});
  Text title_{this, "GameTitle"_t, middle_.top(90), look::name};
  RowList<CtlAccountChoose> accounts_{this, middle_.rest().middle({432, 340})};
};
