// What a new named account needs: name, password, invitation
// code, nation and position. Also gives a guest a name.
#pragma once

#include "core/Accounts.h"
#include "core/Censor.h"
#include "engine/RowList.h"
#include "ui/CensoredField.h"
#include "ui/Panel.h"

// A nation to choose.
class CtlNationItem : public Button {
 public:
  explicit CtlNationItem(Parent parent) : Button(parent) { label.setStyle(look::centred(look::smallOnDark)); }
  void manualUpdate(const std::string& nation);
};

// For a new password. What nobody sees in it goes, as on the server, before it is cut and after.
class NewPasswordField : public CensoredField {
 public:
  using CensoredField::CensoredField;
  void finishEdit() override;
};

class CtlRegisterUI : public Panel {
 public:
  explicit CtlRegisterUI(UIEngine& u) : Panel(u, "BtnRegister"_t) {
    password_.hiddenLetters = true;
    username_.limit = password_.limit = invitation_.limit = kMostTyped;
    username_.submits = password_.submits = invitation_.submits = &register_;
    nations_.whenEmpty.set("DownloadingData"_t);
  }

  void about(bool isBind) { isBind_ = isBind; }  // the guest who plays gets a name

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

  bool isBind_ = false;
  Accounts::NewAccount account_;
  Accounts::NewAccount suggested_;  // nation and position as the device tells them
  bool nationLoaded_ = false;

  Room left_ = {page.rest().column(0, 2, 20), 4};
  Text nameTitle_{this, "NameTitle"_t, left_.top(22), look::small};
  CensoredField username_{this, "NameHint"_t, left_.top(look::touch), kLongestName, "MaxUsername"_t};
  Text pwdTitle_{this, "PwdTitle"_t, left_.top(22), look::small};
  NewPasswordField password_{this, "PwdHint"_t, left_.top(look::touch), kLongestName, "MaxPwd"_t};
  Text invitationTitle_{this, "InvitationTitle"_t, left_.top(22), look::small};
  CensoredField invitation_{this, "InvitationHint"_t, left_.top(look::touch)};
  Button register_{this, "BtnRegister"_t, [this] { doReg(); }, left_.bottom({260, look::line}), look::yes};
  Text locationHint_{this, "LocationHint"_t, left_.bottom(56), look::small};
  Button location_{this, "LocationTitle"_t, [this] { getLocation(); }, left_.bottom(look::touch)};

  Room right_ = page.rest().column(1, 2, 20);
  Text nationTitle_{this, "NationTitle"_t, right_.top(22), look::small};
  Room chosen_ = right_.top(44);
  Image nationIcon_{this, "", chosen_.left(66)};
  Text nationName_{this, "", chosen_.rest(), look::heading};
  RowList<CtlNationItem> nations_{this, right_.rest(), Size{208, look::touch}};
};
