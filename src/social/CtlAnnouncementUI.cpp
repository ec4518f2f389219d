#include "social/CtlAnnouncementUI.h"

#include "social/Announcement.h"

CtlAnnouncementUI::CtlAnnouncementUI(UIEngine& engine) : Panel(engine, {}, {620, 376}) {
  info_.setStyle(look::centred(look::body));
}

void CtlAnnouncementUI::about(std::string message) {
  info_.set(std::move(message));
  float width = page_.place().w;
  info_.place(0, 0, width, std::max(kHeight, info_.wish(width).h));  // a short one stands in the middle
}

void checkAnnouncement(UIEngine& u) {
  if (u.activePopupUI() || u.i.shell.waiting()) return;
  std::string message = takeAnnouncement(u.i);
  if (message.empty()) return;
  u.open<CtlAnnouncementUI>(std::move(message));
}
