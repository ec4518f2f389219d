// Quests, daily tasks and missions: what the player is paid for. All of them hear of his deeds.
#pragma once

#include "core/Feature.h"
#include "quests/DailyTasks.h"
#include "quests/Missions.h"
#include "quests/Tasks.h"

class QuestRules : public Feature {
 public:
  explicit QuestRules(DataEngine& i);

  void addPanels(UIEngine& u) override;
  void start() override;
  void frame(double dt) override;

  Tasks tasks{i_};
  DailyTasks daily{i_};
  Missions missions{i_};

 private:
  void take(const Done& done);
};
