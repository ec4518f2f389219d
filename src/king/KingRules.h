// The king: his policies, his equipment, and the chests that bring such goods.
#pragma once

#include "core/Feature.h"
#include "king/KingChests.h"
#include "king/KingSlots.h"

class KingRules : public Feature {
 public:
  explicit KingRules(DataEngine& i);

  void addPanels(UIEngine& u) override;
  void start() override;
  void frame(double) override;

  KingSlots slots{i_};
  KingChests chests{i_};
  void earnChest(std::string_view kind) { chests.earn(kind); }  // "match", "campaign", "worldWar", "share"

 private:
  void countSlots();  // a level was reached that can bring more
};
