// Who wants to become a member. Officers accept or decline.
#pragma once

#include "brotherhood/BrotherhoodRules.h"
#include "engine/Button.h"
#include "engine/RowList.h"
#include "ui/IconAmount.h"
#include "ui/ListRow.h"
#include "ui/PlayerLine.h"

class CtlBroApplicantItem : public ListRow {
 public:
  explicit CtlBroApplicantItem(Parent parent) : ListRow(parent) {}

  void bind(FieldView applicant);

  // Divides the width of a row. The rows and the titles above them both use it, which keeps them
  // in line.
  struct Columns {
    explicit Columns(Room room)
        : decline(room.right({150, look::touch})),
          accept(room.right({150, look::touch})),
          honor(room.right(110)),
          lv(room.right(110)),
          player(room.rest()) {}
    // The order here is the order of cutting, whatever the constructor's list says: decline stands
    // at the far right, and player must stay last, as it takes what remains.
    Place decline, accept, honor, lv, player;
  };

 protected:
  void update() override;

 private:
  std::string applicantID_;
  // Must stand before the buttons and texts, which take their places from it while they are made.
  Columns columns_{row};
  Button decline_{this, "BtnDecline"_t, [this] { u.refused(i.brotherhood.decline(applicantID_)); },
                  columns_.decline, look::danger};
  Button accept_{this, "BtnAccept"_t, [this] { u.refused(i.brotherhood.accept(applicantID_)); },
                 columns_.accept, look::yes};
  IconAmount honor_{this, "Honor", columns_.honor.middle({0, 30})};
  IconAmount lv_{this, "Lv", columns_.lv.middle({0, 30})};
  PlayerLine player_{this, columns_.player};
};

class CtlBroApplicantsUI : public Piece {
 public:
  explicit CtlBroApplicantsUI(Parent parent);

 protected:
  // A change is told only once, so a list made later would miss it; filling when shown makes up
  // for that.
  void onShown() override { fill(); }

 private:
  void fill();

  Room inside_;
  Node titles_{this, inside_.top(24)};
  // Made from the room of a row, not from inside_, so that the titles stand over the rows' own
  // columns.
  CtlBroApplicantItem::Columns columns_{ListRow::room()};
  Text nameTitle_{&titles_, "Name"_t, columns_.player, look::small},
      lvTitle_{&titles_, "Lv.", columns_.lv, look::small},
      honorTitle_{&titles_, "Honor"_t, columns_.honor, look::small};
  RowList<CtlBroApplicantItem> applicantsList_{this, inside_.rest()};
};
