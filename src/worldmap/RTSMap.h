// The real-time map on the screen: the arena that the player has entered, with its places and all marches.
//
//   map.locationPressed.connect([&](const std::string& id) { menus.open(id); });
//   Point at = map.toScreen(map.location(id)->at);  // where it is now, for what follows it
#pragma once

#include "core/Notice.h"
#include "ui/UIEngine.h"
#include "worldmap/CtlRTSZoom.h"
#include "worldmap/RTSLocation.h"
#include "worldmap/RTSMarchLines.h"

class RTSMap : public Layer {
 public:
  explicit RTSMap(UIEngine& u);

  Notice<const std::string&> locationPressed;  // its id; empty: free ground, where menus close
  const RTSLocation* location(std::string_view id) const;
  const RTSMarchLines& lines() const { return lines_; }

  bool solid() const override { return true; }
  bool wantsDrag(Point) const override { return true; }
  bool onWheel(Point steps) override;
  void onRelease(Touch& touch) override;

 protected:
  void onShown() override;
  void onHidden() override;
  void onFrame(float dt) override;

 private:
  void refreshUI(const std::string& locationID);  // empty: everything
  void refreshAll();
  void look(float dt);                       // as fingers and keys want it
  void follow();                             // the places, also those that are seen for the first time
  void ring(const std::string& locationID);  // around this place alone
  void strike(const RTSLocation& target);

  UIEngine& u_;
  CtlRTSZoom zoom_;
  Layer& ground_;
  Layer& sky_;
  RTSMarchLines lines_;
  std::map<std::string, RTSLocation*, std::less<>> locations_;
  bool hasNames_ = false;  // of the cities: they are read after the start
  Ref<Node> strike_;
};
