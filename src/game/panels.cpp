/*
 * Adds the general panels to the UI engine it is given, in the order written here.
 */
#include "game/panels.h"

#include "game/CtlGuideUI.h"
#include "game/CtlLoading.h"
#include "game/CtlMessageUI.h"
#include "game/CtlNormal.h"
#include "game/CtlUpgradeNotice.h"

void addGamePanels(UIEngine& u) {
  u.add<CtlLoading>();
  u.add<CtlNormal>();
  u.add<CtlUpgradeNotice>();
  u.add<CtlGuideUI>();
  u.add<CtlMessageUI>();
}
