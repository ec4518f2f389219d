// Finds the next press on the way to a landmark: first what takes away what lies over it, then its tab, then the
// widget itself. Lists scroll there by themselves.
#pragma once

#include "core/BuildingKind.h"
#include "engine/World.h"
#include "ui/Landmark.h"
#include "ui/UIEngine.h"

struct Way {
  Node* widget = nullptr;        // what takes the press; none: there is nothing to press now
  Box box = {};                  // of it that is shown, on the screen
  bool isThere = false;          // it is the place itself
  std::optional<Point> to = {};  // where it is to be dragged
};

class WayFinder {
 public:
  explicit WayFinder(UIEngine& u) : u_(u) {}

  bool sees(std::string_view landmark) const;     // also behind a tab
  bool reaches(std::string_view landmark) const;  // with a press
  Way to(std::string_view landmark, const BuildingKind* kind, bool drags);
  static bool isIn(const Node& whole, const Node* node);

 private:
  struct Place {
    Node* widget = nullptr;
    Node* tab = nullptr;  // which has to be pressed first
  };
  Place find(std::string_view landmark) const;
  const WayOut* wayOut(const Node* from) const;
  Way groundFor(const BuildingKind& kind);
  bool fits(const Layer& ground, const BuildingKind& kind, Point at) const;
  Way dragged(Thing& building) const;

  UIEngine& u_;
  std::optional<Point> spot_;  // the ground that was shown last
};
