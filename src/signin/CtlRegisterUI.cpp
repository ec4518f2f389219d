/*
 * Gathers name, password, nation and position for an account, then registers it or binds it. The
 * nations depend on `i.cities`, so `onFrame` waits until those are loaded, then fills the list and
 * looks up the position once. `account_` holds what will be sent, while `suggested_` remembers
 * what the device's location gave. `doReg` adds the typed fields, checks them and hands a copy to
 * `send`.
 */
#include "signin/CtlRegisterUI.h"

#include "core/Cities.h"
#include "core/StartOptions.h"
#include "engine/Platform.h"
#include "engine/RemoveDiacritics.h"
#include "engine/Utf8.h"
#include "signin/Location.h"
#include "storage/Database.h"
#include "ui/Usable.h"

void CtlNationItem::manualUpdate(const std::string& nation) {
  // The picture is also the row's key: `getLocation` finds the suggested nation by it.
  picture = nation;
  setCaption(Words::key(nation));
  action = [this, nation] { above<CtlRegisterUI>().setChosenNationIcon(nation); };
}

void NewPasswordField::finishEdit() {
  set(asSeen(typedValue()));
  // Gets the text already in its final form, so the base class works on what will be kept.
  CensoredField::finishEdit();
  set(asSeen(typedValue()));  // it can have been cut behind a blank
}

void CtlRegisterUI::onShown() {
  platform().pointer.edit(&username_);
  // Names and their order depend on the language, so the list is built again.
  if (nationLoaded_) createNationView();  // the language may be another one
}

void CtlRegisterUI::onFrame(float) {
  if (!nationLoaded_ && i.cities.loaded()) {
    nationLoaded_ = true;
    createNationView();
    getLocation();
  }
  // Runs each frame, so both buttons become usable as soon as the nations are there.
  for (Button* one : {&register_, &location_}) setUsable(*one, nationLoaded_, "DownloadingData");
}

// --- Nation and position

void CtlRegisterUI::createNationView() {
  // The first of each pair is the shown name without accents and serves only for sorting, so
  // "Österreich" stands among the names with O. The second is the key that the row gets.
  std::vector<std::pair<std::string, std::string>> nations;  // by their names
  for (FieldView nation : FieldView(i.cities.countryArray))
    nations.emplace_back(RemoveDiacritics(text(nation.str())), nation.str());
  std::ranges::sort(nations);
  nations_.fill(nations, [](CtlNationItem& row, const auto& nation) { row.manualUpdate(nation.second); });
}

void CtlRegisterUI::showNation(const std::string& nation) {
  account_.nation = nation;
  nationIcon_.set(nation);
  nationName_.set(Words::key(nation));
}

void CtlRegisterUI::setChosenNationIcon(const std::string& nation) {
  showNation(nation);
  // Going back to the suggested nation restores the device's own position; another nation gets
  // that of its capital.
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
  if (i.options.location.empty()) return u.toast(text("EnableLocationHint"), "red");
  auto here = Location::read(i.options.location);
  if (!here) return u.toast(text("UnableLocationHint"), "red");
  // The nation is worked out only the first time. A later press takes the position anew, goes back
  // to that nation and shows no toast.
  bool isNew = suggested_.nation.empty();
  account_.longitude = suggested_.longitude = here->longitude;
  account_.latitude = suggested_.latitude = here->latitude;
  if (isNew) suggested_.nation = i.cities.calcPlayerNation(here->longitude, here->latitude);
  showNation(suggested_.nation);
  for (int n = 0; n < nations_.count(); ++n)
    if (nations_.row(n).picture == suggested_.nation) nations_.reveal(nations_.row(n));
  if (isNew) u.toast(text("GotLocationHint"), "green");
}

// --- Sending

void CtlRegisterUI::doReg() {
  account_.username = withoutDirectionMarks(username_.value());
  account_.password = password_.value();
  account_.invitationCode = invitation_.value();
  // All checks are worked out first, and the first that fails in this order is the one the player
  // reads. A name can be long enough and still fold to nothing, hence the second test beside its
  // length.
  const std::pair<bool, const char*> checks[] = {
      {nameLength(account_.username) < kShortestName || foldName(account_.username).empty(), "RegNameLeast"},
      {account_.password.empty(), "RegPwdNeed"},
      {account_.nation.empty(), "RegNationNeed"},
      {password_.typedValue().find('"') != std::string::npos, "RegPwdIllegal"},
  };
  for (auto& [isWrong, why] : checks)
    if (isWrong) return u.toast(text(why), "red");
  start(send(account_));
}

// Works on a copy, so edits made while it waits don't change what is sent. If sending fails, the
// panel stays open with its fields as they are.
Routine CtlRegisterUI::send(Accounts::NewAccount account) {
  auto sending = isBind_ ? i.accounts.bindAccount(account) : i.accounts.registerAccount(account);
  bool done = co_await std::move(sending);
  if (done) u.unsetPopupUI();
}
