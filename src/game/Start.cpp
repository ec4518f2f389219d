// The start-up road: from the loading screen to the main screen.
#include "core/Daylight.h"
#include "core/Migration.h"
#include "core/Repair.h"
#include "core/Upload.h"
#include "engine/Platform.h"
#include "game/CtlLoading.h"
#include "game/CtlNormal.h"
#include "game/CtlUpgradeNotice.h"
#include "game/Game.h"
#include "signin/CtlAccountsUI.h"
#include "signin/CtlStartUI.h"
#include "ui/CtlAudio.h"
#include "ui/KitSheet.h"

Routine Game::run() {
  // The sheet needs neither files nor server, so it comes before both.
  if (options_.kit) {
    u.add<KitSheet>();
    u.showScreen<KitSheet>();
    co_return;
  }
  // Only one running game may hold the files. leave() releases them before it quits.
  if (!platform().files.claim()) {
    r_.stop(lng_.getText("AlreadyRunning"));
    co_return;
  }
  auto& loading = u.panel<CtlLoading>();
  u.showScreen(loading);
  loading.reach(CtlLoading::begun);

  localAccounts_.findAccounts();
  auto entries = localAccounts_.entries();
  const std::string comesAgain = platform().preferences.text(kComesAgain);
  // Removed as soon as it is read: comeAgain() means it for one start only, and the next one asks
  // again.
  platform().preferences.remove(kComesAgain);
  if (entries.size() > 1) {
    auto& accounts = u.panel<CtlAccountsUI>();
    u.showScreen(accounts);
    auto known = std::ranges::find(entries, comesAgain, &LocalAccounts::Entry::uuid);
    // Choosing here fulfils the wait below at once, so nobody is asked. An unknown or empty uuid
    // leaves the choice to the player.
    if (known != entries.end()) accounts.chosen = *known;
    // The prefix becomes part of a folder's path, so only a plain name is accepted.
    co_await until([&] { return accounts.chosen && isPlainName(accounts.chosen->prefix); });
    d_.uuid = accounts.chosen->uuid;
    // Must be settled before loadCities() and load() below, which read from these folders.
    d_.folder = fio_.folder = localAccounts_.folderOf(accounts.chosen->prefix);
    lng_.changeFolder(d_.folder);
    u.showScreen(loading);
  }

  trace_.stage("Start函数，完成变量初始化");
  Waiting cover = shell_.wait();
  r_.init();
  // The link's job is listed with this flag, and the wait for the session depends on its updates.
  i.enableRUpdate = true;
  trace_.stage("网络初始化完成");
  co_await until([this] { return r_.sessionStarted; });
  loading.reach(CtlLoading::connected);
  trace_.stage("sessionStarted 开始检查本地文件");
  // Not awaited: the cities load while the player does. It can't start earlier, as it takes the
  // file key and MD5 from the link.
  start(loadCities());

  bool isLoaded = co_await load();
  cover.end();
  co_await enter(isLoaded);
}

Routine Game::enter(bool isLoaded) {
  // After a resync the game is already running, so both are halted here until play() sets them
  // again.
  i.enableFrameUpdate = i.enableHeartbeat = false;
  Waiting cover = shell_.wait();
  // A loaded player whom the server answers needs one pass and no sign-in. If the heartbeat fails,
  // isLoaded turns false, and each further pass begins with signIn().
  for (bool isInStep = false; !isInStep;) {
    if (!isLoaded) {
      cover.end();
      co_await signIn();
      cover = shell_.wait();
    }
    isInStep = co_await firstHeartbeat();
    isLoaded = false;  // if not in step, the server does not know him
  }
  cover.end();
  u.panel<CtlLoading>().reach(CtlLoading::inStep);
  finish();
}

Routine Game::loadCities() {
  fio_.key = r_.fileKey;
  fio_.md5 = r_.fileMD5;
  fio_.fetch = [this](std::string_view name) { return r_.fetch(std::string(name), fio_.folder); };
  auto files = co_await fio_.load();
  if (files) {
    cities_.set(*std::move(files));
    trace_.stage("本地文件载入XSON数据已完成");
  } else {
    r_.stop(lng_.getText(fio_.whyNot));
  }
}

