// A seat of the council: whose it is, and what his brotherhood has given and gets. It can be vacant.
#pragma once

#include "engine/Image.h"
#include "ui/GroupLine.h"
#include "ui/ListRow.h"

class CtlCouncilRankItem : public ListRow {
 public:
  explicit CtlCouncilRankItem(Parent parent);

  void bindSeat(FieldView seat, Value civPointsOfAll);
  void bindVacancy(Value rank);
  void bindTerm(FieldView seat, Value term);  // who led an earlier council

  struct Columns {
    explicit Columns(Room room)
        : rank(room.left({44, 44})),
          numbers(room.right(268)),
          share(numbers.column(0, 2)),
          buff(numbers.column(1, 2)),
          president(room.right(214)),
          name(room.rest()) {}
    Place rank, numbers, share, buff, president, name;
  };

 private:
  void bind(FieldView seat);

  Columns columns_{row};
  Image rank_{this, {}, columns_.rank};
  GroupLine brotherhood_{this, columns_.name};
  Text name_{this, {}, columns_.name, look::small};  // of a vacant one
  Text president_{this, {}, columns_.president},
      share_{this, {}, columns_.share, look::centred(look::heading)},
      buff_{this, {}, columns_.buff, look::centred(look::heading)},
      term_{this, {}, columns_.numbers, look::centred(look::heading)};
};
