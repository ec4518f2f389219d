// The player's nation: its council, and the world war over real cities.
#pragma once

#include "core/Feature.h"
#include "core/Refusal.h"
#include "core/Units.h"
#include "nation/CouncilRules.h"
#include "nation/WarNews.h"

class NationRules : public Feature {
 public:
  explicit NationRules(DataEngine& i);

  void addPanels(UIEngine& u) override;
  void start() override { news.start(); }
  void frame(double dt) override { news.frame(dt); }

  WarNews news{i_};
  CouncilRules council{i_};

  // Sends troops, with so many illusions of them. They, the time sand and the gems are gone once they have arrived,
  // and back if the server refuses them.
  Refusal deploy(const std::string& city, const PerUnit<Value>& troops, Value illusions = 0);
};
