// Tells the server at once what was spent, and what it has bought. The key of
// a spending makes that it counts once, however often the server hears of it.
#pragma once

#include "datatree/BSONObject.h"

class Reporter {
 public:
  virtual ~Reporter() = default;
  virtual void updateGem(std::string syncKey, Value usedGem) = 0;
  virtual void uploadSyncData(std::string syncKey, BSONObject reduceData) = 0;
  virtual void updateVIPPoints() = 0;  // how many there are now
};
