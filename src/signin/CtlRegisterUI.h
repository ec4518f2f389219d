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

class CtlRegisterUI : public Panel {
 public:
  explicit CtlRegisterUI(UIEngine& u) : Panel(u, "BtnRegister"_t) { password_.hiddenLetters = true; }

  void about(bool isBind) { isBind_ = isBind; }  // the guest who plays gets a name

  void setChosenNationIcon(const std::string& nation);  // by hand: with the position of its capital

 protected:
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

  Text nameTitle_{this, "NameTitle"_t, {24, 64, 400, 26}, look::small};
  CensoredField username_{this, "NameHint"_t, {24, 90, 400, look::touch}, kLongestName, "MaxUsername"_t};
  Text pwdTitle_{this, "PwdTitle"_t, {24, 150, 400, 26}, look::small};
  CensoredField password_{this, "PwdHint"_t, {24, 176, 400, look::touch}, kLongestName, "MaxPwd"_t};
  Text invitationTitle_{this, "InvitationTitle"_t, {24, 236, 400, 26}, look::small};
  CensoredField invitation_{this, "InvitationHint"_t, {24, 262, 400, look::touch}};
  Button location_{this, "LocationTitle"_t, [this] { getLocation(); }, {24, 332, 400, look::touch}};
  Text locationHint_{this, "LocationHint"_t, {24, 392, 400, 52}, look::small};
  Button register_{this, "BtnRegister"_t, [this] { doReg(); }, {94, 454, 260, look::line}, look::yes};

  Text nationTitle_{this, "NationTitle"_t, {452, 64, 200, 26}, look::small};
  Image nationIcon_{this, "", {452, 94, 66, 44}};
  Text nationName_{this, "", {530, 94, 350, 44}, look::heading};
  RowList<CtlNationItem> nations_{this, {452, 150, 430, 370}, Size{208, look::touch}};
};
