// Who has robbed a member and is wanted for it, the newest first. Whoever avenges him gets coins.
#pragma once

#include "brotherhood/BrotherhoodRules.h"
#include "engine/Button.h"
#include "engine/RowList.h"
#include "ui/Countdown.h"
#include "ui/ListRow.h"
#include "ui/PlayerLine.h"

// One wanted attacker. The revenge button shows until the entry is marked as avenged, then the
// avenger's name takes its place.
class CtlBroWantedItem : public ListRow {
 public:
  explicit CtlBroWantedItem(Parent parent) : ListRow(parent, 76) { attacker_.dashes = true; }

  void bind(FieldView entry);

 protected:
  void update() override;

 private:
  void broRevengeRequest();

  // Copies, since the button is pressed long after bind has returned.
  std::string urid_, targetUUID_;
  // Members are initialised in the order they are declared, and each cuts its piece from row.
  // Moving one changes the layout, and defender_ must stay last to get the rest.
  Place acts_ = row.right(190);
  Button revenge_{this, "BtnRevenge"_t, [this] { broRevengeRequest(); }, acts_.middle({0, look::touch}),
                  look::danger};
  Text avenged_{this, {}, acts_, look::centred(look::in(look::danger, look::small))};
  Countdown age_{this, Countdown::ago, row.right(110), look::small};
  PlayerLine attacker_{this, row.left(330)};
  Text defender_{this, {}, row.rest(), look::small};
};

class CtlBroWantedUI : public Piece {
 public:
  explicit CtlBroWantedUI(Parent parent);

 protected:
  void onShown() override { fill(); }

 private:
  void fill();

  RowList<CtlBroWantedItem> wantedList_{this, Place::inside()};
};
