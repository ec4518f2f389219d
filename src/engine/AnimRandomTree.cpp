#include "engine/AnimRandomTree.h"

#include "engine/Platform.h"

AnimRandomTree::AnimRandomTree(Parent parent, Size ground, std::vector<std::string> pictures)
    : Thing(parent, {}, {ground.w * 0.53f, ground.h * 0.53f}), pictures_(std::move(pictures)) {}

void AnimRandomTree::initTrees() {
  Random& random = platform().random;
  std::vector<Point> places(static_cast<size_t>(random.between(minTreeCount, maxTreeCount + 1)));
  for (Point& place : places) {
    int tries = 0;
    do
      place = Point{static_cast<float>(random.within(-0.5, 0.5)) * size.w,
                    static_cast<float>(random.within(-0.5, 0.5)) * size.h};
    while (!isFree(place) && ++tries < 30);
  }
  std::ranges::sort(places, std::greater(), &Point::y);  // the nearest in front
  for (Point place : places) {
    auto which = static_cast<size_t>(random.below(static_cast<int64_t>(pictures_.size())));
    make<Thing>(pictures_[which], Size{tall, tall}).at = place;
  }
}

void AnimRandomTree::onFrame(float dt) {
  constexpr float kInterval = 0.5f;
  if ((sinceLook_ += dt) < kInterval) return;
  sinceLook_ = 0;
  for (Node* tree : children()) tree->show(isFree(static_cast<Thing*>(tree)->at));
}
