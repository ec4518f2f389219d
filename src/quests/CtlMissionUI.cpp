#include "quests/CtlMissionUI.h"

#include "core/Council.h"
#include "quests/CtlDailyTaskUI.h"
#include "storage/Database.h"

CtlMissionUI::CtlMissionUI(UIEngine& engine) : Panel(engine, "BtnMission"_t) {
  tabs_.action("DailyTitle"_t, [this] { u.openOver<CtlDailyTaskUI>(); });
  tabs_.tab("DailyTitle").make<Landmark>("DailyTitle");
  questList_.whenEmpty.set("QuestsDone"_t);
  missions_.whenEmpty.set("MissionNotStarted"_t);
}

void CtlMissionUI::fillQuestList() {
  std::vector<const Quest*> quests = i.quests.tasks.getAvaiableQuests();
  std::vector<std::string> keys;
  for (const Quest* quest : quests) keys.push_back(quest->key);
  claimAll_.show(
      std::ranges::count_if(keys, [this](auto& key) { return i.quests.tasks.isQuestFinished(key); }) > 1);
  if (keys == shownQuests_) return;
  shownQuests_ = std::move(keys);
  questList_.fill(quests, [](CtlQuestItem& row, const Quest* quest) { row.bind(*quest); });
}

// Those that run, and those of which something is still to be collected.
void CtlMissionUI::updateMissionUI() {
  missions_.fill(kMissionKinds, [this](CtlMissionItem& row, const MissionKind& kind) {
    row.bind(kind);
    return getCouncilMissionStatus(i.d.db, kind.policy, i.d.serverTime) ||
           i.quests.missions.isMissionClaimable(kind);
  });
}
