// Where the player stands in the arena, whom he can attack there, and the chest that his place pays into.
#pragma once

#include "battle/BattleRules.h"
#include "core/Chest.h"
#include "engine/Button.h"
#include "engine/RowList.h"
#include "ui/Countdown.h"
#include "ui/ListRow.h"
#include "ui/PlayerLine.h"
#include "ui/PriceButton.h"
#include "ui/Shaking.h"

// Lays the arena out in two parts: a column of 236 at the left for rank, chances, chest and search
// button, and the opponents' rows in what remains. The members' initializers cut up this room one
// after the other, so the order of declaration is the layout too: moving a member moves it on the
// screen.
class ArenaPage : public Piece {
 public:
  explicit ArenaPage(Parent parent);

 protected:
  void onShown() override;
  void update() override;

 private:
  class Target : public ListRow {
   public:
    explicit Target(Parent parent) : ListRow(parent, 66) {}
    void set(const std::string& id, FieldView opponent);

   protected:
    void update() override;

   private:
    void choose();

    // Set together with the row's contents, so that choose names the opponent whom the row shows
    // at the moment of the tap.
    std::string id_;
    Text place_{this, "", row.left(56), look::centred(look::heading)};
    // Takes its place at the right before level_ does, which puts the level between the player and
    // the button.
    PriceButton attack_{this, "BtnAttack"_t, [this] { choose(); }, row.right({230, look::touch}),
                        look::danger};
    Text level_{this, "", row.right(72), look::centred(look::body)};
    PlayerLine player_{this, row.rest()};
  };

  void fill();
  void search();
  std::string place() const;

  // The arena counts its lists from 0, so -1 can't be one of them.
  int shown_ = -1;  // the number of the list
  bool isHelped_ = false;
  Room room_{Place::inside()};
  Room left_ = room_.left(236);
  PriceButton search_{this, "BtnReMatch"_t, [this] { search(); }, left_.bottom(look::line)};
  Text rankTitle_{this, "Rank"_t, left_.top(22), look::centred(look::small)};
  Text rank_{this, [this] { return place(); }, left_.top(36),
             look::centred({.size = 28, .colour = look::ink, .bold = true})};
  Text chances_{this, {}, left_.top(26), look::centred(look::body)};
  Countdown nextChances_{this, Countdown::clock, left_.top(26), look::centred(look::body)};
  Countdown chestLeft_{this, Countdown::clock, left_.bottom(26), look::centred(look::heading)};
  Button chest_{this, {}, [this] { i.battle.arena.getArenaRewards(); }, left_.rest().middle({110, 0})};
  // Holds the address of chest_ and therefore stands below it: members are destroyed in reverse
  // order, and the chest outlives it.
  Shaking shaking_{&chest_, [this] { return i.battle.arena.isArenaRewardsReady(); }};
  RowList<Target> targets_{this, room_.rest()};
};
