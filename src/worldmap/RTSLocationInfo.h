// All about a place of the map: what it brings, who holds it, which troops are there or on their way, and who fights.
#pragma once

#include "engine/RowList.h"
#include "ui/IconAmount.h"
#include "ui/Panel.h"
#include "ui/TabView.h"
#include "worldmap/MapPlace.h"
#include "worldmap/RTSMarchElement.h"

// The facts about the place stand in a column on the left, the lists of armies, marches and
// battles in tabs beside it. Rooms and places among the fields only hand out space, so the order
// of declaration decides the layout.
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
    // The row is as high as its army needs at the width left after 24 are taken off, plus 8: an
    // army 100 high makes a row of 108. The 0 given to `ListRow` is therefore not its height.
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

  Stack about_{this, Stack::down, page.left(276)};
  Node head_{&about_, {0, 0, 0, 88}};
  // Measures inside `head_`, not the page: the city's icon takes the left, the flag a strip at the
  // top, and the type what remains.
  Room headRoom_{Place::inside()};
  Image cityIcon_{&head_, {}, headRoom_.left({84, 84})};
  Place flag_ = headRoom_.top(36);
  Image nationIcon_{&head_, {}, Room(flag_).left({45, 30})};
  Text cityType_{&head_, {}, headRoom_.rest(), look::small};
  IconAmount bonus_{&about_, {}, {0, 0, 0, 30}}, points_{&about_, "medal", {0, 0, 0, 30}};
  Node difficulty_{&about_, {0, 0, 0, 30}};
  Room difficultyRoom_{Place::inside()};
  StarRow diffStars_{&difficulty_, difficultyRoom_.right({120, 24})};
  Text attackDiffTitle_{&difficulty_, "AttackDifficulty"_t, difficultyRoom_.rest(), look::small};
  Text occupied_{&about_, {}, {0, 0, 0, 30}, look::heading};
  PlayerLine owner_{&about_};
  ScrollView memoRoom_{&about_};
  Text memo_{&memoRoom_.content};

  // Must come after `about_`, which first cuts its 276 from the left of the page.
  TabView lists_{this, page.rest()};
  RowList<ArmyRow> armyList_{lists_.page("ArmyList"_t), Place::inside()};
  RowList<RTSMarchElement> marchList_{lists_.page("MarchList"_t), Place::inside()};
  RowList<RTSBattlingInfo> battlingList_{lists_.page("BattleList"_t), Place::inside()};
};
