// Who waits on the field of a war for an opponent, and what battles there were.
#pragma once

#include "engine/RowList.h"
#include "ui/Countdown.h"
#include "ui/ListRow.h"
#include "ui/PlayerLine.h"
#include "ui/UnitTile.h"

// Of an army at a city. Those whose stars nobody has told have five.
UnitCard::Shown readSoldiers(std::string_view type, FieldView record);

class CityHistory : public Piece {
 public:
  explicit CityHistory(Parent parent);

  void set(const std::string& ucid) { ucid_ = ucid; }

 protected:
  void onShown() override { fill(); }

 private:
  // An army, whose it is, and how it fares. A garrison is nobody's.
  class ArmyLine : public Piece {
   public:
    ArmyLine(Parent parent, Place place) : Piece(parent, place) {}
    void set(FieldView player, FieldView units, Words fate);

   private:
    Room room_{Place::inside()};
    Stack units_{this, Stack::across, room_.right(6 * (UnitTile::size.w + 4)), 4};
    Text fate_{this, {}, room_.top(30), look::heading};
    PlayerLine player_{this, room_.top(52)};
    std::vector<UnitTile*> tiles_;
  };

  class Row : public ListRow {
   public:
    explicit Row(Parent parent) : ListRow(parent) {}
    void setWaiting(FieldView army);
    void setBattle(FieldView battle);

   private:
    static constexpr float line = UnitTile::size.h + 6;
    Words fate(bool isWon) const;
    ArmyLine attacker_{this, {12, 6, 828, UnitTile::size.h}},
        defender_{this, {12, 6 + line, 828, UnitTile::size.h}};
    Countdown time_{this, Countdown::ago, {12, 94, 220, 24}, look::small};
  };

  void fill();

  std::string ucid_;
  RowList<Row> rows_{this, Place::inside()};
};
