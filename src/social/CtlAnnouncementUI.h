// What the server has to say to everybody. Each announcement is shown once to those for whom it is.
#pragma once

#include "engine/ScrollView.h"
#include "ui/Panel.h"

class CtlAnnouncementUI : public Panel {
 public:
  explicit CtlAnnouncementUI(UIEngine& u);

  void about(std::string message);

 private:
  static constexpr float kHeight = 248;
  ScrollView page_{this, {28, 28, 564, kHeight}};
  Text info_{&page_.content, ""};
  Button ok_{this, "Sure"_t, [this] { u.unsetPopupUI(); }, {200, 292, 220, look::line}, look::yes};
};

// Opens it when there is something new, the player has the time for it and nothing else is open.
void checkAnnouncement(UIEngine& u);
