#include "quests/GuideLine.h"

#include "quests/CtlDailyTaskUI.h"
#include "quests/CtlMissionUI.h"

void GuideLine::refresh() {
  const Tasks& tasks = i.quests.tasks;
  const Quest* quest = tasks.getAvaiableGuideTask();
  bool hasBegun = !tasks.find("task1") || tasks.stateOf("task1") != Tasks::State::closed;
  step_ = quest ? quest->key : "";
  isDaily_ = !quest && hasBegun && i.quests.daily.anyReady();
  if (!quest && !isDaily_ && hasBegun) {
    quest = tasks.find(suggested_);
    if (!quest || tasks.stateOf(suggested_) != Tasks::State::open) quest = tasks.getAvaiableQuestsNotice();
    suggested_ = quest ? quest->key : "";
  }
  line_.show(quest || isDaily_ || !hasBegun);
  line_.title.set(!hasBegun ? text("FirstBuilding") : quest ? getQuestTitle(i, *quest) : text("task13Name"));
}

void GuideLine::openGuideDetails() {
  i.quests.tasks.checkTasks(/*onlySteps=*/true);  // he may have done just now what it still says
  refresh();
  if (lead && lead(step_)) return;
  isDaily_ ? u.open<CtlDailyTaskUI>() : u.openAt<CtlMissionUI>("Quest");
}
