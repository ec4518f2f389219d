// Marks what is to be seen at once, wherever it comes from: the seconds of a chest, what the guide says and shows, a
// message, what has opened. None of it lies over another: what comes later in this order finds itself a free place.
//
//   ToBeRead seconds_{&left_, ToBeRead::seconds};
#pragma once

#include "ui/Landmark.h"

class ToBeRead : public Landmark {
 public:
  enum Order { seconds, guide, opened, counters, toast, gains };
  // Its head may be covered: the title of a panel.
  ToBeRead(Parent parent, Order order, float head = 0) : Landmark(parent), order_(order), head_(head) {}

  // The top of the nearest free place for this box of the screen, above or below it. Nothing: there is none.
  static std::optional<float> freeTop(const UIEngine& u, Box wanted, Order order);

 private:
  Box taken() const;

  const Order order_;
  const float head_;
};
