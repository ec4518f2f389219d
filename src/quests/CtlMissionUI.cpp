/*
 * Runs the panel where quests and missions are paid. Two repeating calls keep the pages current:
 * fillQuestList refills its list only if the quests have changed, updateMissionUI does so each
 * time. whereToCollect picks the tab on which the panel opens, by what can be claimed.
 */
#include "quests/CtlMissionUI.h"

#include "core/Council.h"
#include "core/Deeds.h"
#include "quests/CtlDailyTaskUI.h"
#include "storage/Database.h"

CtlMissionUI::CtlMissionUI(UIEngine& engine) : Panel(engine, "BtnMission"_t) {
  // An action and no page: it opens the daily tasks as a panel of their own over this one.
  tabs_.action("DailyTitle"_t, [this] { u.openOver<CtlDailyTaskUI>(); });
  tabs_.tab("DailyTitle").make<Landmark>("DailyTitle");
  tabs_.tab("DailyTitle").make<Badge>([this] { return i.quests.daily.anyReady(); });
  tabs_.opensOn = [this] { return whereToCollect(); };
  questList_.whenEmpty.set("QuestsDone"_t);
  missions_.whenEmpty.set("MissionNotStarted"_t);
}

void CtlMissionUI::onShown() { i.deeds.did(deed::openMissions); }

bool CtlMissionUI::isClaimable(const MissionKind& kind) const {
  return i.quests.missions.isMissionClaimable(kind);
}

std::string_view CtlMissionUI::whereToCollect() const {
  auto quests = i.quests.tasks.getAvaiableQuests();
  // Only the first quest is asked, so a finished one further down does not count here. Quests go
  // before missions.
  if (!quests.empty() && i.quests.tasks.isQuestFinished(quests.front()->key)) return "Quest";
  return std::ranges::any_of(kMissionKinds, [this](auto& kind) { return isClaimable(kind); }) ? "Mission"
                                                                                              : "";
}

void CtlMissionUI::fillQuestList() {
  std::vector<const Quest*> quests = i.quests.tasks.getAvaiableQuests();
  std::vector<std::string> keys;
  for (const Quest* quest : quests) keys.push_back(quest->key);
  // For two finished quests or more, as a single one has its own button. It must come before the
  // comparison below, because a quest can finish while the keys stay the same.
  claimAll_.show(
      std::ranges::count_if(keys, [this](auto& key) { return i.quests.tasks.isQuestFinished(key); }) > 1);
  // Keys and their order are unchanged, so the rows can stay; they update their own state.
  if (keys == shownQuests_) return;
  shownQuests_ = std::move(keys);
  questList_.fill(quests, [](CtlQuestItem& row, const Quest* quest) { row.bind(*quest); });
}

// Those that run, and those of which something is still to be collected.
void CtlMissionUI::updateMissionUI() {
  std::vector<const MissionKind*> kinds;
  for (const MissionKind& kind : kMissionKinds) kinds.push_back(&kind);
  // Claimable ones go first, and within both halves the order of kMissionKinds holds.
  std::ranges::stable_partition(kinds, [this](auto* kind) { return isClaimable(*kind); });
  missions_.fill(kinds, [this](CtlMissionItem& row, const MissionKind* kind) {
    row.bind(*kind);
    return getCouncilMissionStatus(i.d.db, kind->policy, i.d.serverTime) || isClaimable(*kind);
  });
}
