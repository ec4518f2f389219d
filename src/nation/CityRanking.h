// Who fights for a city, and what his points will bring him. The player himself stands first.
#pragma once

#include "engine/RowList.h"
#include "ui/Every.h"
#include "ui/IconAmount.h"
#include "ui/ListRow.h"
#include "ui/PlayerLine.h"

class CityRanking : public Piece {
 public:
  explicit CityRanking(Parent parent);

  void set(const std::string& ucid) { ucid_ = ucid; }

 private:
  class CtlWWBattleItem : public ListRow {
   public:
    using ListRow::ListRow;
    void set(int place, FieldView fighter, bool isOwn);

   private:
    Text place_{this, {}, row.left(40), look::centred(look::heading)};
    PlayerLine player_{this, row.left({200, 56})};
    Text points_{this, {}, row.left(84), look::centred(look::body)};
    Node rewards_{this, row.rest()};
    std::vector<IconAmount*> goods_;
  };

  void fill();

  std::string ucid_;
  Room room_{Place::inside()};
  Text hint_{this, {}, room_.top(44), look::small};
  RowList<CtlWWBattleItem> battleList_{this, room_.rest()};
  Every refresh_{this, 1, [this] { fill(); }};
};
