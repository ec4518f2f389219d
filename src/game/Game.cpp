#include "game/Game.h"

#include "engine/Platform.h"
#include "ui/CtlChangeLng.h"

namespace {

// The language chosen on the start screen, or else the device's.
std::string startLanguage(const Platform& platform) {
  return platform.preferences.text("clientLng", languageOfDevice(platform.device.language()));
}

}  // namespace

Game::Game(Platform& platform, const RemoteDatabaseX::Settings& link)
    : Root(platform),
      lng_(platform.files, platform.log, startLanguage(platform)),
      network_(platform),
      r_(network_, lng_, link, [] { return RemoteDatabaseX::Account(); }),
      fio_(platform.files, platform.log),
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

// What the link wants to be seen.
void Game::onFrame(float) {
  for (std::string& notice : std::exchange(r_.redNotices, {})) shell_.toast(std::move(notice), "red");
  if (!r_.globalStatus()) shell_.exitProcess(r_.maintenanceMsg);
}

Routine Game::loadTables() {
  r_.init();
  co_await until([this] { return r_.sessionStarted; });
  fio_.key = r_.fileKey;
  fio_.md5 = r_.fileMD5;
  fio_.fetch = [this](std::string_view name) { return r_.fetch(std::string(name), fio_.folder); };
  tables_ = co_await fio_.load();
  if (!tables_) r_.stop(lng_.getText("GameFileBroken"));
}
