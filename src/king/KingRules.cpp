#include "king/KingRules.h"

#include "city/City.h"
#include "core/Goods.h"
#include "king/Advantage.h"

KingRules::KingRules(DataEngine& i) : Feature(i, "king") {
  addAdvantages(i);
  i.goods.vipLevelRisen.connect([this](int) { slots.count(); });
  i.city.changed.connect([this](const BuildingChange& change) {
    if (&change.kind == &kind::palace) slots.count();
  });
}

void KingRules::frame(double) { checkAdvantages(i_); }
