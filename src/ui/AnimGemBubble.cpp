#include "ui/AnimGemBubble.h"

#include "core/Goods.h"
#include "datatree/XSONObject.h"
#include "engine/AnimFadeOut.h"
#include "engine/Image.h"
#include "engine/Look.h"
#include "engine/Text.h"

class AnimGemBubble::Bubble : public Node {
 public:
  explicit Bubble(Parent parent) : Node(parent, {0, 0, 84, 36}) {}

 protected:
  void onFrame(float dt) override {
    constexpr float kSpeed = 30;
    pose.move.y -= kSpeed * dt * platform().clock.scale;
  }

 private:
  Image gem_{this, "iconGem", {0, 0, 36, 36}};
  Text amount_{this, "+1", {42, 0, 42, 36}, look::in(look::gained, look::heading)};
  AnimFadeOut fading_{this, 0.2f, 1.5f, AnimFadeOut::removes};
};

void AnimGemBubble::add1Gem() {
  i.goods.grant(BSONObject(R"({"type":"gem","amount":1})"), "add1Gem");
  rise();
}

void AnimGemBubble::rise() { make<Bubble>(); }
