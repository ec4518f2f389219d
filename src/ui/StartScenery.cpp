#include "ui/StartScenery.h"

// It reaches the edges of every screen, keeps its proportions, and stands on the lower edge.
void StartScenery::draw(Canvas& canvas) {
  constexpr Size kPicture{1600, 800};
  const Size size = box().size();
  const float scale = std::max(size.w / kPicture.w, size.h / kPicture.h);
  const Size all{kPicture.w * scale, kPicture.h * scale};
  canvas.picture("scenery", {(size.w - all.w) / 2, size.h - all.h, all.w, all.h});
}
