/*
 * Builds a button for each network that is shown and, on a press, hands that network to the
 * sharing rules and closes the panel. The flag isAnswered_ is set before the closing, so that
 * onHidden can tell a press from a refusal, which it counts and passes on.
 */
#include "social/CtlShareUI.h"

#include "core/Analytics.h"
#include "engine/Platform.h"
#include "net/RemoteDatabaseX.h"
#include "social/SocialRules.h"

CtlShareUI::CtlShareUI(UIEngine& engine)
    : Panel(engine, "ShareTitle"_t, {640, 340}), mask_(u.guidance.make<CtlProtraitMask>()) {
  auto isShown = [](const ShareNetwork& network) { return network.isShown; };
  int count = static_cast<int>(std::ranges::count_if(shareNetworks(), isShown)), n = 0;
  for (const ShareNetwork& network : shareNetworks()) {
    if (!network.isShown) continue;
    // The reference may outlive the loop, since it points into the table behind shareNetworks.
    auto press = [this, &network] { share(network); };
    networks_.make<Button>(std::string(network.caption), press, Place::inside().column(n++, count),
                           look::yes);
  }
}

void CtlShareUI::share(const ShareNetwork& network) {
  isAnswered_ = true;
  if (platform().device.share) mask_.share();
  i.social.sharing.share(network, [this] { mask_.shared(); });
  u.unsetPopupUI();
}

void CtlShareUI::onFrame(float) {
  if (!i.r.globalStatus()) u.unsetPopupUI();
}

void CtlShareUI::onHidden() {
  // A lost connection closes the panel too, and must not count as a refusal.
  if (isAnswered_ || !i.r.globalStatus()) return;
  i.analytics.event("declineToShare", "", "", 1);
  i.social.sharing.declineToShare();
}

bool isShareDue(const DataEngine& i) { return i.social.sharing.nextShareAvailable(); }

Routine offerToShare(UIEngine& u) {
  u.i.analytics.event("ShareNotified", "", "", 1);
  u.open<CtlShareUI>();
  co_return;
}
