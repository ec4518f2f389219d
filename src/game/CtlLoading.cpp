#include "game/CtlLoading.h"

#include "engine/Platform.h"

namespace {
constexpr auto kSlice = std::chrono::milliseconds(15);  // of a frame, for loading
}

Routine CtlLoading::load() {
  if (!i.platform.window->visible()) co_return;  // pictures are read when one is drawn
  auto names = i.platform.pictures.names();
  auto begun = std::chrono::steady_clock::now();
  for (size_t n = 0; n < names.size(); ++n) {
    i.platform.pictures.find(names[n]);
    if (std::chrono::steady_clock::now() - begun < kSlice) continue;
    bar_.set(static_cast<Value>(n), static_cast<Value>(names.size()));
    co_await nextFrame();
    begun = std::chrono::steady_clock::now();
  }
  bar_.set(1);
}
