// The red dot that tells of something new, at the corner of what leads there; and what puts it out.
//
//   Badge mail_{&mailButton_, [this] { return i.badges.newMsgReceieved || i.badges.newAttackReport; }};
//
//   Seen mail_{this, i.badges.newMsgReceieved};  // in the panel that shows the mail, or on its page
#pragma once

#include "engine/Node.h"

class Badge : public Node {
 public:
  Badge(Parent parent, std::function<bool()> isLit) : Node(parent), isLit_(std::move(isLit)) {}

  bool lit() const { return lit_; }
  std::string caption() const override { return lit_ ? "!" : ""; }

 protected:
  void onFrame(float dt) override;
  void draw(Canvas& canvas) override;

 private:
  std::function<bool()> isLit_;
  bool lit_ = false;
  float age_ = 0;
};

class Seen : public Node {
 public:
  Seen(Parent parent, bool& flag) : Node(parent), flag_(flag) {}

 protected:
  void onShown() override { flag_ = false; }
  void onFrame(float) override { flag_ = false; }

 private:
  bool& flag_;
};
