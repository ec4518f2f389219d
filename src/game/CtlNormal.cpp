#include "game/CtlNormal.h"

#include "core/Cities.h"
#include "core/Level.h"
#include "signin/CtlLoginUI.h"
#include "signin/CtlRegisterUI.h"
#include "storage/Database.h"
#include "storage/LngManager.h"
#include "ui/Format.h"

CtlNormal::CtlNormal(UIEngine& engine) : Screen(engine) {
  name_.setStyle({.size = 19, .colour = look::inkOnDark, .bold = true});
  level_.setStyle({.size = 17, .colour = look::accent, .bold = true});
  bind_.action = [this] {
    u.panel<CtlRegisterUI>().isBind = true;
    u.open<CtlRegisterUI>();
  };
  switchAccount_.action = [this] {
    u.panel<CtlLoginUI>().isAccountAdd = true;
    u.open<CtlLoginUI>();
  };
  logout_.action = [this] { u.restartWanted(); };
  quit_.action = [this] { u.quitAsked(); };
}

void CtlNormal::onShown() {
  bind_.setCaption(i.lng.getText("BtnRegister"));
  switchAccount_.setCaption(i.lng.getText("SwitchAccount"));
  logout_.setCaption(i.lng.getText("Logout"));
  quit_.setCaption(i.lng.getText("Exit"));
  switchAccount_.show(!i.localAccounts.entries().empty());
  updateUI();
}

void CtlNormal::updateUI() {
  FieldView player = i.d.db["playerInfo"];
  nation_.set(player["nation"].str());
  name_.set(plain(player["username"].text()));
  level_.set("Lv. " + std::to_string(Level(player["prestige"].GetNumber()).number));
  auto stored = [&](Counter& counter, const char* what) {
    counter.set(player[what]["curPoints"].GetNumber(), player[what]["maxPoints"].GetNumber());
  };
  stored(money_, "money");
  stored(material_, "material");
  stored(timeSand_, "timeSand");
  stored(civilization_, "civilizationRes");
  gem_.set(player["gem"].GetNumber());
  bind_.setInteractable(player["isAuto"].b() && i.cities.loaded());
}

void CtlNormal::draw(Canvas& canvas) {
  Size size = box().size();
  canvas.shade({0, 0, size.w, size.h}, Colour::rgb(0x6f9a5b), Colour::rgb(0x4f7a45));
  canvas.box({8, 8, 236, 64}, look::night.faded(0.9f), 10);
}

void CtlNormal::Counter::set(Value amount, Value most) {
  amount_.set(getNumberText(amount));
  full_ = most > 0 ? clamp01(static_cast<float>(amount) / static_cast<float>(most)) : -1;
}

void CtlNormal::Counter::draw(Canvas& canvas) {
  Size size = box().size();
  canvas.box({0, 0, size.w, size.h}, look::night.faded(0.9f), 10);
  if (full_ < 0) return;
  canvas.box({44, 35, 82, 4}, look::nightLight, 2);
  if (full_ > 0) canvas.box({44, 35, 82 * full_, 4}, look::accent, 2);
}
