/*
 * Runs the expedition panel. The opponents are filled in at each showing, numbered from 0 in the
 * order of opponents(), and the buttons to train and attack are there just during preparation.
 * Going back after that asks first, and a yes ends the run.
 */
#include "battle/CtlExpeditionUI.h"

#include "battle/CtlExpeditionTrainUI.h"
#include "storage/Database.h"
#include "ui/Usable.h"

CtlExpeditionUI::CtlExpeditionUI(UIEngine& engine) : Panel(engine, "Expedition"_t) {
  enemies_.whenEmpty.set("matchNotFound"_t);
}

void CtlExpeditionUI::onShown() {
  size_t number = 0;
  enemies_.fill(i.battle.expedition.opponents(),
                [&](CtlExpeditionEnemyUI& enemy, FieldView opponent) { enemy.set(number++, opponent); });
}

void CtlExpeditionUI::update() {
  const Expedition& expedition = i.battle.expedition;
  const bool isPreparing = expedition.status() == Expedition::preparing;
  left_.set(expedition.knownArmy());
  train_.show(isPreparing);
  attack_.show(isPreparing);
  setUsable(attack_, expedition.whyNotStart());
}

void CtlExpeditionUI::train() { u.openOver<CtlExpeditionTrainUI>(); }

void CtlExpeditionUI::attack() { u.refused(i.battle.expedition.startBattle()); }

bool CtlExpeditionUI::onBack() {
  if (i.battle.expedition.status() == Expedition::preparing) return false;
  // isAsking_ keeps a second press from opening a second question; quit clears it after the
  // answer, so that he can be asked again.
  if (!std::exchange(isAsking_, true)) start(quit());
  return true;
}

Routine CtlExpeditionUI::quit() {
  bool sure = co_await u.confirm(text("QuitExpeditionHint"));
  isAsking_ = false;
  if (!sure) co_return;
  i.battle.expedition.confirmQuit();
  u.unsetPopupUI();
}
