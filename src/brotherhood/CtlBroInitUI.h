// For who is in no brotherhood: he joins one or founds his own. Once he is in one, it closes.
#pragma once

#include "brotherhood/CtlBroCreateUI.h"
#include "brotherhood/CtlBroJoinUI.h"
#include "core/Membership.h"
#include "ui/Panel.h"
#include "ui/TabView.h"

class CtlBroInitUI : public Panel {
 public:
  explicit CtlBroInitUI(UIEngine& engine) : Panel(engine, "Brotherhood"_t) {
    i.brotherhood.changed.connect([this] {
      if (shown() && isPlayerInBrotherhood(i)) u.unsetPopupUI();
    });
  }

 private:
  TabView tabs_{this, page.rest()};
  CtlBroJoinUI join_{tabs_.page("Join"_t)};
  CtlBroCreateUI create_{tabs_.page("Create"_t)};
};
