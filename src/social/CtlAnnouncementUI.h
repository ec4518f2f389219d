// What the server has to say to everybody. Each announcement is shown once to those for whom it is.
#pragma once

#include "engine/ScrollView.h"
#include "ui/Panel.h"

class CtlAnnouncementUI : public Panel {
 public:
  explicit CtlAnnouncementUI(UIEngine& u);

  void about(std::string message);

 private:
  Button ok_{this, "Sure"_t, [this] { u.unsetPopupUI(); }, page.bottom({220, look::line}), look::yes};
  ScrollView scroll_{this, page.rest()};
  Text info_{&scroll_.content, ""};
};

// Opens it when there is something new, the player has the time for it and nothing else is open.
void checkAnnouncement(UIEngine& u);
