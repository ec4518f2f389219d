#include "social/panels.h"

#include "social/CtlAnnouncementUI.h"
#include "social/CtlTranslationUI.h"

void addSocialPanels(UIEngine& u) {
  u.add<CtlAnnouncementUI>();
  u.add<CtlTranslationUI>();
}
