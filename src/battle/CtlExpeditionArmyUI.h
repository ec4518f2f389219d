// What an opponent of the expedition fights with, before the player sets out.
#pragma once

#include "battle/TroopList.h"
#include "core/Opponents.h"
#include "ui/Panel.h"
#include "ui/PlayerLine.h"

class CtlExpeditionArmyUI : public Panel {
 public:
  explicit CtlExpeditionArmyUI(UIEngine& u) : Panel(u, "BattleIntelligence"_t, {640, 536}) {}

  void about(const std::string& opponent) { opponent_ = opponent; }

 protected:
  void onShown() override {
    FieldView opponent = i.opponents.find("expedition", opponent_);
    player_.set(PlayerLine::read(opponent["playerInfo"]));
    troops_.set(opponent);
  }

 private:
  std::string opponent_;
  PlayerLine player_{this, page.top(52)};
  TroopList troops_{this, page.rest()};
};
