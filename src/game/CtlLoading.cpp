#include "game/CtlLoading.h"

void CtlLoading::onFrame(float dt) {
  constexpr float kQuick = 8;  // parts of the way a second
  bar_.set(bar_.ratio() + (reached_ - bar_.ratio()) * std::min(1.f, dt * kQuick));
}
