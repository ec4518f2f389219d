// How much the picture may cost, from 0 to 6: slow devices draw fewer pixels.
#pragma once

#include "engine/Platform.h"

inline constexpr int64_t kUsualQuality = 5, kBestQuality = 6;

inline void applyQuality(Platform& platform, int64_t level) {
  platform.device.quality = static_cast<int>(std::clamp<int64_t>(level, 0, kBestQuality));
  platform.window->setResolution(0.5f + static_cast<float>(platform.device.quality) / 10);  // from 5 on: all
}
