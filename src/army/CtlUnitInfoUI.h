// What the player's units are worth, and what items add to that.
#pragma once

#include "engine/RowList.h"
#include "ui/IconAmount.h"
#include "ui/UnitCard.h"
#include "ui/UnitSheet.h"

class CtlUnitInfoUI : public Piece {
 public:
  explicit CtlUnitInfoUI(Parent parent) : Piece(parent, Place::inside()) {}

 protected:
  void update() override;

 private:
  // What items add to a type's attack or health, and for how long.
  struct ItemBuff : Piece {
    ItemBuff(Parent parent, std::string_view attribute, std::string_view icon);
    void update() override;
    std::string_view type, attribute;
    Room room{Place::inside({8, 0, 8, 0})};
    Image icon;
    Text percent{this, {}, room.left(76)}, left{this, {}, room.rest(), look::small};
  };
  // One for each type. Of a locked one it only says when it comes.
  struct Card : Stack {
    explicit Card(Parent parent) : Stack(parent, Stack::down, {}, 2, {0, 0, 0, 6}) { sheet.namesType = true; }
    void bind(DataEngine& i, std::string_view type);
    UnitSheet sheet{this};
    UnitCard locked{this, {0, 0, 0, UnitCard::size.h}};
    Stack buffs{this, Stack::across, {0, 0, 0, 30}};
    Text caption{buffs, "UnitItemBuff"_t, {0, 0, 150, 0}, look::small};
    ItemBuff atk{buffs, "Atk", "IconDamage"}, health{buffs, "Health", "IconHitpoint"};
  };

  RowList<Card> cards_{this, Place::inside()};
};
