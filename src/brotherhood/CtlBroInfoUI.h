// The members' own panel: their hall, their chat, who wants to join them, and whom to avenge.
#pragma once

#include "brotherhood/CtlBroApplicantsUI.h"
#include "brotherhood/CtlBroHallUI.h"
#include "brotherhood/CtlBroWantedUI.h"
#include "brotherhood/MemberPanel.h"
#include "social/ChatView.h"
#include "ui/Badge.h"
#include "ui/TabView.h"

class CtlBroInfoUI : public MemberPanel {
 public:
  explicit CtlBroInfoUI(UIEngine& u) : MemberPanel(u, "BtnBrotherhood"_t) {}

 protected:
  void onHidden() override { tabs_.choose("Hall"); }  // it opens there

 private:
  TabView tabs_{this, page.rest()};
  CtlBroHallUI hall_{tabs_.page("Hall"_t)};
  ChatView chat_{tabs_.page("Chat"_t), chat::brotherhood};
  CtlBroApplicantsUI applicants_{tabs_.page("Applicants"_t)};
  CtlBroWantedUI wanted_{tabs_.page("Revenge"_t)};
  Badge newChat_{tabs_.tab("Chat"), [this] { return i.badges.newBroChatReceived; }};
  Badge newApplicant_{tabs_.tab("Applicants"), [this] { return i.badges.newBroApplicant && isOfficer(i); }};
  Seen chatSeen_{chat_, i.badges.newBroChatReceived}, applicantsSeen_{applicants_, i.badges.newBroApplicant};
};
