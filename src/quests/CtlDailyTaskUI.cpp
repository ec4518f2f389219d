#include "quests/CtlDailyTaskUI.h"

#include "core/Format.h"
#include "ui/Usable.h"

void CtlDailyTaskItem::bind(const std::string& taskID) {
  taskID_ = taskID;
  claim_.picture = "TreasureChest";
  content_.set(text(taskID + "Daily", getGreenText(getNumberText(i.quests.daily.target(taskID)))));
  update();
}

void CtlDailyTaskItem::update() {
  if (taskID_.empty()) return;
  const DailyTasks& daily = i.quests.daily;
  DailyTasks::Access access = daily.accessTo(taskID_);
  bool isOpen = access.state == DailyTasks::Access::open, isRewarded = daily.isRewarded(taskID_);
  vip_.show(access.isForVIP);
  isOpen ? lock_.open() : lock_.says(access.need);
  rewarded_.show(isOpen && isRewarded);
  claim_.show(isOpen && !isRewarded);
  setUsable(claim_, daily.isReady(taskID_), "NotDoneYet");
  Value current = daily.current(taskID_), target = daily.target(taskID_);
  process_.set(current, target);
  process_.label.set(std::to_string(current) + '/' + std::to_string(target));
}

CtlDailyTaskUI::CtlDailyTaskUI(UIEngine& engine) : Panel(engine, "DailyTitle"_t) { reward_.place(daily_); }

void CtlDailyTaskUI::update() {
  countdown_.until(i.quests.daily.nextDay());
  FieldView rewards = i.quests.daily.dailyRewards();
  reward_.exp.set(rewards["expGained"].GetNumber());
  reward_.timeSand.set(rewards["timeSand"].GetNumber());
  reward_.gem.set(rewards["gem"].GetNumber());
  reward_.vipPoints.set(1);
  setUsable(reward_.claim, i.quests.daily.hasDailyRewards(), "NotDoneYet");
}

void CtlDailyTaskUI::fill() {
  tasks_.fill(DailyTasks::all(), [this](CtlDailyTaskItem& row, const std::string& taskID) {
    if (i.quests.daily.accessTo(taskID).state == DailyTasks::Access::hidden) return false;
    row.bind(taskID);
    return true;
  });
}
