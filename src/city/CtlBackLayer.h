// The city on the screen: the ground, and what stands on it. One building can be chosen, and has its buttons
// open then; one can look for a place.
#pragma once

#include "city/City.h"
#include "city/CtlBuildingPopupButtons.h"
#include "city/CtlPlacing.h"
#include "engine/AnimFootprints.h"
#include "engine/AnimRandomTree.h"
#include "engine/AnimTouchPoint.h"
#include "ui/Landmark.h"

class CtlBackLayer : public Layer {
 public:
  explicit CtlBackLayer(UIEngine& u);

  UIEngine& u;
  DataEngine& i;

  Notice<Point> tapped;  // free ground, where nothing else was meant

  // Lets the player find a place for a new building. `build` gets
  // the place that he has chosen; if it builds nothing, it says why.
  void place(const BuildingKind& kind, Point at, std::function<Building(Point)> build);
  void move(CtlBuildingAnimation& building);
  void select(CtlBuildingAnimation& building);
  void keep() { placing_.yes(); }  // the one that follows the finger, where it is now
  const CtlBuildingAnimation* moving() const { return placing_.building(); }
  Box placing() const;  // on the screen: that one, and its buttons; empty: there is none
  bool hasOpenBar() const { return buttons_.building() || moving(); }

  bool solid() const override { return true; }
  void onRelease(Touch& touch) override;

 protected:
  void onFrame(float dt) override;
  void onHidden() override;
  void draw(Canvas& canvas) override;

 private:
  bool isBusy() const;  // with something that must end before the city answers
  void followRecords();

  Camera view_{ground::whole.h / 2, ground::whole.w / 2};
  std::map<std::string, CtlBuildingAnimation*, std::less<>> standing_;
  bool isComplete_ = false;
  AnimFootprints footprints_{this, ground::whole.size(), "footprint"};
  AnimRandomTree trees_{this, ground::whole.size(), {"tree1", "tree2", "tree3"}};
  Thing chosen_{this, {}, {90, 90}};  // marks the building that has its buttons open
  AnimTouchPoint ripple_{&chosen_};
  Thing greeting_{this, {}, {768, 384}};
  CtlBuildingPopupButtons buttons_{u};
  CtlPlacing placing_{u};
  Landmark ground_{this, "Ground"};
};
