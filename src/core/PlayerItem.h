// What lies on the inventory's last page: boosts for units, boxes, cards. The server's settings describe them.
//
//   PlayerItem item(i, "allAtk1Day");
//   title.set(item.title());
#pragma once

#include "core/Chest.h"
#include "core/DataEngine.h"

class PlayerItem {
 public:
  enum Kind { none, unitBuff, treasureBox, shadowCard };  // none: the settings don't know it

  PlayerItem(const DataEngine& i, std::string_view id);

  const std::string id;
  Kind kind() const;
  std::string title() const;    // "All units Boost"
  std::string picture() const;  // of the units that are boosted,
  std::string sign() const;     // and of what it raises
  const Chest& box() const;     // what is in it, if it is one

  // --- Of a boost
  std::string subType() const { return row_["subType"].str(); }  // "health" or "atk"; of a box what it is for
  std::string scope() const;                                     // whom it boosts, as a player reads it
  Value percent() const { return row_["buffEffect"].GetNumber(); }
  Value seconds() const { return row_["time"].GetNumber(); }

 private:
  bool forAll() const { return row_["scope"] == "all"; }

  const DataEngine& i_;
  const FieldView row_;
};
