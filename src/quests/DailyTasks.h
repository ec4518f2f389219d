// The goals of the day. What the player does counts for them, and whoever reaches one may open its chest. A day has
// 23 hours: who plays each evening begins anew.
#pragma once

#include "core/DataEngine.h"
#include "quests/Worth.h"

class DailyTasks {
 public:
  explicit DailyTasks(DataEngine& i) : i_(i) {}

  void frame();  // begins the next day, and counts being in a brotherhood
  void count(const Worth& worth, Value amount);

  // --- A goal, "task1" to "task19"
  static std::vector<std::string> all();
  struct Access {
    enum State { hidden, locked, open };
    State state = hidden;
    bool isForVIP = false;
    std::string need = {};  // what unlocks it, in words
  };
  Access accessTo(const std::string& taskID) const;
  Value current(const std::string& taskID) const { return record(taskID)["current"].GetNumber(); }
  Value target(const std::string& taskID) const { return settings(taskID)["target"].GetNumber(); }
  bool isRewarded(const std::string& taskID) const { return record(taskID)["rewarded"].b(); }
  bool isReady(const std::string& taskID) const;  // its chest can be opened
  bool claimRewards(const std::string& taskID);   // false: it can't

  // --- What each day pays by itself
  bool hasDailyRewards() const;
  bool getDailyRewards();
  FieldView dailyRewards() const;  // how much that is

  bool anyReady() const;  // of all these
  Value nextDay() const;

 private:
  void beginDay();
  FieldView settings(const std::string& taskID) const;
  FieldView record(const std::string& taskID) const;
  void incDailyTaskNumber(const std::string& taskID, Value inc);
  void setDailyTaskNumber(const std::string& taskID, Value nr);

  DataEngine& i_;
  mutable std::set<std::string> reported_;  // unknown rules of which the log has a line
};
