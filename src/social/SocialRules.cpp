#include "social/SocialRules.h"

#include "core/Ranks.h"
#include "engine/Platform.h"
#include "king/KingRules.h"

void SocialRules::start() {
  i_.king.chests.canShare = static_cast<bool>(i_.platform.device.share);
  i_.platform.game().start([this]() -> Routine {
    co_await seconds(1);  // more urgent requests first
    i_.ranks.ask();       // the honour chest pays for the player's place
  });
}
