// A bank prints money: four hours for a sum that is fixed when the print begins.
#pragma once

#include "city/Building.h"
#include "core/TimedWork.h"

class Bank : public Building {
 public:
  explicit Bank(const Building& building) : Building(building) {}

  static constexpr Value duration = 14'400;  // seconds, before the king's bonus

  bool print();  // false: it prints already, or is still being built
  bool isPrinting() const { return kMoneyPrint.isRunning(record()); }
  bool checkHarvest();  // pays a print that is done
};
