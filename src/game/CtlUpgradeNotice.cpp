/*
 * Opens the notice once for each client version, if it is written in the player's language and his
 * record has n33bFinished set.
 */
#include "game/CtlUpgradeNotice.h"

#include "core/StartOptions.h"
#include "core/Upload.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

void checkUpgradeNotice(UIEngine& u) {
  constexpr std::array kWrittenIn = {"CN", "EN", "TW"};
  Field playerInfo = u.i.d.db["playerInfo"];
  std::string noticed = upgradeNoticed(u.i.options.link.clientVersion);
  bool isWritten = std::ranges::find(kWrittenIn, u.i.lng.lngName()) != kWrittenIn.end();
  if (!isWritten || !playerInfo["notice"]["n33bFinished"].b() || playerInfo[noticed].b()) return;
  // Marked before opening, so that the next call returns early.
  playerInfo[noticed] = true;
  u.open<CtlUpgradeNotice>();
}
