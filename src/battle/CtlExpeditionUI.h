// The expedition: who waits, how the battles end and what they bring, and above them who is left of the army.
#pragma once

#include "battle/BattleRules.h"
#include "core/GemUsage.h"
#include "engine/Button.h"
#include "engine/RowList.h"
#include "ui/Bar.h"
#include "ui/IconAmount.h"
#include "ui/Panel.h"
#include "ui/PlayerLine.h"
#include "ui/Shaking.h"
#include "ui/StarRow.h"

// Six types of units and how many there are of each.
class ArmyRow : public Piece {
 public:
  ArmyRow(Parent parent, Place place, int columns);

  // The units are those that `units` has; `own` tells how many.
  void set(FieldView units, FieldView own);

 private:
  const int columns_;
  PerUnit<IconAmount*> types_{};
};

class CtlExpeditionEnemyUI : public Piece {
 public:
  static constexpr Size size{166, 306};
  explicit CtlExpeditionEnemyUI(Parent parent);

  void set(size_t number, FieldView opponent);

 protected:
  void update() override;
  void draw(Canvas& canvas) override;

 private:
  size_t number_ = 0;
  Room inside_{Place::inside({8, 8, 8, 8}), 4};
  PlayerLine player_{this, inside_.top(48)};
  Place act_ = inside_.bottom(70);
  Button chest_{this, {}, [this] { i.battle.expedition.claimRewards(number_); }, act_.middle({70, 70})};
  Shaking shaking_{&chest_, [this] { return i.battle.expedition.hasChest(number_); }};
  Button resurrect_{this,
                    {},
                    [this] { i.gemUsage.gemRequest("expeditionResurrect", "ResurrectHint"); },
                    act_.middle({0, look::touch}),
                    look::yes};
  Bar battling_{this, act_.middle({0, 26}), look::danger};
  Place end_ = inside_.bottom(26);
  StarRow stars_{this, end_.middle({84, 26})};
  Text lost_{this, "ExpeditionOver"_t, end_, look::centred(look::in(look::danger, look::heading))};
  ArmyRow units_{this, inside_.rest(), 2};
};

class CtlExpeditionUI : public Panel {
 public:
  explicit CtlExpeditionUI(UIEngine& u);

  bool onBack() override;  // during a run he is asked first

 protected:
  void onShown() override;
  void onHidden() override { i.battle.expedition.prepare(); }
  void update() override;

 private:
  void train();
  void attack();
  Routine quit();

  bool isAsking_ = false;
  ArmyRow left_{this, page.top(44), 6};
  Room actions_ = page.bottom(look::line);
  Button train_{this, "BtnTrain"_t, [this] { train(); }, actions_.left(190), look::yes};
  Button attack_{this, "BtnAttack"_t, [this] { attack(); }, actions_.right(190), look::danger};
  RowList<CtlExpeditionEnemyUI> enemies_{this, page.rest(), CtlExpeditionEnemyUI::size};
};
