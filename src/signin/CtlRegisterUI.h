// What a new named account needs: name, password, invitation code, nation and position. Also gives a guest a name.
#pragma once

#include "core/Accounts.h"
#include "engine/InputField.h"
#include "engine/RowList.h"
#include "ui/Panel.h"

class CtlRegisterUI;

// A nation to choose.
class CtlNationItem : public Node {
 public:
  CtlNationItem(Parent parent, CtlRegisterUI& panel);
  void manualUpdate(std::string nation, std::string name);

 private:
  std::string nation_;
  Button choose_;
  Image flag_{&choose_, "", {8, 8, 48, 32}};
  Text name_{&choose_, "", {62, 2, 126, 44}};
};

class CtlRegisterUI : public Panel {
 public:
  explicit CtlRegisterUI(UIEngine& u);

  bool isBind = false;  // the guest who plays gets a name; set by whoever opens it

  void setChosenNationIcon(const std::string& nation);  // by hand: with the position of its capital

 protected:
  void onShown() override;
  void onFrame(float) override;

 private:
  void createNationView();
  void getLocation();
  void showNation(const std::string& nation);
  void doReg();
  Routine send(Accounts::NewAccount account);

  Accounts::NewAccount account_;
  Accounts::NewAccount suggested_;  // nation and position as the device tells them
  bool nationLoaded_ = false;

  Text nameTitle_{this, "", {30, 70, 380, 24}};
  InputField username_{this, "", {30, 96, 380, 46}};
  Text pwdTitle_{this, "", {30, 152, 380, 24}};
  InputField password_{this, "", {30, 178, 380, 46}};
  Text invitationTitle_{this, "", {30, 234, 380, 24}};
  InputField invitation_{this, "", {30, 260, 380, 46}};
  Button location_{this, "", [this] { getLocation(); }, {30, 330, 380, 50}};
  Text locationHint_{this, "", {30, 386, 380, 50}};
  Button register_{this, "", [this] { doReg(); }, {100, 448, 240, 56}};

  Text nationTitle_{this, "", {440, 70, 200, 24}};
  Image nationIcon_{this, "", {440, 98, 66, 44}};
  Text nationName_{this, "", {518, 98, 330, 44}};
  RowList<CtlNationItem> nations_{this, {440, 156, 410, 348}, Size{196, 50}};
};
