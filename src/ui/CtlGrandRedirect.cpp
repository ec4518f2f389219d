#include "ui/CtlGrandRedirect.h"

#include "core/StartOptions.h"
#include "core/Sync.h"
#include "engine/Platform.h"
#include "storage/Database.h"

namespace {
constexpr const char* kPromoted = "redirectPromoted";  // on the device: the player has been led there
}

std::string grandRedirectID(const DataEngine& i) {
  if (!i.sync.hasAnswer()) return {};  // it may have been taken back since the last run
  std::string id =
      i.d.db["gameSettings"]["googlePlayRevControl"][i.options.link.activeGoogleInternalID]["redirect"]
          .text();
  std::ranges::replace(id, '#', '.');
  auto isPlain = [](char c) {
    return std::isalnum(static_cast<unsigned char>(c)) || c == '.' || c == '_' || c == '-';
  };
  return std::ranges::all_of(id, isPlain) ? id : "";
}

void CtlGrandRedirect::onShown() {
  setTime(std::numeric_limits<double>::infinity());
  setMessage(
      [this] { return text(platform().preferences.number(kPromoted) ? "UninstallMsg" : "RedirectMessage"); });
  setButton("DownloadBtn"_t, [this] {
    platform().preferences.set(kPromoted, int64_t{1});
    platform().device.openStore(grandRedirectID(i));
    exit();
  });
}
