#include "game/Game.h"

#include "engine/Platform.h"

namespace {

// The language chosen on the start screen, or else the device's.
std::string startLanguage(const Platform& platform) {
  return platform.preferences.text("clientLng", languageOfDevice(platform.device.language()));
}

}  // namespace

Game::Game(Platform& platform) : Root(platform), lng_(platform.files, platform.log, startLanguage(platform)) {
  title_.setStyle({.size = 66, .colour = Colour::rgb(0xffe9c0), .bold = true, .align = Align::centre});
  changeLng_.show();
}

void Game::changeLanguage(std::string_view code) {
  platform().preferences.set("clientLng", code);
  platform().startOver();
}
