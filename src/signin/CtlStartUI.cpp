/*
 * Wires up the start screen: its buttons open the register or login panel, and a chosen language
 * is stored on the device before it takes effect.
 */
#include "signin/CtlStartUI.h"

#include "core/Accounts.h"
#include "engine/Platform.h"

class CtlLoginUI;
class CtlRegisterUI;

CtlStartUI::CtlStartUI(UIEngine& engine) : Screen(engine) {
  std::string language(languageOfDevice(i.platform.device.language()));
  // "TW" shares the picture of "CN", so both load "CNFigure"; for other languages the code itself
  // is the prefix.
  figure_.set((language == "TW" ? "CN" : language) + "Figure");
  register_.action = [this] { u.open<CtlRegisterUI>(); };
  login_.action = [this] { u.open<CtlLoginUI>(); };
  // The device remembers it for good.
  languages_.selected = [this](std::string_view code) {
    i.platform.preferences.set("clientLng", code);
    i.lng.choose(code);
  };
}

Routine CtlStartUI::tryGame() { co_await i.accounts.autoRegister(); }
