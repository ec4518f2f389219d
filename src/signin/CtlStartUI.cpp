#include "signin/CtlStartUI.h"

#include "core/Accounts.h"
#include "engine/Platform.h"
#include "signin/panels.h"

CtlStartUI::CtlStartUI(UIEngine& engine) : Screen(engine) {
  std::string language(languageOfDevice(i.platform.device.language()));
  figure_.set((language == "TW" ? "CN" : language) + "Figure");
  register_.action = [this] { openRegister(u, false); };
  login_.action = [this] { openLogin(u, false); };
  // The device remembers it until somebody has signed in.
  languages_.selected = [this](std::string_view code) {
    i.platform.preferences.set("clientLng", code);
    i.lng.choose(code);
  };
}

Routine CtlStartUI::tryGame() { co_await i.accounts.autoRegister(); }
