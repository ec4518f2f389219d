/*
 * Keeps a hidden badge that `rise` labels and shows.
 */
#include "shop/VIPBadge.h"

#include "engine/AnimFadeOut.h"

VIPBadge::VIPBadge(Parent parent) : Node(parent, Room(Place::inside({0, 110, 0, 0})).top({280, 80})) {
  startHidden();
  make<AnimFadeOut>();
}

void VIPBadge::rise(int level) {
  level_.set("VIP Lv. " + std::to_string(level));
  // Hidden first, so that a badge still in view is shown afresh.
  hide();
  show();
}
