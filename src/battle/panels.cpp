/*
 * Registers the battle panels and lets a successful search open the one for the battle.
 */
#include "battle/BattleRules.h"
#include "battle/CtlArenaMatchUI.h"
#include "battle/CtlBattleEntranceUI.h"
#include "battle/CtlBattleUI.h"
#include "battle/CtlExpeditionArmyUI.h"
#include "battle/CtlExpeditionTrainUI.h"
#include "battle/CtlExpeditionUI.h"
#include "battle/CtlReportUI.h"

void BattleRules::addPanels(UIEngine& u) {
  u.add<CtlBattleEntranceUI>();
  u.add<CtlBattleUI>();
  u.add<CtlArenaMatchUI>();
  u.add<CtlExpeditionUI>();
  u.add<CtlExpeditionTrainUI>();
  u.add<CtlExpeditionArmyUI>();
  u.add<CtlReportUI>();
  search.found.connect([this, &u](bool isSomebody) {
    // After next() the panel may already be on top; then it is not opened again.
    if (!isSomebody || u.activePopupUI() == &u.panel<CtlBattleUI>()) return;
    // mode() is set here, since show() stores it before it tells found.
    search.mode()->leadsBack ? u.openOver<CtlBattleUI>() : u.open<CtlBattleUI>();
  });
}
