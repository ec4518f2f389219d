/*
 * Picks one hint for the main screen and opens what it points to. refresh() runs every half second
 * and whenever a building changes, and leaves its choice in step_, isDaily_ and suggested_. A tap
 * goes through openGuideDetails(), which refreshes first and offers the step to `lead` before it
 * opens a panel itself.
 */
#include "quests/GuideLine.h"

#include "city/City.h"
#include "quests/CtlDailyTaskUI.h"
#include "quests/CtlMissionUI.h"
#include "storage/Database.h"

GuideLine::GuideLine(Parent parent, Place place) : Piece(parent, place) {
  line_.arrow.pointsOn = true;
  i.city.changed.connect([this](const BuildingChange&) { refresh(); });
}

void GuideLine::refresh() {
  const Tasks& tasks = i.quests.tasks;
  const Quest *quest = tasks.getAvaiableGuideTask(), *first = tasks.find("task1");
  bool hasBegun = !first || tasks.stateOf(first->key) != Tasks::State::closed;
  if (!hasBegun && i.city.count(kind::barrack) > 0) {  // which is all that it waits for
    quest = first;
    hasBegun = true;
  }
  step_ = quest ? quest->key : "";
  isDaily_ = !quest && hasBegun && i.quests.daily.hasDailyRewards();
  if (!quest && !isDaily_ && hasBegun) {
    // The last suggestion stays as long as it is open, so the line doesn't switch between quests
    // at each refresh.
    quest = tasks.find(suggested_);
    if (!quest || tasks.stateOf(suggested_) != Tasks::State::open) quest = tasks.getAvaiableQuestsNotice();
    suggested_ = quest ? quest->key : "";
  }
  bool isTaught = !i.d.db["playerInfo"]["tutorialFinished"].b();  // something else
  line_.show(!isTaught && (quest || isDaily_ || !hasBegun));
  line_.title.set(!hasBegun ? text("FirstBuilding") : quest ? getQuestTitle(i, *quest) : text("task13Name"));
}

void GuideLine::openGuideDetails() {
  i.quests.tasks.checkTasks(/*onlySteps=*/true);  // he may have done just now what it still says
  refresh();
  if (lead && lead(step_)) return;
  isDaily_ ? u.open<CtlDailyTaskUI>() : u.openAt<CtlMissionUI>("Quest");
}
