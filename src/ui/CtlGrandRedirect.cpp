/*
 * Leads the player to another app in the store. The first message gives way to the one about
 * uninstalling once the button was pressed.
 */
#include "ui/CtlGrandRedirect.h"

#include "core/Sync.h"
#include "engine/Platform.h"

namespace {
constexpr const char* kPromoted = "redirectPromoted";  // on the device: the player has been led there
}

void CtlGrandRedirect::onShown() {
  setTime(std::numeric_limits<double>::infinity());
  setMessage(
      [this] { return text(platform().preferences.number(kPromoted) ? "UninstallMsg" : "RedirectMessage"); });
  setButton("DownloadBtn"_t, [this] {
    // Stored before exit(), so that the next showing knows of it.
    platform().preferences.set(kPromoted, int64_t{1});
    platform().device.openStore(i.sync.grandRedirectID());
    exit();
  });
}
