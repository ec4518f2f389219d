// All that a report tells: who met whom, how it ended, what it brought or took, and what became of both armies.
#pragma once

#include "battle/ReportAct.h"
#include "engine/ScrollView.h"
#include "ui/Bar.h"
#include "ui/GoodTile.h"
#include "ui/Panel.h"
#include "ui/PlayerLine.h"
#include "ui/StarRow.h"
#include "ui/UnitCard.h"

// The members lay out the panel as they are declared: rooms are cut from page and from one
// another, and later pieces take an earlier one as their parent. C++ initialises members in that
// order, so moving a line can change the layout or use a member before it exists.
class CtlReportUI : public Panel {
 public:
  explicit CtlReportUI(UIEngine& u);

  void about(const std::optional<Report>& report);

 protected:
  void onShown() override;
  void onFrame(float) override;

 private:
  // One of the two, over the column of his troops.
  struct Party : Piece {
    using Piece::Piece;
    void set(FieldView player, std::string_view name, Value lostPercent);

   private:
    // Stands first because left_ and player_ ask it for their places while they are being built.
    Room room_{Place::inside({0, 0, 0, 0}), 4};
    Bar left_{this, room_.bottom(24), look::yes, look::danger};
    PlayerLine player_{this, room_.rest()};
  };

  void showEnding(const Report& report);
  void showLoot(const Report& report);
  void showArmies(const Report& report);
  void showActs();
  void act(const ReportAct& act);
  void openInventory();

  // Holds no copy of the record: a Report looks it up in the database at each call, so what it
  // tells can change while the panel is open.
  std::optional<Report> report_;

  Room head_ = page.top(80);
  Party attacker_{this, head_.left(320)}, defender_{this, head_.right(320)};
  Room ending_{head_.rest(), 2};
  Text result_{this, {}, ending_.top(38), look::centred({.size = 28, .colour = look::ink, .bold = true})};
  StarRow stars_{this, ending_.top({120, 36})};
  Text sentence_{this, {}, page.top(28), look::centred(look::body)};
  Landmark told_{&sentence_, "Report"};

  ScrollView all_{this, page.rest()};
  Stack lootHead_{&all_.content, Stack::across, {0, 0, 0, look::touch}, 16};
  Text lootTitle_{&lootHead_, {}, {}, look::heading};
  Node between_{&lootHead_};
  IconAmount honor_{&between_, "Honor", Place::inside().middle({0, 28}), look::heading};
  // The callback keeps this, so the panel must stay at its address.
  Button inventory_{&lootHead_, "BtnInventory"_t, [this] { openInventory(); }, {0, 0, 200, 0}};
  std::vector<Button*> acts_;  // as those of the rules
  Grid loot_{&all_.content, GoodTile::size};
  // Plain pointers, so clearing the vector frees no tile.
  std::vector<GoodTile*> tiles_;
  Text lost_{&all_.content, {}, {}, look::in(look::danger, look::small)};
  Text hint_{&all_.content, {}, {}, look::small};
  Text council_{&all_.content, {}, {}, look::in(look::danger, look::small)};
  Grid armies_{&all_.content, {426, UnitCard::wide.h}};
  std::vector<UnitCard*> cards_;
};
