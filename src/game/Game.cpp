#include "game/Game.h"

#include "engine/Platform.h"
#include "ui/CtlChangeLng.h"

namespace {

// The language chosen on the start screen, or else the device's.
std::string startLanguage(const Platform& platform) {
  return platform.preferences.text("clientLng", languageOfDevice(platform.device.language()));
}

}  // namespace

Game::Game(Platform& platform)
    : Root(platform),
      lng_(platform.files, platform.log, startLanguage(platform)),
      i_({.platform = platform, .settings = settings_, .shell = shell_, .lng = lng_}) {
  title_.setStyle({.size = 66, .colour = Colour::rgb(0xffe9c0), .bold = true, .align = Align::centre});
  u_.add<CtlChangeLng>();
  u_.panel<CtlChangeLng>().confirmed = [this](std::string_view code) { changeLanguage(code); };
  u_.open<CtlChangeLng>();
}

void Game::changeLanguage(std::string_view code) {
  platform().preferences.set("clientLng", code);
  platform().startOver();
}
