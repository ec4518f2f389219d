// What the server and other players have to say: announcements, chat, letters, rankings.
#pragma once

#include "core/Feature.h"

class SocialRules : public Feature {
 public:
  explicit SocialRules(DataEngine& i) : Feature(i, "social") {}
  void addPanels(UIEngine& u) override;
};
