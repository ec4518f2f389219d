#include "signin/CtlRegisterUI.h"

#include "core/Censor.h"
#include "core/Cities.h"
#include "core/Location.h"
#include "core/Settings.h"
#include "engine/Platform.h"
#include "storage/Database.h"

namespace {
constexpr size_t kLongestName = 18, kShortestName = 3;
}

CtlNationItem::CtlNationItem(Parent parent, CtlRegisterUI& panel)
    : Node(parent), choose_(this, "", [this, &panel] { panel.setChosenNationIcon(nation_); }) {
  name_.setStyle({.size = 16, .colour = look::inkOnDark, .bold = true});
}

void CtlNationItem::manualUpdate(std::string nation, std::string name) {
  nation_ = std::move(nation);
  flag_.set(nation_);
  name_.set(std::move(name));
}

CtlRegisterUI::CtlRegisterUI(UIEngine& engine) : Panel(engine, "BtnRegister", {880, 524}) {
  password_.hiddenLetters = true;
  register_.face = look::yes;
  locationHint_.setStyle({.size = 16, .colour = look::inkFaint});
  nations_.make = [this](Node& list) -> CtlNationItem& { return list.makeHidden<CtlNationItem>(*this); };
  auto cut = [this](InputField& field, const char* tooLong) {
    return [this, &field, tooLong](const std::string& value) {
      if (nameLength(value) <= kLongestName) return;
      field.set(cutName(value, kLongestName));
      u.toast(text(tooLong), "red");
    };
  };
  username_.finished = cut(username_, "MaxUsername");
  password_.finished = cut(password_, "MaxPwd");
}

void CtlRegisterUI::onShown() {
  Panel::onShown();
  nameTitle_.set(text("NameTitle"));
  username_.placeholder = text("NameHint");
  pwdTitle_.set(text("PwdTitle"));
  password_.placeholder = text("PwdHint");
  invitationTitle_.set(text("InvitationTitle"));
  invitation_.placeholder = text("InvitationHint");
  nationTitle_.set(text("NationTitle"));
  location_.setCaption(text("LocationTitle"));
  locationHint_.set(text("LocationHint"));
  register_.setCaption(text("BtnRegister"));
}

void CtlRegisterUI::onFrame(float) {
  if (!nationLoaded_ && i.cities.loaded()) createNationView();
  register_.setInteractable(nationLoaded_);
  location_.setInteractable(nationLoaded_);
}

// --- Nation and position

void CtlRegisterUI::createNationView() {
  nationLoaded_ = true;
  FieldView nations = i.cities.countryArray;
  nations_.fill(nations.Count(), [&](CtlNationItem& row, int n) { row.manualUpdate(nations[n].str(), text(nations[n].str())); });
  if (!i.settings.location.empty()) getLocation();
}

void CtlRegisterUI::showNation(const std::string& nation) {
  account_.nation = nation;
  nationIcon_.set(nation);
  nationName_.set(text(nation));
}

void CtlRegisterUI::setChosenNationIcon(const std::string& nation) {
  showNation(nation);
  if (nation == suggested_.nation) {
    account_.longitude = suggested_.longitude;
    account_.latitude = suggested_.latitude;
  } else if (FieldView capital = i.cities.cityData[i.cities.countryCapitalMap[nation].str()]) {
    account_.longitude = toInt(capital["lo"].GetNumber());
    account_.latitude = toInt(capital["la"].GetNumber());
  } else {
    i.platform.log.fail("国家没有首都数据 " + nation);
  }
}

void CtlRegisterUI::getLocation() {
  if (i.settings.location.empty()) return u.toast(text("EnableLocationHint"), "red");
  auto here = Location::read(i.settings.location);
  if (!here) return u.toast(text("UnableLocationHint"), "red");
  bool isNew = suggested_.nation.empty();
  account_.longitude = suggested_.longitude = here->longitude;
  account_.latitude = suggested_.latitude = here->latitude;
  if (isNew) suggested_.nation = i.cities.calcPlayerNation(here->longitude, here->latitude);
  showNation(suggested_.nation);
  FieldView nations = i.cities.countryArray;
  for (int n = 0; n < nations.Count(); ++n)
    if (nations[n] == suggested_.nation) nations_.reveal(nations_.row(n));
  if (isNew) u.toast(text("GotLocationHint"), "green");
}

// --- Sending

void CtlRegisterUI::doReg() {
  account_.username = censorInput(username_.value());
  account_.password = censorInput(password_.value());
  account_.invitationCode = censorInput(invitation_.value());
  const std::pair<bool, const char*> checks[] = {
      {nameLength(account_.username) < kShortestName, "RegNameLeast"},
      {account_.password.empty(), "RegPwdNeed"},
      {account_.nation.empty(), "RegNationNeed"},
      {password_.value().find('"') != std::string::npos, "RegPwdIllegal"},
  };
  for (auto& [isWrong, why] : checks)
    if (isWrong) return u.toast(text(why), "red");
  start(send(account_));
}

Routine CtlRegisterUI::send(Accounts::NewAccount account) {
  auto sending = isBind ? i.accounts.bindAccount(account) : i.accounts.registerAccount(account);
  bool done = co_await std::move(sending);
  if (done) u.unsetPopupUI();
}
