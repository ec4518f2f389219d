// The player's quests: what is assigned to him, what he has done, and what that pays.
//
// A quest is assigned when its conditions hold, and done when it is reached. That is looked at a few seconds after
// something has happened. The first steps go ahead of all others: the next one is there within a second.
#pragma once

#include "core/Deeds.h"
#include "core/Interval.h"
#include "quests/Quest.h"

class Tasks {
 public:
  explicit Tasks(DataEngine& i) : i_(i) {}

  void start();
  void frame(double dt);
  void checkSoon() { needUpdate_ = true; }
  void checkTasks(bool onlySteps = false);  // now
  void finishTask(Deed deed);               // what only a deed can finish

  enum class State { closed, open, done, rewarded };
  State stateOf(std::string_view key) const;
  bool isQuestFinished(std::string_view key) const {
    return stateOf(key) == State::done;
  }  // it can be collected

  const Quest* find(std::string_view key) const;  // none: there is none

  // --- For the player, in the order of their numbers. Who keeps one copies it: a new log-in reads them anew.
  std::vector<const Quest*> getAvaiableQuests() const;  // the finished ones, then of the open ones a few
  const Quest* getAvaiableGuideTask() const;            // the first step that he is at; none: they are over
  const Quest* getAvaiableQuestsNotice() const;  // one of the open ones, by chance; none: there is none

  bool getReward(const std::string& key);  // false: there is nothing to collect
  int getAllRewards();                     // how many there were

 private:
  bool isGuideOver() const;
  void set(const Quest& quest, std::string_view flag);
  bool claim(const Quest& quest, std::vector<Lot>& rewards);

  DataEngine& i_;
  std::vector<Quest> quests_;
  bool needUpdate_ = false;
  Interval step_{1}, check_{5}, ask_{30};
};
