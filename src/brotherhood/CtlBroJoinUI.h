// Brotherhoods that a player can join. He finds one by a part of its name, and an officer there accepts him.
#pragma once

#include "brotherhood/BrotherhoodRules.h"
#include "engine/Button.h"
#include "engine/RowList.h"
#include "ui/BrotherhoodView.h"
#include "ui/CensoredField.h"
#include "ui/Every.h"
#include "ui/ListRow.h"

// One brotherhood with its button to apply. The action uses ubid_ at the press, so it follows the
// last bind().
class CtlBroJoinItem : public ListRow {
 public:
  explicit CtlBroJoinItem(Parent parent);

  void bind(FieldView brotherhood);

  struct Columns {
    explicit Columns(Room room)
        : join(room.right({140, look::touch})),
          members(room.right(90)),
          leader(room.right(170)),
          name(room.rest()) {}
    // The declaration order is the order of the cuts: join, members and leader take 140, 90 and
    // 170 from the right, so of 900 the name keeps 500, gaps aside.
    Place join, members, leader, name;
  };

 protected:
  void update() override;

 private:
  std::string ubid_;
  Button join_{this, "Join"_t, {}, {}, look::yes};
  Text members_{this, {}, {}, look::centred(look::body)};
  Text leader_{this};
  BrotherhoodView brotherhood_{this};
};

class CtlBroJoinUI : public Piece {
 public:
  explicit CtlBroJoinUI(Parent parent);

 protected:
  // Each opening lets again_ ask for a fresh list; the old rows aren't cleared here.
  void onShown() override { isListed_ = false; }

 private:
  Routine brotherhoodGetList();
  Routine doSearch();
  void fill(FieldView answer);

  Room inside_;
  Room find_ = inside_.top(look::touch);
  Button search_{this, "BtnSearch"_t, [this] { start(doSearch()); }, find_.right(160)};
  CensoredField name_{this, "BroSearchHint"_t, find_.rest()};
  Node titles_{this, inside_.top(24)};
  CtlBroJoinItem::Columns columns_{ListRow::room()};
  Text allianceTitle_{&titles_, "Brotherhood"_t, columns_.name, look::small},
      leaderTitle_{&titles_, "BroLeader"_t, columns_.leader, look::small},
      memberTitle_{&titles_, "BroMemberNr"_t, columns_.members, look::centred(look::small)};
  RowList<CtlBroJoinItem> brotherhoods_{this, inside_.rest()};
  bool isListed_ = false;  // since it was opened
  // Asks until an answer has been listed, then does nothing until the next opening. A search that
  // succeeds counts too, so its result isn't followed by a new request from here.
  Every again_{this, 30, [this] {
                 if (!isListed_) start(brotherhoodGetList());
               }};
};
