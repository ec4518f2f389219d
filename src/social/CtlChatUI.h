// The chats of the world, of the player's nation and of his brotherhood.
#pragma once

#include "social/ChatView.h"
#include "ui/Badge.h"
#include "ui/Panel.h"
#include "ui/TabView.h"

class CtlChatUI : public Panel {
 public:
  explicit CtlChatUI(UIEngine& u) : Panel(u, "Chat"_t) {}

 protected:
  // Starts with the world chat each time the panel is shown, whichever tab was chosen last.
  void onShown() override { tabs_.choose("World"); }

 private:
  // Declared before the chats and the badge, because they are built on its pages and tabs and
  // members are initialised in the order of declaration.
  TabView tabs_{this, page.rest()};
  ChatView world_{tabs_.page("World"_t), chat::world}, nation_{tabs_.page("Nation"_t), chat::nation},
      brotherhood_{tabs_.page("Brotherhood"_t), chat::brotherhood};
  // The badge on the tab and brotherhoodSeen_ below work on the same flag, so they have to be
  // changed together.
  Badge newBrotherhoodChat_{tabs_.tab("Brotherhood"), [this] { return i.badges.newBroChatReceived; }};
  Seen brotherhoodSeen_{brotherhood_, i.badges.newBroChatReceived};
};
