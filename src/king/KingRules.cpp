/*
 * Joins the king's slots, chests and advantages to the game's start and frames, and counts slots
 * again when the VIP level or the palace changes.
 */
#include "king/KingRules.h"

#include "city/City.h"
#include "core/Goods.h"
#include "king/Advantage.h"

KingRules::KingRules(DataEngine& i) : Feature(i, "king") {
  addAdvantages(i);
  i.goods.vipLevelRisen.connect([this](int) { countSlots(); });
  i.city.changed.connect([this](const BuildingChange& change) {
    if (&change.kind == &kind::palace) countSlots();
  });
}

void KingRules::start() {
  slots.start();
  chests.start();
}

void KingRules::frame(double) {
  checkAdvantages(i_);
  chests.frame();
}

void KingRules::countSlots() {
  slots.count();
  // The chests' part also begins a new day if one is due.
  chests.countSlots();
}
