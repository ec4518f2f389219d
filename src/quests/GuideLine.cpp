#include "quests/GuideLine.h"

#include "quests/CtlDailyTaskUI.h"
#include "quests/CtlMissionUI.h"

void GuideLine::refresh() {
  const Tasks& tasks = i.quests.tasks;
  const Quest* quest = tasks.getAvaiableGuideTask();
  isDaily_ = !quest && i.quests.daily.anyReady();
  if (!quest && !isDaily_) {
    quest = tasks.find(suggested_);
    if (!quest || tasks.stateOf(suggested_) != Tasks::State::open) quest = tasks.getAvaiableQuestsNotice();
    suggested_ = quest ? quest->key : "";
  }
  line_.show(quest || isDaily_);
  line_.title.set(quest ? getQuestTitle(i, *quest) : text("task13Name"));
}

void GuideLine::openGuideDetails() { isDaily_ ? u.open<CtlDailyTaskUI>() : u.openAt<CtlMissionUI>("Quest"); }
