#include "ui/CtlWaitUI.h"

#include "engine/Random.h"

namespace {
constexpr int kQuotes = 86;
constexpr float kPatience = 0.4f, kFadesIn = 0.3f;  // seconds
}  // namespace

// Every number has its place in the text table, but not every place is taken.
std::string CtlWaitUI::getQuote() {
  std::vector<std::string> keys;
  for (int n = 1; n <= kQuotes; ++n)
    if (std::string key = "Quote" + std::to_string(n); i.lng.hasText(key)) keys.push_back(std::move(key));
  if (keys.empty()) return "";
  return text(i.random.oneOf(keys));
}

void CtlWaitUI::onShown() {
  waited_ = 0;
  plate_.pose.tint.a = 0;
  notice_.set(getQuote());
}

void CtlWaitUI::onFrame(float dt) {
  waited_ += dt;
  plate_.pose.tint.a = std::clamp((waited_ - kPatience) / kFadesIn, 0.f, 1.f);
  float turn = std::fmod(waited_, 2.f);  // it is turned over, and runs
  hourglass_.pose.turn = 180 * std::clamp(turn * 2 - 3, 0.f, 1.f);
}

void CtlWaitUI::draw(Canvas& canvas) {
  float seen = plate_.pose.tint.a;
  if (seen <= 0) return;
  Size size = box().size();
  canvas.box({0, 0, size.w, size.h}, look::veil.faded(seen));
  Box plate = plate_.place();
  canvas.shadow(plate, 12, 20, Colour{0, 0, 0, 0.5f * seen});
  canvas.box(plate, look::night.faded(0.96f * seen), 12);
  canvas.frame(plate, Colour{1, 1, 1, 0.14f * seen}, 1, 12);
}
