/*
 * Puts one run of the game together and keeps it going. The constructor gives the shared
 * DataEngine references to the services, fills the lists of work for steps and frames, adds the
 * panels and connects the signals to routines that enter, leave or report. Several jobs name a
 * DataEngine flag: the start sets these flags bit by bit, and signing off clears them.
 */
#include "game/Game.h"

#include "engine/Platform.h"
#include "game/Quality.h"
#include "game/panels.h"
#include "ui/CtlAudio.h"
#include "ui/CtlFPS.h"

namespace {

constexpr int kMostWaits = 5;  // too long ones, without a pause

// The start options come before the stored choice, and the device's language is the last resort.
std::string startLanguage(const Platform& platform, const StartOptions& options) {
  if (!options.lng.empty()) return options.lng;
  return platform.preferences.text("clientLng", languageOfDevice(platform.device.language()));
}

std::unique_ptr<AnalyticsSink> analyticsSink(const std::string& file) {
  return file.empty() ? nullptr : std::make_unique<AnalyticsFile>(file);
}

}  // namespace

// Members are made in the order of Game.h, not of this list. So `i` binds references to many that
// don't exist yet, such as sync_ and city_: binding is allowed, but a constructor must not use one
// that comes after it. The options are kept by reference and have to outlive the game.
Game::Game(Platform& platform, const StartOptions& options)
    : Root(platform),
      options_(options),
      lng_(platform.files, platform.log, startLanguage(platform, options)),
      localAccounts_(platform),
      d_(*this, nucleus_, localAccounts_),
      gameSettings_(d_.db, platform.log),
      network_(platform),
      r_(network_, lng_, options.link,
         [this] {
           // Read at each call, not now: run() may choose the uuid long after this constructor.
           return RemoteDatabaseX::Account{
               .uuid = d_.uuid,
               .username = d_.username,
               .password = d_.password,
               .ubid = d_.db["interact"]["ubid"].str(),
               .gameSettingsVersion = d_.db["gameSettings"]["version"].GetNumber()};
         }),
      i({.platform = platform,
         .options = options_,
         .shell = shell_,
         .lng = lng_,
         .localAccounts = localAccounts_,
         .d = d_,
         .gameSettings = gameSettings_,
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
         .translation = translation_,
         .a = a_,
         .rtsX = rtsX_,
         .deeds = deeds_,
         .ranks = ranks_,
         .opponents = opponents_,
         .parcels = parcels_,
         .city = city_,
         .army = army_,
         .inventory = inventory_,
         .king = king_,
         .battle = battle_,
         .quests = quests_,
         .shop = shop_,
         .social = social_,
         .brotherhood = brotherhood_,
         .nation = nation_,
         .worldMap = worldMap_,
         .guide = guide_}),
      fio_(platform.files, platform.log),
      analytics_(i, analyticsSink(options.analyticsFile)),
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
                 {"features", [this](double dt) { forFeatures([=](Feature& f) { f.frame(dt); }); },
                  &DataEngine::enableFrameUpdate},
                 {"first building",
                  [this](double dt) {
                    // While the guide has pages, play() has not yet set enableFrameUpdate, so
                    // "features" rests. The city gets its frames here instead, and no longer once
                    // the pages are read.
                    if (guide_.hasPages()) city_.frame(dt);
                  }},
                 {"buffs", [this](double) { bm_.update(); }, &DataEngine::enableFrameUpdate, Interval{5}},
                 {"analytics", [this](double) { analytics_.frame(); }},
                 {"redirect", [this](double) { checkRedirect(); }, &DataEngine::enableHeartbeat},
             }) {
  d_.allowDebugDB = options.allowDebugDB;
  applyPreferences();
  forFeatures([this](Feature& f) { f.addPanels(u); });
  addGamePanels(u);
  if (options.showFPS) u.strips.make<CtlFPS>();
  connect();
}

void Game::forFeatures(const std::function<void(Feature&)>& what) {
  for (Feature* feature : i.features) platform().guard(feature->name, [&] { what(*feature); });
}

// What the player has chosen for this device.
void Game::applyPreferences() {
  bool isMuted = platform().preferences.number("Mute") == 1;
  platform().sound.setVolume(isMuted ? 0 : 1);
  platform().sound.pause(isMuted);
  // Without a stored level it is 5, which makes the resolution 0.5 + 5 / 10 = 1.
  applyQuality(platform(), platform().preferences.number("QualityLevel", kUsualQuality));
}

// From now on the player's data belong to the other application.
void Game::checkRedirect() {
  // signOff() clears enableHeartbeat, the flag this job is listed with, so the check ends with it.
  if (!sync_.grandRedirectID().empty()) start(signOff());
}

void Game::connect() {
  // savedSoFar() is called with the outer function, not with the inner one: each check is tied to
  // the data of its own moment, and can be asked again later.
  r_.readyForAll = [this] { return [saved = d_.savedSoFar()](BSONObject&) { return saved(); }; };
  // Keys and amounts must be in the database before it is written, so that they are stored
  // together with the rest. Sync hears that its keys are stored only from afterSave.
  d_.beforeSave = [this] {
    sync_.storeSyncKeys();
    if (d_.db.isWritable("playerInfo")) t_.update();  // where the amounts lie
  };
  d_.afterSave = [this] { sync_.syncKeysStored(); };
  d_.saveFailed = [this] { u.popInfo(lng_.getText("StorageFull")); };
  // `true` because the player is loaded already: enter() tries the heartbeat first, and asks for a
  // sign-in only if that fails.
  sync_.resyncWanted.connect([this] { start(enter(true)); });
  sync_.signInWanted.connect([this] { comeAgain(); });
  sync_.newSettings.connect([this] {
    if (i.enableFrameUpdate) start(u.ctlAudio.checkMusicList());
  });
  parcels_.stayed.connect([this](const Refusal& why) { u.refused(why); });
  u.quitAsked.connect([this] { start(askToQuit()); });
  u.exitWanted.connect([this] { start(leave(true)); });
  u.restartWanted.connect([this] { start(leave(false)); });
  // Waits 1 to 4 count as a failed command each; the fifth stops the link with a message.
  u.waitedTooLong.connect([this](int times) {
    if (times < kMostWaits) return r_.commandFailed();
    r_.stop(lng_.getText("ServerUnavailable"));
  });
  platform().device.onFocus = [this](bool) { analytics_.applicationState("OnApplicationFocus"); };
  platform().device.onPause = [this](bool) { analytics_.applicationState("OnApplicationPause"); };
}
