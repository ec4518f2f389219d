// What the server and other players have to say: announcements, chat, letters, rankings.
#pragma once

#include "core/Feature.h"
#include "social/Chat.h"
#include "social/Review.h"
#include "social/Sharing.h"

class SocialRules : public Feature {
 public:
  explicit SocialRules(DataEngine& i) : Feature(i, "social"), chat(i) {}
  void addPanels(UIEngine& u) override;
  void start() override;
  void frame(double) override {
    chat.frame();
    review.frame();
  }

  Chat chat;
  Sharing sharing{i_};
  Review review{i_};
};
