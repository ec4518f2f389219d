// All about a place of the map: what it brings, who holds it, which troops are there or on their way, and who fights.
#pragma once

#include "engine/RowList.h"
#include "ui/IconAmount.h"
#include "ui/Panel.h"
#include "ui/TabView.h"
#include "worldmap/MapPlace.h"
#include "worldmap/RTSMarchElement.h"

class RTSLocationInfo : public Panel {
 public:
  explicit RTSLocationInfo(UIEngine& u);

  void about(const std::string& locationID);

 protected:
  void onShown() override { redraw(); }
  void update() override;

 private:
  struct ArmyRow : ListRow {
    explicit ArmyRow(Parent parent) : ListRow(parent, 0) {}
    Size wish(float width) const override { return {0, army.wish(width - 24).h + 8}; }
    RTSArmyElement army{this, row.rest()};
  };
  // A fight, as its two sides.
  struct RTSBattlingInfo : ListRow {
    using ListRow::ListRow;
    void bind(FieldView battle);

   private:
    Place middle_ = row.rest().middle({44, 44});
    Image swords_{this, "MatchBattle", middle_};
    PlayerLine p1_{this, row.rest().column(0, 2, 60)}, p2_{this, row.rest().column(1, 2, 60)};
  };

  void redraw();
  void showHolder(const MapPlace& place);
  void fillArmies(const MapPlace& place);

  std::string locationID_;

  Room about_ = page.left(276);
  Room head_{about_.top(88)};
  Image cityIcon_{this, {}, head_.left({84, 84})};
  Image nationIcon_{this, {}, head_.top({45, 30})};
  Text cityType_{this, {}, head_.rest(), look::small};

  Text bonusTitle_{this, "Buff"_t, about_.top(24), look::heading};
  IconAmount bonus_{this, {}, about_.top(30)}, points_{this, "medal", about_.top(30)};
  Room difficulty_{about_.top(28)};
  StarRow diffStars_{this, difficulty_.right({120, 24})};
  Text attackDiffTitle_{this, "AttackDifficulty"_t, difficulty_.rest(), look::small};

  Text occupied_{this, {}, about_.top(30), look::heading};
  PlayerLine owner_{this, about_.top(52)};
  Text memo_{this, {}, about_.rest(), look::small};

  TabView lists_{this, page.rest()};
  RowList<ArmyRow> armyList_{lists_.page("ArmyList"_t), Place::inside()};
  RowList<RTSMarchElement> marchList_{lists_.page("MarchList"_t), Place::inside()};
  RowList<RTSBattlingInfo> battlingList_{lists_.page("BattleList"_t), Place::inside()};
};
