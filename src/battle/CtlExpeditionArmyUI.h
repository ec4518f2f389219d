// What an opponent of the expedition fights with, before it is his turn.
#pragma once

#include "battle/BattleRules.h"
#include "battle/TroopList.h"
#include "core/Opponents.h"
#include "engine/Stack.h"
#include "ui/Panel.h"
#include "ui/PlayerLine.h"

class CtlExpeditionArmyUI : public Panel {
 public:
  explicit CtlExpeditionArmyUI(UIEngine& u) : Panel(u, "BattleIntelligence"_t, {640, 536}) {
    player_.tellsNation = true;
  }

  void about(const std::string& opponent) { opponent_ = opponent; }

  // Nobody leaves a run from here: its own panel asks him first.
  bool onBack() override {
    if (i.battle.expedition.status() == Expedition::preparing) return false;
    u.unsetPopupUI();
    return true;
  }

 protected:
  void onShown() override {
    FieldView opponent = i.opponents.find("expedition", opponent_);
    player_.set(PlayerLine::read(opponent["playerInfo"]));
    troops_.set(opponent);
  }

 private:
  std::string opponent_;
  Stack all_{this, Stack::down, page.rest()};
  PlayerLine player_{&all_};
  TroopList troops_{&all_, {}};
};
