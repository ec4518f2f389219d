// A bank prints money: four hours for a sum that is fixed when the print begins.
#pragma once

#include "city/Building.h"
#include "core/TimedWork.h"

class Bank : public Building {
 public:
  explicit Bank(const Building& building) : Building(building) {}

  static constexpr Value duration = 14'400;  // seconds, before the king's bonus

  Refusal whyNotPrint() const;
  bool print();
  bool isPrinting() const { return kMoneyPrint.isRunning(record()); }
  bool checkHarvest();  // pays a print that is done
};
