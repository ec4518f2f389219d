// What the president tells all members.
#pragma once

#include "brotherhood/MemberPanel.h"
#include "ui/CensoredField.h"

class CtlBroAnnounceUI : public MemberPanel {
 public:
  explicit CtlBroAnnounceUI(UIEngine& u) : MemberPanel(u, "BtnAnnounce"_t, {620, 320}) {
    announcement_.manyLines = true;
  }

 private:
  void doAnnounce() {
    std::string announcement = announcement_.value();
    // A refusal leaves text and panel as they are, so that he can mend it.
    if (u.refused(i.brotherhood.announce(announcement))) return;
    announcement_.set("");
    u.unsetPopupUI();
  }

  // Members are made in the order they stand: the button takes the bottom first, then the field
  // gets the rest.
  Button announce_{this, "BtnAnnounce"_t, [this] { doAnnounce(); }, page.bottom({240, look::line}),
                   look::yes};
  CensoredField announcement_{this, "AnnounceHint"_t, page.rest(), BrotherhoodRules::kLongestAnnouncement,
                              "MsgMax100"_t};
};
