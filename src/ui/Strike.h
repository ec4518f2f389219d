// A strike from the air: a plane comes in over the edge of the picture and looses a missile, the target
// bursts, and the ground shakes. It plays by itself, ends by itself, and leaves everything as it was.
//
//   layer.make<Strike>(std::vector{&ground, &houses}, target, Strike::Arms{.explosion = "greenAura"});
#pragma once

#include "engine/Bezier.h"
#include "engine/World.h"

class Strike : public Node {
 public:
  struct Arms {
    std::string plane = "strikePlane", missile = "strikeMissile", explosion = "redBlast";
  };
  // Hangs below the shown layer in which it is seen; the
  // target is a place there. The cameras are those that shake.
  Strike(Parent parent, std::vector<Camera*> shaken, Point target, Arms arms);

 protected:
  void onFrame(float dt) override;
  void onHidden() override;
  void draw(Canvas& canvas) override;

 private:
  struct Flight {
    Point at;
    float heading;
  };
  Flight planeAt(float age) const;
  void fly(float dt);
  void fall();
  void burst(float dt);
  void explode(Point at, float size, float seconds);
  bool shakes() const;
  void shake();
  void slowDown(float dt);

  Layer& layer_;
  const Box screen_;
  const std::vector<Camera*> shaken_;
  const Point target_;
  const bool isAura_;  // it does no harm
  const std::string explosion_;
  const float unit_;  // of the world, for one of the screen
  Bezier way_;
  Thing missile_, plane_;

  float age_ = 0, slowed_ = 0, unseen_ = 0;  // seconds
  int blasts_ = 0;                           // that have been
  float nextBlast_ = 0;
};
