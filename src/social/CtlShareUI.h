// Asks the player to tell others of the game. Whoever closes it is asked again a day later.
#pragma once

#include "social/Sharing.h"
#include "ui/CtlProtraitMask.h"
#include "ui/Panel.h"

class CtlShareUI : public Panel {
 public:
  explicit CtlShareUI(UIEngine& u);

 protected:
  void onShown() override { isAnswered_ = false; }
  void onFrame(float) override;
  void onHidden() override;

 private:
  void share(const ShareNetwork& network);

  bool isAnswered_ = false;
  Text information_{this, "SharePromo"_t, page.top(90), look::centred(look::body)};
  Button later_{this, "ShareLater"_t, [this] { u.unsetPopupUI(); }, page.bottom({240, look::line})};
  Node networks_{this, page.rest().middle({0, look::line})};
  CtlProtraitMask& mask_;
};

bool isShareDue(const DataEngine& i);
Routine offerToShare(UIEngine& u);
