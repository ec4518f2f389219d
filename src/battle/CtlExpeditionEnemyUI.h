// One opponent of an expedition: who he is, his army, and how the battle against him ended.
#pragma once

#include "battle/ArmyRow.h"
#include "battle/BattleRules.h"
#include "core/GemUsage.h"
#include "engine/Button.h"
#include "ui/Bar.h"
#include "ui/PlayerLine.h"
#include "ui/Shaking.h"
#include "ui/StarRow.h"

// Holds the layout for one opponent: the player on top, his army in the middle, the outcome below
// it and the controls at the bottom. The places are cut from inside_ in the order of declaration,
// so moving a member changes the layout. set stores the number that the chest, its shaking and the
// drawing use later.
class CtlExpeditionEnemyUI : public Piece {
 public:
  static constexpr Size size{166, 306};
  explicit CtlExpeditionEnemyUI(Parent parent);

  void set(size_t number, FieldView opponent);

 protected:
  void update() override;
  void draw(Canvas& canvas) override;

 private:
  void showArmy();

  size_t number_ = 0;
  Room inside_{Place::inside({8, 8, 8, 8}), 4};
  PlayerLine player_{this, inside_.top(48)};
  // The info button, the chest, the resurrection and the progress bar lie on this one place;
  // update picks among them.
  Place act_ = inside_.bottom(70);
  Button army_{this, "BtnInfo"_t, [this] { showArmy(); }, act_.middle({0, look::touch})};
  Button chest_{this, {}, [this] { i.battle.expedition.claimRewards(number_); }, act_.middle({70, 70})};
  Shaking shaking_{&chest_, [this] { return i.battle.expedition.hasChest(number_); }};
  Button resurrect_{this,
                    {},
                    [this] { i.gemUsage.gemRequest("expeditionResurrect", "ResurrectHint"); },
                    act_.middle({0, look::touch}),
                    look::yes};
  Bar battling_{this, act_.middle({0, 26})};
  Place end_ = inside_.bottom(26);
  StarRow stars_{this, end_.middle({84, 26})};
  Text lost_{this, "ExpeditionOver"_t, end_, look::centred(look::in(look::danger, look::heading))};
  ArmyRow units_{this, inside_.rest()};
};
