// A building as it is seen in the city, and how it answers the finger. What it is and does is in `Building`.
#pragma once

#include "city/BuildingStrips.h"
#include "engine/Image.h"
#include "engine/Motion.h"
#include "ui/Badge.h"
#include "ui/KEBParticleSpark.h"
#include "ui/Landmark.h"

class CtlBackLayer;

class CtlBuildingAnimation : public Thing {
 public:
  // Without an id it is not built yet: the player looks for its place.
  CtlBuildingAnimation(CtlBackLayer& city, const BuildingKind& kind, Point at, std::string id = {});

  const BuildingKind& kind;
  std::string id;
  Building building() const;

  bool isMoving() const;     // it follows the finger
  bool isColliding() const;  // and can't stay where it is; or it is what stands in the way

  void sparkle();  // it has a new level

  bool solid() const override { return true; }
  std::string caption() const override;
  void onPress(Touch& touch) override;
  void onDrag(Touch& touch) override;
  void onRelease(Touch& touch) override;
  void onCancel(Touch&) override { held_.reset(); }

 protected:
  void onHidden() override { held_.reset(); }
  void onFrame(float dt) override;
  Box boxNow() const override;
  void arrange() override;
  void draw(Canvas& canvas) override;

 private:
  // Before the scaffolding a hammer strikes, and dust flies.
  class Site : public Node {
   public:
    explicit Site(Parent parent);

   private:
    Image dust_{this, "Falldown", {26, 4, 40, 40}}, hammer_{this, "Building", {0, 0, 38, 38}};
    Motion flying_{&dust_}, striking_{&hammer_};
  };

  float unit() const;  // of the screen for one of the ground

  CtlBackLayer& city_;
  std::optional<float> held_;  // seconds that a finger has been on it
  Point grip_;                 // where, from its middle
  float sincePress_ = 1;
  BuildingStrips strips_;
  Site site_{this};
  KEBParticleSpark sparks_{this, Place::inside()};
  Badge news_;  // of the brotherhood, on the foreign ministry
  Landmark name_{this, std::string(kind.name)}, astray_{this};
};
