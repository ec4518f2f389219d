#include "king/KingRules.h"

#include "city/City.h"
#include "core/Goods.h"

KingRules::KingRules(DataEngine& i) : Feature(i, "king") {
  i.goods.vipLevelRisen.connect([this](int) { chests.countSlots(); });
  i.city.changed.connect([this](const BuildingChange& change) {
    if (&change.kind == &kind::palace) chests.countSlots();
  });
}
