/*
 * Makes the quest panels known to the UI engine by their types; a new one is added here.
 */
#include "quests/CtlDailyTaskUI.h"
#include "quests/CtlHonorStageUI.h"
#include "quests/CtlMissionInfoUI.h"
#include "quests/CtlMissionUI.h"
#include "quests/CtlSpecialChestClaim.h"

void QuestRules::addPanels(UIEngine& u) {
  u.add<CtlMissionUI>();
  u.add<CtlMissionInfoUI>();
  u.add<CtlDailyTaskUI>();
  u.add<CtlHonorStageUI>();
  u.add<CtlSpecialChestClaim>();
}
