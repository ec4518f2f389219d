// The time in which nobody played: the buildings pay for it, once.
#pragma once

#include "core/DataEngine.h"

class TimeService {
 public:
  explicit TimeService(DataEngine& i) : i_(i) {}

  // Another player, or his newer data, are to come: his absence is still to be paid.
  void restart() { offlineFinished_ = false; }
  void updateOfflineIncome();
  // Notes until when the player has been paid. Goes into every save, so that amounts and time fit together.
  void update();
  // To the server's time. Where it is far ahead, the device was asleep with the game left open: an absence too.
  void setClock(Value serverTime);
  // Once a day: brings back what the last three battles have cost.
  void timeMachine();

 private:
  DataEngine& i_;
  bool offlineFinished_ = false;
};
