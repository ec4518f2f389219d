// Who fights for a city, and what his points will bring him. The player himself stands first.
#pragma once

#include "engine/RowList.h"
#include "ui/IconAmount.h"
#include "ui/ListRow.h"
#include "ui/PlayerLine.h"

// The members are built in the order they are declared, and each top() takes its strip from what
// room_ has left: hint, titles, then the list with the rest. Moving a declaration moves the piece
// on the screen.
class CityRanking : public Piece {
 public:
  explicit CityRanking(Parent parent);

  // Only stores the id. The rows change at the next fill, so this is to be called before the piece
  // is shown.
  void set(const std::string& ucid) { ucid_ = ucid; }

 protected:
  void onShown() override { fill(); }

 private:
  // Used for the titles as well as for the rows, so that a width changed here changes in both.
  struct Columns {
    explicit Columns(Room room)
        : place(room.left(52)), player(room.left(226)), points(room.left(84)), rewards(room.rest()) {}
    // The order matters: members are initialised as declared, and the cuts run from the left.
    // Rewards must stay last, as it takes what the other three leave.
    Place place, player, points, rewards;
  };

  class CtlWWBattleItem : public ListRow {
   public:
    explicit CtlWWBattleItem(Parent parent) : ListRow(parent) { player_.dashes = true; }
    void set(int place, FieldView fighter, bool isOwn);

   private:
    // Stands before the texts, whose places are read from it.
    Columns columns_{row};
    Text place_{this, {}, columns_.place, look::centred(look::heading)};
    PlayerLine player_{this, columns_.player.middle({0, 56})};
    Text points_{this, {}, columns_.points, look::centred(look::body)};
    Node rewards_{this, columns_.rewards};
    Text nothing_{&rewards_, "- -", Place::inside()};
    std::vector<IconAmount*> goods_;
  };

  void fill();

  std::string ucid_;
  Room room_{Place::inside()};
  Text hint_{this, {}, room_.top(42), look::small};
  Node titles_{this, room_.top(22)};
  Columns columns_{ListRow::room()};
  Text placeTitle_{&titles_, "Rank"_t, columns_.place, look::centred(look::small)},
      playerTitle_{&titles_, "PlayerName"_t, columns_.player, look::small},
      pointsTitle_{&titles_, "KillPoints"_t, columns_.points, look::centred(look::small)},
      rewardsTitle_{&titles_, "Rewards"_t, columns_.rewards, look::small};
  RowList<CtlWWBattleItem> battleList_{this, room_.rest()};
};
