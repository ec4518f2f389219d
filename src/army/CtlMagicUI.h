// The spells that the player can cast, and how long each still works.
#pragma once

#include "engine/Button.h"
#include "engine/RowList.h"
#include "ui/ListRow.h"

// Lists the spells in rows that are bound by id, each with its texts, the time left and a button
// to cast it.
class CtlMagicItem : public ListRow {
 public:
  explicit CtlMagicItem(Parent parent) : ListRow(parent, 92) {}

  void bind(const std::string& spell);

 protected:
  void update() override;

 private:
  void activate();

  std::string spell_;
  // The members below take their places from this Room in the order of their declaration, so it
  // must stay above them, and moving one changes the layout.
  Room inside_{Place::inside({10, 6, 12, 6}), 4};
  Image icon_{this, {}, inside_.left({80, 80})};
  Button activate_{this, {}, [this] { activate(); }, inside_.right({170, look::line}), look::yes};
  Text left_{this, {}, inside_.right(190), look::centred(look::heading)};
  Text name_{this, {}, inside_.top(28), look::heading};
  Text desc_{this, {}, inside_.rest(), look::small};
};

class CtlMagicUI : public Piece {
 public:
  explicit CtlMagicUI(Parent parent, Place place = Place::inside());

 private:
  RowList<CtlMagicItem> spells_{this, Place::inside()};
};
