#include "ui/CtlMaintenanceUI.h"

#include "core/StartOptions.h"
#include "engine/Platform.h"
#include "engine/Random.h"
#include "net/Web.h"
#include "storage/Database.h"

namespace {
constexpr double kTimeToUpgrade = 10'000;  // seconds
}

void CtlMaintenanceUI::onShown() {
  setMessage([this] { return i.r.maintenanceMsg.empty() ? text("MaintenanceHint") : i.r.maintenanceMsg; });
  if (i.r.session.needUpgrade) setButton("BtnUpdate"_t, [this] { start(upgrade()); });
}

void CtlMaintenanceUI::onFrame(float dt) {
  EndScreen::onFrame(dt);
  if (progress_) setProgress(*progress_);
}

Routine CtlMaintenanceUI::upgrade() {
  setTime(kTimeToUpgrade);
  const std::string url = i.r.session.lastestURL;
  Device& device = platform().device;
  if (device.install && isSafe(url)) {
    setUsable(false);
    bool isInstalling = co_await apkUpgrade(url);
    setUsable(true);
    if (isInstalling) co_return;
  }
  device.openStore(i.options.link.activeGoogleID);
}

// False: the store has to help. After a download that failed the player can try again.
RoutineOf<bool> CtlMaintenanceUI::apkUpgrade(std::string url) {
  auto package = platform().files.path(newGuid() + ".apk");
  if (!package) co_return false;
  WebRequest request;
  request.address = std::move(url);
  request.file = *package;
  progress_ = request.progress;
  WebAnswer answer = co_await askWeb(std::move(request));
  progress_ = nullptr;
  if (!answer.failed() && platform().device.install(*package)) co_return true;
  platform().files.remove(package->filename());
  platform().log.fail("The new version can't be installed: " +
                      (answer.failed() ? answer.error : "it is another's"));
  co_return answer.failed();
}
