#include "battle/BattleRules.h"
#include "battle/CtlBattleEntranceUI.h"
#include "battle/CtlBattleUI.h"
#include "battle/CtlReportUI.h"

void BattleRules::addPanels(UIEngine& u) {
  u.add<CtlBattleEntranceUI>();
  u.add<CtlBattleUI>();
  u.add<CtlReportUI>();
  search.found.connect([&u](bool isSomebody) {
    if (isSomebody && u.activePopupUI() != &u.panel<CtlBattleUI>()) u.open<CtlBattleUI>();
  });
}
