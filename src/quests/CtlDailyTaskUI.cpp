/*
 * Shows the goals of the day and keeps their rows current. fill orders the tasks, leaves out
 * hidden ones and binds the others to rows by ID; a row then reads its state from i.quests.daily
 * whenever it updates. The panel's own update handles the daily pay, which stands above the list
 * only while it can be collected.
 */
#include "quests/CtlDailyTaskUI.h"

#include "core/Chest.h"
#include "core/Format.h"
#include "ui/Usable.h"

void CtlDailyTaskItem::bind(const std::string& taskID) {
  taskID_ = taskID;
  claim_.picture = chest::dailyTask.picture;
  content_.set(text(taskID + "Daily", getGreenText(getNumberText(i.quests.daily.target(taskID), i.lng))));
  update();
}

void CtlDailyTaskItem::update() {
  if (taskID_.empty()) return;
  const DailyTasks& daily = i.quests.daily;
  DailyTasks::Access access = daily.accessTo(taskID_);
  bool isOpen = access.state == DailyTasks::Access::open, isRewarded = daily.isRewarded(taskID_);
  vip_.show(access.isForVIP);
  isOpen ? lock_.open() : lock_.says(access.need);
  // Tick and button share one place: at most one of them shows, and neither while the task is
  // locked.
  rewarded_.show(isOpen && isRewarded);
  claim_.show(isOpen && !isRewarded);
  setUsable(claim_, daily.isReady(taskID_), "NotDoneYet");
  Value current = daily.current(taskID_), target = daily.target(taskID_);
  process_.set(current, target);
  process_.label.set(getNumberText(current, i.lng) + '/' + getNumberText(target, i.lng));
}

CtlDailyTaskUI::CtlDailyTaskUI(UIEngine& engine) : Panel(engine, "DailyTitle"_t) { reward_.place(daily_); }

void CtlDailyTaskUI::update() {
  countdown_.until(i.quests.daily.nextDay());
  FieldView rewards = i.quests.daily.dailyRewards();
  reward_.exp.set(rewards["expGained"].GetNumber());
  reward_.timeSand.set(rewards["timeSand"].GetNumber());
  reward_.gem.set(rewards["gem"].GetNumber());
  reward_.vipPoints.set(1);
  reward_.show(i.quests.daily.hasDailyRewards());
  // Has to follow show, as it asks reward_.on().
  tasks_.place(reward_.on() ? below_ : list_);
}

void CtlDailyTaskUI::fill() {
  std::vector<std::string> all = DailyTasks::all();
  // Stable, so the order of all() holds within both halves: with task3 and task7 ready, the list
  // begins task3, task7, task1, task2.
  std::ranges::stable_partition(all, [this](const std::string& one) { return i.quests.daily.isReady(one); });
  tasks_.fill(all, [this](CtlDailyTaskItem& row, const std::string& taskID) {
    if (i.quests.daily.accessTo(taskID).state == DailyTasks::Access::hidden) return false;
    row.bind(taskID);
    return true;
  });
}
