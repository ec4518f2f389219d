// The player's reports of one side, the newest first.
#pragma once

#include "battle/CtlReportItem.h"
#include "engine/RowList.h"
#include "ui/Every.h"

class ReportPage : public Piece {
 public:
  ReportPage(Parent parent, Report::Side side);

 private:
  void fill();

  Report::Side side_;
  RowList<CtlReportItem> reports_{this, Place::inside()};
  Every refresh_{this, 3, [this] { fill(); }};
};
