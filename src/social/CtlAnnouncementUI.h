// What the server has to say to everybody. Each announcement is shown once to those for whom it is.
#pragma once

#include "ui/LongText.h"
#include "ui/Panel.h"

class CtlAnnouncementUI : public Panel {
 public:
  explicit CtlAnnouncementUI(UIEngine& u) : Panel(u, {}, {620, 376}) {}

  void about(std::string message) { info_.set(std::move(message)); }

 protected:
  void update() override { setHeight(std::min(full.h, info_.wish(info_.box().w).h + look::line + 6 * edge)); }

 private:
  Button ok_{this, "Sure"_t, [this] { u.unsetPopupUI(); }, page.bottom({220, look::line}), look::yes};
  LongText info_{this, page.rest()};
  Landmark news_{this, "News"};
};

// Opens it when there is something new, the player has the time for it and nothing else is open.
void checkAnnouncement(UIEngine& u);
