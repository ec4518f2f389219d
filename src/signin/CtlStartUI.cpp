#include "signin/CtlStartUI.h"

#include "core/Accounts.h"
#include "engine/Platform.h"
#include "storage/LngManager.h"
#include "ui/CtlChangeLng.h"

class CtlLoginUI;
class CtlRegisterUI;

CtlStartUI::CtlStartUI(UIEngine& engine) : Screen(engine) {
  title_.setStyle({.size = 62, .colour = Colour::rgb(0xffe9c0), .bold = true, .align = Align::centre});
  std::string language(languageOfDevice(i.platform.device.language()));
  figure_.set((language == "TW" ? "CN" : language) + "Figure");
  try_.face = look::yes;
  register_.action = [this] { u.open<CtlRegisterUI>(); };
  login_.action = [this] { u.open<CtlLoginUI>(); };
}

void CtlStartUI::onShown() {
  title_.set(i.lng.getText("GameTitle"));
  try_.setCaption(i.lng.getText("BtnTry"));
  register_.setCaption(i.lng.getText("BtnRegister"));
  login_.setCaption(i.lng.getText("BtnLogin"));
  language_.setCaption(std::string(i.lng.language().name));
}

// Before anybody has signed in, the device remembers the choice, and the game starts over in it.
void CtlStartUI::chooseLanguage() {
  u.panel<CtlChangeLng>().confirmed = [this](std::string_view code) {
    i.platform.preferences.set("clientLng", code);
    i.platform.startOver();
  };
  u.open<CtlChangeLng>();
}

Routine CtlStartUI::tryGame() {
  co_await i.accounts.autoRegister();
}
