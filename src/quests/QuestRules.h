// Quests, daily tasks and missions.
#pragma once

#include "core/Feature.h"

class QuestRules : public Feature {
 public:
  explicit QuestRules(DataEngine& i) : Feature(i, "quests") {}
};
