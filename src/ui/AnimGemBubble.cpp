/*
 * Grants a gem and lets a bubble with picture and amount drift up from a point. Each rise() makes
 * a new Bubble as a child, which moves by itself and is removed by its own fade, so nothing here
 * keeps track of it.
 */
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
  Bubble(Parent parent, const Lot& lot, Point from)
      : Piece(parent, {from.x, from.y, 112, 34}), picture_(this, lot.good->picture, {6, 4, 26, 26}) {
    amount_.set(getSignedNumberText(lot.amount, i.lng));
  }

 protected:
  void onFrame(float dt) override {
    constexpr float kSpeed = 30;
    // The clock's scale counts too: at 2 the bubble climbs 60 a second, at 0 it stands still.
    pose.move.y -= kSpeed * dt * platform().clock.scale;
  }
  void draw(Canvas& canvas) override {
    float height = box().h;
    // The width follows the text: words 20 wide that start at 36 give 66.
    canvas.box({0, 0, amount_.box().x + amount_.measured().w + 10, height}, look::toast, height / 2);
  }

 private:
  Image picture_;
  Text amount_{this, {}, {36, 0, 84, 34}, look::in(look::gained, look::onDark)};
  AnimFadeOut fading_{this, 0.2f, 1.5f, AnimFadeOut::removes};
};

void AnimGemBubble::add1Gem() {
  i.goods.grant(BSONObject(R"({"type":"gem","amount":1})"), "add1Gem");
  rise();
}

void AnimGemBubble::rise(const Lot& lot, Point from) { make<Bubble>(lot, from); }
