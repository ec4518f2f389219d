#include "social/SocialRules.h"

#include "core/Messages.h"
#include "core/Ranks.h"
#include "engine/Platform.h"
#include "king/KingRules.h"
#include "storage/Database.h"

void SocialRules::start() {
  if (std::ranges::any_of(FieldView(i_.d.db)["interact"]["messages"], canClaim))
    i_.badges.newMsgReceieved = true;
  i_.king.chests.canShare = static_cast<bool>(i_.platform.device.share);
  i_.platform.game().start([this]() -> Routine {
    co_await seconds(1);  // more urgent requests first
    i_.ranks.ask();       // the honour chest pays for the player's place
  });
}
