// The expedition: who waits, how the battles end and what they bring, and above them who is left of the army.
#pragma once

#include "battle/CtlExpeditionEnemyUI.h"
#include "battle/CtlExpeditionUnitLeftUI.h"
#include "engine/RowList.h"
#include "ui/Panel.h"

class CtlExpeditionUI : public Panel {
 public:
  explicit CtlExpeditionUI(UIEngine& u);

  bool onBack() override;  // during a run he is asked first

 protected:
  void onShown() override;
  void update() override;

 private:
  void train();
  void attack();
  Routine quit();

  bool isAsking_ = false;
  CtlExpeditionUnitLeftUI left_{this, page.top(52)};
  Room actions_ = page.bottom(look::line);
  Button train_{this, "BtnTrain"_t, [this] { train(); }, actions_.left(190), look::yes};
  Button attack_{this, "BtnAttack"_t, [this] { attack(); }, actions_.right(190), look::danger};
  Text stake_{this, "ExpeditionHint"_t, actions_.rest(), look::centred(look::small)};
  RowList<CtlExpeditionEnemyUI> enemies_{this, page.rest(), CtlExpeditionEnemyUI::size};
};
