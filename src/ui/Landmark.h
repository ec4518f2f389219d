// Gives the widget on which it lies a name, by which somebody can lead the player to it. Nothing is seen of it.
//
//   Landmark guide_{&build_, "BtnBuild"};
//
// Rows name themselves anew when they are bound. `u.landmarks` holds all that there are.
#pragma once

#include "engine/Node.h"

class UIEngine;

class Landmark : public Node {
 public:
  explicit Landmark(Parent parent, std::string itsName = {});
  ~Landmark() override;

  std::string name;
  Node& widget() const { return *parent(); }

 private:
  UIEngine& u_;
};

// The press that takes away what has opened: its ×, its "No". One that lies on the whole of it says that a press
// beside it does.
class WayOut : public Landmark {
 public:
  WayOut(Parent parent, const Node& itsWhole) : Landmark(parent), whole(itsWhole) {}

  const Node& whole;
};
