#include "social/CtlAnnouncementUI.h"

#include "social/Announcement.h"

namespace {
constexpr Size kSize{620, 376};
}

CtlAnnouncementUI::CtlAnnouncementUI(UIEngine& engine) : Panel(engine, {}, kSize) {
  info_.setStyle(look::centred(look::body));
}

void CtlAnnouncementUI::about(std::string message) {
  info_.set(std::move(message));
  constexpr float kLeast = 80;  // a short one stands in the middle
  const float height = std::max(kLeast, info_.wish(scroll_.place().w).h);
  info_.place(0, 0, 0, height);
  setHeight(std::min(kSize.h, 2 * edge + height + look::gap + look::line));
}

void checkAnnouncement(UIEngine& u) {
  if (u.activePopupUI() || u.i.shell.waiting()) return;
  std::string message = takeAnnouncement(u.i);
  if (message.empty()) return;
  u.open<CtlAnnouncementUI>(std::move(message));
}
