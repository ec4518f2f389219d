// Leaving without loss.
#include "engine/Platform.h"
#include "game/Game.h"

namespace {
constexpr double kPatience = 10;  // seconds for each of the two
}

Routine Game::askToQuit() {
  bool isSure = co_await u.confirm(lng_.getText("QuitGamePromo"));
  if (isSure) start(leave(true));
}

// The last heartbeat, and the last save. From then on nothing is sent and nothing is written.
Routine Game::signOff() {
  co_await until([this] { return signingOff_ == 0; });
  Busy signingOff(signingOff_);
  if (i.enableFrameUpdate)  // else his data may be just coming from the server
    platform().guard("chests", [this] { battle_.expedition.claimAll(); });
  i.enableFrameUpdate = false;  // nothing changes any more that the server would not hear of
  if (std::exchange(i.enableHeartbeat, false) && r_.globalStatus()) {
    auto answered = std::make_shared<bool>(false);  // the answer may come after this routine
    start([this, answered]() -> Routine {
      co_await sync_.heartbeat();
      *answered = true;
    });
    co_await until([&] { return *answered; }, kPatience);
  }
  i.enableRUpdate = i.enableAUpdate = i.enableRTSUpdate = false;
  a_.closeConnection();
  rtsX_.closeConnection();

  auto saved = std::make_shared<bool>(false);
  start([this, saved]() -> Routine {
    co_await d_.save();
    *saved = true;
  });
  co_await until([&] { return *saved && nucleus_.idle(); }, kPatience);
  d_.allowLocalSync = i.enableFrameUpdate = false;
}

// The server doesn't know him any more, and would refuse the last heartbeat, too.
void Game::comeAgain() {
  i.enableHeartbeat = false;
  platform().preferences.set(kComesAgain, d_.uuid);
  start(leave(false));
}

Routine Game::leave(bool toQuit) {
  quitting_ |= toQuit;  // also while he is logging out
  if (std::exchange(leaving_, true)) co_return;
  Waiting cover = shell_.wait();
  co_await signOff();
  if (quitting_) {
    platform().files.release();
    platform().device.quit();
  } else {
    platform().startOver();
  }
}
