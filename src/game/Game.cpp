#include "game/Game.h"

#include "city/panels.h"
#include "engine/Platform.h"
#include "game/Quality.h"
#include "game/panels.h"
#include "signin/panels.h"
#include "social/panels.h"
#include "ui/CtlAudio.h"
#include "ui/CtlFPS.h"
#include "ui/CtlGrandRedirect.h"
#include "worldmap/panels.h"

namespace {

constexpr int kMostWaits = 5;  // too long ones, without a pause

std::string startLanguage(const Platform& platform, const Settings& settings) {
  if (!settings.lng.empty()) return settings.lng;
  return platform.preferences.text("clientLng", languageOfDevice(platform.device.language()));
}

std::unique_ptr<AnalyticsSink> analyticsSink(const std::string& file) {
  return file.empty() ? nullptr : std::make_unique<AnalyticsFile>(file);
}

}  // namespace

Game::Game(Platform& platform, const Settings& settings)
    : Root(platform),
      settings_(settings),
      lng_(platform.files, platform.log, startLanguage(platform, settings)),
      localAccounts_(platform),
      d_(*this, nucleus_, localAccounts_),
      network_(platform),
      r_(network_, lng_, settings.link,
         [this] {
           return RemoteDatabaseX::Account{
               .uuid = d_.uuid,
               .username = d_.username,
               .password = d_.password,
               .ubid = d_.db["interact"]["ubid"].str(),
               .gameSettingsVersion = d_.db["gameSettings"]["version"].GetNumber()};
         }),
      i({.platform = platform,
         .settings = settings_,
         .shell = shell_,
         .lng = lng_,
         .localAccounts = localAccounts_,
         .d = d_,
         .r = r_,
         .sync = sync_,
         .accounts = accounts_,
         .cities = cities_,
         .analytics = analytics_,
         .goods = goods_,
         .gemUsage = gemUsage_,
         .units = units_,
         .t = t_,
         .bm = bm_,
         .city = city_,
         .translation = translation_,
         .a = a_,
         .rtsX = rtsX_}),
      fio_(platform.files, platform.log),
      analytics_(i, analyticsSink(settings.analyticsFile)),
      units_(d_.db, platform.log),
      stepWork_(
          i,
          {
              {"background jobs", [this](double) { nucleus_.update(); }},
              {"link", [this](double) { r_.update(); }, &DataEngine::enableRUpdate},
              {"map link", [this](double) { rtsX_.update(); }, &DataEngine::enableRTSUpdate},
              {"heartbeat", [this](double dt) { sync_.periodUpdate(dt); }, &DataEngine::enableHeartbeat},
              {"chat", [this](double) { a_.update(); }, &DataEngine::enableAUpdate},
          }),
      frameWork_(
          i, {
                 {"game clock", [this](double dt) { sync_.frameUpdate(dt); }, &DataEngine::enableFrameUpdate},
                 {"city", [this](double dt) { city_.frame(dt); }},
                 {"buffs", [this](double) { bm_.update(); }, &DataEngine::enableFrameUpdate, Interval{5}},
                 {"analytics", [this](double) { analytics_.frame(); }},
                 {"redirect", [this](double) { checkRedirect(); }, &DataEngine::enableHeartbeat},
             }) {
  d_.allowDebugDB = settings.allowDebugDB;
  applyPreferences();
  addSignInPanels(u);
  addSocialPanels(u);
  addCityPanels(u);
  addGamePanels(u);
  addWorldMap(u);
  if (settings.showFPS) u.strips.make<CtlFPS>();
  connect();
}

// What the player has chosen for this device.
void Game::applyPreferences() {
  bool isMuted = platform().preferences.number("Mute") == 1;
  platform().sound.setVolume(isMuted ? 0 : 1);
  platform().sound.pause(isMuted);
  applyQuality(platform(), platform().preferences.number("QualityLevel", kUsualQuality));
}

// From now on the player's data belong to the other application.
void Game::checkRedirect() {
  if (!grandRedirectID(i).empty()) start(signOff());
}

void Game::connect() {
  r_.readyForAll = [this] { return [saved = d_.savedSoFar()](BSONObject&) { return saved(); }; };
  d_.beforeSave = [this] {
    sync_.storeSyncKeys();
    if (d_.db.isWritable("playerInfo")) t_.update();  // where the amounts lie
  };
  d_.afterSave = [this] { sync_.syncKeysStored(); };
  d_.saveFailed = [this] { u.popInfo(lng_.getText("StorageFull")); };
  sync_.resyncWanted.connect([this] { start(enter(true)); });
  sync_.newSettings.connect([this] {
    if (i.enableFrameUpdate) start(u.ctlAudio.checkMusicList());
  });
  u.quitAsked.connect([this] { start(askToQuit()); });
  u.exitWanted.connect([this] { start(leave(true)); });
  u.restartWanted.connect([this] { start(leave(false)); });
  u.waitedTooLong.connect([this](int times) {
    if (times < kMostWaits) return r_.commandFailed();
    r_.stop(lng_.getText("ServerUnavailable"));
  });
  platform().device.onFocus = [this](bool) { analytics_.applicationState("OnApplicationFocus"); };
  platform().device.onPause = [this](bool) { analytics_.applicationState("OnApplicationPause"); };
}
