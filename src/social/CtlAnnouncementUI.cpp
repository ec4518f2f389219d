/*
 * Opens the announcement panel when nothing is in its way and there is a text to show.
 */
#include "social/CtlAnnouncementUI.h"

#include "social/Announcement.h"

void checkAnnouncement(UIEngine& u) {
  // This must come before takeAnnouncement, which records the version as seen: a text taken behind
  // another popup would be lost.
  if (u.activePopupUI() || u.i.shell.waiting()) return;
  std::string message = takeAnnouncement(u.i);
  if (message.empty()) return;
  u.open<CtlAnnouncementUI>(std::move(message));
}
