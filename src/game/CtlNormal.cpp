#include "game/CtlNormal.h"

#include "city/CtlBackLayer.h"
#include "core/Cities.h"
#include "core/Level.h"
#include "signin/CtlLoginUI.h"
#include "signin/CtlRegisterUI.h"
#include "storage/Database.h"
#include "ui/Format.h"

CtlNormal::CtlNormal(UIEngine& engine) : Screen(engine) {}

void CtlNormal::onShown() {
  updateUI();
  u.panel<CtlBackLayer>().show();
}

void CtlNormal::onHidden() { u.panel<CtlBackLayer>().hide(); }

void CtlNormal::openRegister() {
  u.panel<CtlRegisterUI>().isBind = true;
  u.open<CtlRegisterUI>();
}

void CtlNormal::openLogin() {
  u.panel<CtlLoginUI>().isAccountAdd = true;
  u.open<CtlLoginUI>();
}

void CtlNormal::updateUI() {
  FieldView player = i.d.db["playerInfo"];
  player_.set({.nation = player["nation"].text(), .name = player["username"].text()});
  Level level(player["prestige"].GetNumber());
  level_.set("Lv. " + std::to_string(level.number));
  progress_.set(level.progress);
  auto stored = [&](Counter& counter, const char* what) {
    counter.set(player[what]["curPoints"].GetNumber(), player[what]["maxPoints"].GetNumber());
  };
  stored(money_, "money");
  stored(material_, "material");
  stored(timeSand_, "timeSand");
  stored(civilization_, "civilizationRes");
  gem_.set(player["gem"].GetNumber());
  bind_.setInteractable(player["isAuto"].b() && i.cities.loaded());
  switchAccount_.show(!i.localAccounts.entries().empty());
}

CtlNormal::Counter::Counter(Parent parent, std::string picture, bool hasStore)
    : Node(parent, {0, 0, 133, 44}), icon_(this, std::move(picture), {6, 6, 32, 32}) {
  bar_.show(hasStore);
  if (!hasStore) amount_.place(42, 2, 86, 40);
}

void CtlNormal::Counter::set(Value amount, Value most) {
  amount_.set(getNumberText(amount));
  bar_.set(amount, most);
}
