/*
 * Hands the five social panels to the UI engine, in the order announcement, translation, chat,
 * rank and share.
 */
#include "social/CtlAnnouncementUI.h"
#include "social/CtlChatUI.h"
#include "social/CtlRankUI.h"
#include "social/CtlShareUI.h"
#include "social/CtlTranslationUI.h"
#include "social/SocialRules.h"

void SocialRules::addPanels(UIEngine& u) {
  u.add<CtlAnnouncementUI>();
  u.add<CtlTranslationUI>();
  u.add<CtlChatUI>();
  u.add<CtlRankUI>();
  u.add<CtlShareUI>();
}
