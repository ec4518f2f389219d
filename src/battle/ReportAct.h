// What can be done on the page of a report, besides reading it. Each has a button there:
//
//   i.battle.add(kBroWanted);  // once, in the constructor of its rules
#pragma once

#include "battle/Report.h"

struct ReportAct {
  std::string_view caption;  // a text
  bool (*isOffered)(const DataEngine& i, const Report& report);
  Refusal (*act)(DataEngine& i, const Report& report);
};
