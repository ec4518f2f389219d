// The chat of the world, over the map: free, and not counted.
#pragma once

#include "social/ChatView.h"
#include "ui/Panel.h"

class RTSChatUI : public Panel {
 public:
  explicit RTSChatUI(UIEngine& u) : Panel(u, "World"_t) {}

 private:
  ChatView world_{this, chat::map, page.rest()};
};
