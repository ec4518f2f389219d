#include "ui/StartScenery.h"

#include "engine/Random.h"

void StartScenery::draw(Canvas& canvas) {
  Size size = box().size();
  canvas.shade({0, 0, size.w, size.h}, Colour::rgb(0x22324a), Colour::rgb(0xd98a4e));
  canvas.disc({size.w * 0.57f, size.h * 0.735f}, 46, Colour::rgb(0xffe2a8, 0.85f));
  canvas.disc({size.w * 0.18f, size.h * 1.25f}, 340, Colour::rgb(0x5a4a52));
  canvas.disc({size.w * 0.62f, size.h * 1.5f}, 480, Colour::rgb(0x4a3d48));
  canvas.disc({size.w * 1.02f, size.h * 1.3f}, 360, Colour::rgb(0x3f3440));

  Random random(7);  // the same stakes at every start
  constexpr float kWidth = 26;
  for (float x = -6; x < size.w; x += kWidth + 1) {
    float top = size.h - 92 - static_cast<float>(random.fraction()) * 16;
    Colour wood = Colour::rgb(0x6b4630), dark = Colour::rgb(0x3a2519);
    canvas.triangle({x, top}, {x + kWidth / 2, top - 22}, {x + kWidth, top}, wood);
    canvas.shade({x, top, kWidth, size.h - top}, wood, dark);
    canvas.box({x + kWidth - 4, top, 4, size.h - top}, dark.faded(0.5f));
  }
  canvas.shade({0, size.h - 54, size.w, 12}, Colour::rgb(0x8a6240), Colour::rgb(0x4d3322));
}
