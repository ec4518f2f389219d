#include "game/CtlLoading.h"

#include "engine/Platform.h"
#include "storage/LngManager.h"

namespace {
constexpr auto kSlice = std::chrono::milliseconds(15);  // of a frame, for loading
}

CtlLoading::CtlLoading(UIEngine& engine) : Screen(engine) {
  title_.setStyle({.size = 72, .colour = Colour::rgb(0xffe9c0), .bold = true, .align = Align::centre});
}

void CtlLoading::onShown() { title_.set(i.lng.getText("GameTitle")); }

Routine CtlLoading::load() {
  if (!i.platform.window->visible()) co_return;  // pictures are read when one is drawn
  auto names = i.platform.pictures.names();
  auto begun = std::chrono::steady_clock::now();
  for (size_t n = 0; n < names.size(); ++n) {
    i.platform.pictures.find(names[n]);
    if (std::chrono::steady_clock::now() - begun < kSlice) continue;
    bar_.amount = static_cast<float>(n) / static_cast<float>(names.size());
    co_await nextFrame();
    begun = std::chrono::steady_clock::now();
  }
  bar_.amount = 1;
}

void CtlLoading::Bar::draw(Canvas& canvas) {
  Size size = box().size();
  canvas.box({0, 0, size.w, size.h}, look::night.faded(0.8f), size.h / 2);
  if (amount > 0) canvas.box({2, 2, std::max(size.h - 4, (size.w - 4) * amount), size.h - 4}, look::accent, size.h / 2 - 2);
}
