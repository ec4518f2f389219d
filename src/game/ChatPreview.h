// Shows on the main screen what is said to the whole world, each message for a moment.
#pragma once

#include "core/DataEngine.h"
#include "engine/Image.h"
#include "engine/Text.h"

class ChatPreview : public Node {
 public:
  ChatPreview(Parent parent, DataEngine& i);

 protected:
  void onFrame(float dt) override;
  void draw(Canvas& canvas) override;

 private:
  void next();

  std::deque<BSONObject> queue_;  // the first is shown
  float timer_ = 0;

  Image nation_{this, "", {10, 10, 36, 24}};
  Text name_{this, "", {56, 4, 364, 20}}, content_{this, "", {56, 22, 364, 20}};
};
