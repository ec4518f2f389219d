// One opponent before an attack: who he is, what a victory would bring, what his army looks like to the player's
// spies, and the ways to attack him or to look for another. What differs between the kinds of battles stands in
// their rows.
#pragma once

#include "battle/OpponentHead.h"
#include "battle/Stamina.h"
#include "battle/StaminaUI.h"
#include "battle/StoryHead.h"
#include "battle/TroopList.h"
#include "battle/VictoryList.h"
#include "ui/Panel.h"
#include "ui/PriceButton.h"
#include "ui/UnitCard.h"

class CtlBattleUI : public Panel {
 public:
  explicit CtlBattleUI(UIEngine& u) : Panel(u, "MatchBattle"_t) {}

 protected:
  void onFrame(float) override;
  void onHidden() override;
  void update() override;

 private:
  void showOpponent(const AttackMode& mode);
  void updateActions(const AttackMode& mode);
  void attack();
  Routine next();

  int shown_ = 0;  // the number of the opponent

  Room actions_ = page.bottom(look::line);
  Place attackPlace_ = actions_.right(220);
  PriceButton attack_{this, "BtnAttack"_t, [this] { attack(); }, attackPlace_, look::danger};
  Button refill_{this, "BtnRefill"_t, [this] { gemRequestBuyStamina(i); }, attackPlace_, look::yes};
  PriceButton next_{this, "BtnMatch"_t, [this] { start(next()); }, actions_.right(220)};
  Text notice_{this, {}, actions_.rest(), look::small};  // in place of the two that follow
  StaminaUI stamina_{this, actions_.left(276)};

  Stack about_{this, Stack::down, page.left(276)};
  OpponentHead head_{&about_};
  StoryHead story_{&about_};
  VictoryList victory_{&about_};
  IconAmount maxHonor_{&about_, {}, {0, 0, 0, 40}, look::small};
  Text council_{&about_, {}, {0, 0, 0, 24}, look::in(look::yes, look::small)};

  Landmark who_{&head_, "Opponent"}, loot_{&victory_, "Victory"}, way_{&attack_, "BtnAttack"},
      other_{&next_, "BtnMatch"};

  Text intelligence_{this, "BattleIntelligence"_t, page.top(20), look::heading};
  TroopList troops_{this, page.rest()};
  PopIn found_{&troops_};
};
