// How the brotherhood's wars have ended, the newest first.
#pragma once

#include "brotherhood/BrotherhoodRules.h"
#include "engine/RowList.h"
#include "ui/Countdown.h"
#include "ui/GroupLine.h"
#include "ui/IconAmount.h"
#include "ui/ListRow.h"
#include "ui/StarRow.h"

// One ended war: the result at the left, the opponent above the rewards in the middle, the age at
// the right.
class CtlBroWarReportItem : public ListRow {
 public:
  explicit CtlBroWarReportItem(Parent parent) : ListRow(parent, 84) {}

  void bind(FieldView report);

  // Shared by the rows and the title line of the page, so that a changed width moves the headings
  // along with what stands under them.
  struct Columns {
    explicit Columns(Room room) : result(room.left(190)), time(room.right(120)), details(room.rest()) {}
    // This order decides the initialisation, whatever order the constructor lists. Both sides must
    // be cut off before details takes the rest.
    Place result, time, details;
  };

 private:
  Columns columns_{row};
  Room result_{columns_.result, 0};
  StarRow stars_{this, Room(result_.bottom(38)).left({110, 30})};
  Room told_{result_.rest()};
  Text ending_{this, {}, told_.left(118), look::heading}, points_{this, {}, told_.rest()};
  Room details_{columns_.details, 0};
  GroupLine opponent_{this, details_.top(42)};
  Place rewards_ = details_.rest();
  // Three equal columns. They keep their places when the last one is hidden.
  IconAmount money_{this, good::money.picture, rewards_.column(0, 3).middle({0, 28})},
      material_{this, good::material.picture, rewards_.column(1, 3).middle({0, 28})},
      civRes_{this, good::civilizationRes.picture, rewards_.column(2, 3).middle({0, 28})};
  Countdown age_{this, Countdown::ago, columns_.time, look::small};
};

class CtlBroWarHistoryUI : public Piece {
 public:
  explicit CtlBroWarHistoryUI(Parent parent);

 protected:
  void onShown() override { fill(); }

 private:
  void fill();

  Room inside_;
  Node titles_{this, inside_.top(24)};
  // Cut from the room of a row, not of the page, to line up with the rows below.
  CtlBroWarReportItem::Columns columns_{ListRow::room()};
  Text result_{&titles_, "Result"_t, columns_.result, look::small},
      details_{&titles_, "Details"_t, columns_.details, look::small},
      time_{&titles_, "Time"_t, columns_.time, look::small};
  RowList<CtlBroWarReportItem> reports_{this, inside_.rest()};
};
