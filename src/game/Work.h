// The game's regular work as lists that can be read from top to bottom.
#pragma once

#include "core/DataEngine.h"
#include "core/Interval.h"

class WorkList {
 public:
  struct Row {
    const char* name;
    std::function<void(double dt)> work;
    bool DataEngine::*needs = nullptr;  // the switch that must be on
    Interval every{0};                  // seconds between two runs
  };

  WorkList(DataEngine& i, std::vector<Row> rows) : i_(i), rows_(std::move(rows)) {}

  // An error ends only its row, for this time.
  void run(double dt);

 private:
  DataEngine& i_;
  std::vector<Row> rows_;
};
