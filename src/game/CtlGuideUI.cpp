/*
 * Connects the settings' widgets with the device's preferences and the player's data. Opening the
 * panel loads the stored quality into text and slider; moving the slider stores and applies a new
 * one. The account buttons are shown or hidden anew in every frame.
 */
#include "game/CtlGuideUI.h"

#include "game/Quality.h"
#include "storage/Database.h"

class CtlLoginUI;
class CtlRegisterUI;

CtlGuideUI::CtlGuideUI(UIEngine& engine) : Panel(engine, "Setting"_t) {
  languages_.confirmed = [this](std::string_view code) { confirmChangeLng(code); };
  yourPwd_.setStyle({.size = 18, .colour = look::inkFaint, .tags = false});
  reveal_.picture = "lock";
  bind_.action = [this] { u.open<CtlRegisterUI>(/*isBind=*/true); };
  switchAccount_.action = [this] { u.open<CtlLoginUI>(/*isAccountAdd=*/true); };
}

void CtlGuideUI::onShown() {
  isPwdSeen_ = false;
  Preferences& preferences = platform().preferences;
  if (!preferences.has("QualityLevel")) preferences.set("QualityLevel", kUsualQuality);
  int64_t level = preferences.number("QualityLevel", kUsualQuality);
  showQuality(level);
  // The slider works in parts of the best quality; onSliderChange() turns this position back into
  // the same level.
  slider_.set(static_cast<float>(level) / kBestQuality);
}

void CtlGuideUI::onFrame(float) {
  bind_.show(i.d.db["playerInfo"]["isAuto"].b());
  switchAccount_.show(!i.localAccounts.entries().empty());
}

// The texts stay as they are until the game starts anew. The device remembers the choice as well: the game
// speaks before it has read the player's data.
void CtlGuideUI::confirmChangeLng(std::string_view code) {
  platform().preferences.set("clientLng", code);
  i.d.db["playerInfo"]["preferLng"] = code;
  i.d.syncLocalDB();
  u.toast(text("LngChanged"), "green");
}

void CtlGuideUI::showQuality(int64_t level) {
  quality_.set(text("GameQuality") + ' ' + std::to_string(level));
}

void CtlGuideUI::onSliderChange(float value) {
  // Rounds up to a whole level. The small subtraction absorbs float error: 2.0001 stays 2, where a
  // plain ceil would give 3, while 2.3 still becomes 3.
  auto level = static_cast<int64_t>(std::ceil(value * kBestQuality - 0.001f));
  if (level == platform().preferences.number("QualityLevel", -1)) return;
  platform().preferences.set("QualityLevel", level);
  showQuality(level);
  applyQuality(platform(), level);
}

std::string CtlGuideUI::yourPwd() const {
  // The mask has a fixed length, so it does not tell how long the password is.
  return text("PwdTitle") + " : " + (isPwdSeen_ ? i.d.password : "••••••••");
}