RoutineOf<bool> Game::load() {
  if (!d_.hasAuthFile()) co_return false;
  trace_.stage("本地数据库 第一阶段 开始载入");
  if (!d_.readAuthFromFile()) {
    r_.stop(lng_.getText("GameFileBroken"));
    // Never ends, on purpose: `false` would lead on to the sign-in, past the message.
    co_await until([] { return false; });
  }
  bool isKnown = co_await accounts_.getKeys();
  if (!isKnown) co_return false;
  trace_.stage("本地数据库 第一阶段 载入完成");
  u.panel<CtlLoading>().reach(CtlLoading::recognised);
  // Has to come before the encrypted file is read, and after getKeys().
  d_.setPermKey(r_.aeskey);
  auto loaded = co_await d_.continueInitFromEncryptedFile();
  switch (loaded) {
    case Database::Loaded::complete:
      u.panel<CtlLoading>().reach(CtlLoading::loaded);
      co_return true;
    case Database::Loaded::needReLogin:
      co_return co_await accounts_.loginAgain();
    case Database::Loaded::localDBBroken:
      r_.stop(lng_.getText("GameFileBroken"));
  }
  co_return false;
}

// The start screen, until a player is here.
Routine Game::signIn() {
  u.showScreen<CtlStartUI>();
  // May still be true from an earlier sign-in, and the wait would then end at once.
  accounts_.signedIn = false;
  co_await until([this] { return accounts_.signedIn; });
}

// A resync logs in again and repeats the heartbeat, as often as the server wants it. After
// `stopped` it never returns, and other outcomes give false, which sends enter() to the sign-in.
RoutineOf<bool> Game::firstHeartbeat() {
  while (true) {
    auto outcome = co_await sync_.heartbeatInit();
    if (outcome == Sync::Outcome::answered) co_return true;
    if (outcome == Sync::Outcome::stopped) {
      co_await until([] { return false; });
    }
    if (outcome != Sync::Outcome::resync) co_return false;
    bool isKnown = co_await accounts_.loginAgain();
    if (!isKnown) co_return false;
  }
}

// A loaded player becomes a running game.
void Game::finish() {
  Field playerInfo = d_.db["playerInfo"];
  std::string uuid = playerInfo["uuid"].str();
  // For this run only: the destructor of Game puts the old value back.
  if (uuid.find("tester") != std::string::npos || uuid.find("Tester") != std::string::npos)
    platform().log.verbose = true;
  if (FieldView key = d_.db["gameSettings"]["translationKey"])
    platform().preferences.set("translationKey", localAccounts_.passwords.protect(key.str()));
  lng_.dbLngCheck(playerInfo);
  // These checks and updates change stored data, so they run before the features start and the
  // main screen reads it. Each has a guard of its own.
  platform().guard("dbVersionCheck", [this] { dbVersionCheck(i); });
  platform().guard("dbFix", [this] { dbFix(i); });
  platform().guard("checkBroArmy", [this] { checkBroArmy(i); });
  platform().guard("sunInfo", [this] { sunInfo(i); });
  platform().guard("updateOfflineIncome", [this] { t_.updateOfflineIncome(); });
  platform().guard("updateCurrentPopulation", [this] { units_.updateCurrentPopulation(); });

  forFeatures([](Feature& feature) { feature.start(); });
  u.showScreen<CtlNormal>();
  d_.syncLocalDB();
  analytics_.initAnalysis();
  start(play());
}

// Who has just come reads some pages first, and nothing leaves the device meanwhile.
Routine Game::play() {
  if (guide_.hasPages()) {
    // What is new means nothing to a beginner: with this mark checkUpgradeNotice() below returns
    // without opening.
    d_.db["playerInfo"][upgradeNoticed(options_.link.clientVersion)] = true;
    i.enableRUpdate = false;
    co_await until([this] { return !guide_.hasPages(); });
    i.enableRUpdate = true;
  }
  start(accounts_.askForWish());
  i.enableAUpdate = true;
  r_.request(service::initRTSSession);  // its answer starts the map's link

  // Not before the pages are read: the clock, the features and the heartbeat are listed with these
  // flags.
  i.enableFrameUpdate = i.enableHeartbeat = true;
  // The server hears at once from when on this device is ahead.
  sync_.beatSoon();
  checkUpgradeNotice(u);
  if (!options_.arena.empty()) shell_.enterRTS(options_.arena);
  co_await seconds(1);  // more urgent requests first
  co_await u.ctlAudio.checkMusicList();
}
