// The cities that a brotherhood holds.
#pragma once

#include "nation/CityLists.h"
#include "nation/CityPages.h"
#include "ui/Panel.h"

// Keeps the list given to about(); cities_ reads it through its callback, with warsFirst() applied
// anew whenever it asks.
class CtlWWBroOccupied : public Panel {
 public:
  explicit CtlWWBroOccupied(UIEngine& u) : Panel(u, "Occupied"_t) {}

  void about(std::vector<std::string> cities) { activeDS_ = std::move(cities); }

 private:
  std::vector<std::string> activeDS_;
  CityPages cities_{this, page.rest(), [this] { return warsFirst(i, activeDS_); }};
};
