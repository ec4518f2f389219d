// A feature as the composition sees it: the object of its rules. It tells the game of itself, so what it needs
// is written in its own folder:
//
//   class ShopRules : public Feature {
//    public:
//     explicit ShopRules(DataEngine& i) : Feature(i, "shop") {}
//     void addPanels(UIEngine& u) override;  // in panels.cpp: u.add<CtlShopUI>();
//     void frame(double dt) override;
//
// These run in the order of the house. An error ends only what that feature was about to do.
#pragma once

#include "core/DataEngine.h"

class UIEngine;

class Feature {
 public:
  Feature(DataEngine& i, const char* title) : name(title), i_(i) { i.features.push_back(this); }
  virtual ~Feature() = default;
  Feature(const Feature&) = delete;

  virtual void addPanels(UIEngine&) {}  // once, before the game starts
  virtual void start() {}               // a player is here, and his data is in step with the server
  virtual void frame(double) {}         // from then on; gets the seconds that have passed

  const char* const name;  // for the log

 protected:
  DataEngine& i_;
};
