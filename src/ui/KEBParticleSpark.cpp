/*
 * Lets short showers of sparks fly inside a node: burst() makes a Spark child, which picks its
 * particles at random once, ages frame by frame and destroys itself when its time is up. A press
 * makes a burst at the touched point and then calls pressed, if that is set.
 */
#include "ui/KEBParticleSpark.h"

#include "engine/Look.h"
#include "engine/Platform.h"

class KEBParticleSpark::Spark : public Node {
 public:
  Spark(Parent parent, Point from) : Node(parent, {from.x, from.y, 1, 1}) {
    Random& random = platform().random;
    for (Particle& one : particles_) {
      auto angle = static_cast<float>(random.within(0, 6.283)),
           speed = static_cast<float>(random.within(60, 260));
      one = {{std::cos(angle) * speed, std::sin(angle) * speed - 90},
             static_cast<float>(random.within(2, 5))};
    }
  }

 protected:
  void onFrame(float dt) override {
    // draw() takes age_ itself as the share of life gone, for colour and fading, which fits only
    // while this is 1.
    constexpr float kLives = 1;
    if ((age_ += dt) >= kLives) destroy();
  }
  void draw(Canvas& canvas) override {
    constexpr float kFall = 420;
    for (const Particle& one : particles_) {
      // The place follows from age alone: a speed of (100, -90) at age 0.5 gives (50, -45 + 52.5),
      // so (50, 7.5).
      Point at = one.speed * age_ + Point{0, kFall * age_ * age_ / 2};
      Colour colour = Colour::rgb(0xfff3b0).towards(Colour::rgb(0xe0481c), age_);
      canvas.disc(at, one.size * 2.2f, colour.faded(0.25f * (1 - age_)));
      canvas.disc(at, one.size * (1 - 0.6f * age_), colour.faded(1 - age_));
    }
  }

 private:
  struct Particle {
    Point speed;
    float size = 0;
  };
  std::array<Particle, 26> particles_;
  float age_ = 0;
};

void KEBParticleSpark::burst(Point at) { make<Spark>(at); }

void KEBParticleSpark::onPress(Touch& touch) {
  burst(toLocal(touch.at));
  if (pressed) pressed();
}
