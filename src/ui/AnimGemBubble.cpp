#include "ui/AnimGemBubble.h"

#include "core/Format.h"
#include "core/Goods.h"
#include "datatree/XSONObject.h"
#include "engine/AnimFadeOut.h"
#include "engine/Image.h"
#include "engine/Look.h"
#include "engine/Text.h"

class AnimGemBubble::Bubble : public Piece {
 public:
  Bubble(Parent parent, Value gems) : Piece(parent, {0, 0, 124, 36}) {
    amount_.set(getSignedNumberText(gems, i.lng));
  }

 protected:
  void onFrame(float dt) override {
    constexpr float kSpeed = 30;
    pose.move.y -= kSpeed * dt * platform().clock.scale;
  }
  void draw(Canvas& canvas) override {
    float height = box().h;
    canvas.box({0, 0, amount_.box().x + amount_.measured().w + height / 2, height}, look::toast, height / 2);
  }

 private:
  Image gem_{this, "iconGem", {6, 4, 28, 28}};
  Text amount_{this, {}, {40, 0, 84, 36}, look::in(look::gained, look::heading)};
  AnimFadeOut fading_{this, 0.2f, 1.5f, AnimFadeOut::removes};
};

void AnimGemBubble::add1Gem() {
  i.goods.grant(BSONObject(R"({"type":"gem","amount":1})"), "add1Gem");
  rise();
}

void AnimGemBubble::rise(Value gems) { make<Bubble>(gems); }
