/*
 * Picks random places that isFree allows and that lie at least `tall` apart, and makes a child for
 * each. Twice a second isFree is asked again for each tree, which is hidden or shown by the
 * answer, so it comes back when its place is free.
 */
#include "engine/AnimRandomTree.h"

#include "engine/Platform.h"

AnimRandomTree::AnimRandomTree(Parent parent, Size ground, std::vector<std::string> pictures)
    : Thing(parent, {}, {ground.w * 0.53f, ground.h * 0.53f}), pictures_(std::move(pictures)) {}

void AnimRandomTree::initTrees() {
  Random& random = platform().random;
  std::vector<Point> places;
  auto isTaken = [&](Point at) {
    return !isFree(at) || std::ranges::any_of(places, [&](Point other) {
      return std::hypot(at.x - other.x, at.y - other.y) < tall;
    });
  };
  // A tree that finds no place in 30 tries is left out, so there may be fewer than wanted.
  for (int64_t wanted = random.between(minTreeCount, maxTreeCount + 1); wanted > 0; --wanted)
    for (int tries = 0; tries < 30; ++tries) {
      Point place{static_cast<float>(random.within(-0.5, 0.5)) * size.w,
                  static_cast<float>(random.within(-0.5, 0.5)) * size.h};
      if (isTaken(place)) continue;
      places.push_back(place);
      break;
    }
  std::ranges::sort(places, std::greater(), &Point::y);  // the nearest in front
  for (Point place : places) make<Thing>(random.oneOf(pictures_), Size{tall, tall}).at = place;
}

void AnimRandomTree::onFrame(float dt) {
  constexpr float kInterval = 0.5f;
  if ((sinceLook_ += dt) < kInterval) return;
  sinceLook_ = 0;
  // The cast holds as long as the children are all Things.
  for (Node* tree : children()) tree->show(isFree(static_cast<Thing*>(tree)->at));
}
