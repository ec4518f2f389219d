// How long some work still takes, and what it costs not to wait.
#pragma once

#include "engine/Button.h"
#include "ui/Countdown.h"

class WorkLeft : public Piece {
 public:
  WorkLeft(Parent parent, Place place, Button::Action finish);

  void until(Value moment);

 private:
  std::string price() const;

  Value moment_ = 0;
  Room inside_;
  Button finish_;
  Countdown left_{this, Countdown::clock, inside_.rest(), look::centred(look::heading)};
};
