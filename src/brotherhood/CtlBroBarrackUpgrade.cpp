/*
 * Shows the barrack's level beside the next one and keeps the upgrade button in step with what
 * i.brotherhood.barrack answers. Dashes for the three goods are laid out once, and update() swaps
 * them with the real price depending on whether a next level exists.
 */
#include "brotherhood/CtlBroBarrackUpgrade.h"

#include "core/Format.h"
#include "storage/Database.h"
#include "ui/Usable.h"

CtlBroBarrackUpgrade::CtlBroBarrackUpgrade(Parent parent) : Piece(parent, Place::inside()) {
  arrow_.pointsOn = true;
  for (const Good* good : {&good::broMaterial, &good::broTimeSand, &good::broLevel})
    nothing_.make<IconAmount>(good->picture, Place(0, 0, 0, 44)).set("- -");
}

void CtlBroBarrackUpgrade::update() {
  FieldView record = i.brotherhood.record(), next = i.brotherhood.barrack.nextLevel();
  Value lv = record["barrackLv"].GetNumber();
  emblem_.set(record["brotherhoodIcon"].str());
  lv_.set("Lv. " + std::to_string(lv));
  // Written at the highest level too, where lv + 1 doesn't exist; the loop below hides it then.
  nextLv_.set("Lv. " + std::to_string(lv + 1));
  notice_.set(next ? notice(next) : getGreenText(text("BroBarrackMax")));
  for (Node* node : std::initializer_list<Node*>{&arrow_, &nextLv_, &cost_}) node->show(bool(next));
  nothing_.show(!next);
  if (next) cost_.set(broBarrackCost(next));
  setUsable(upgrade_, i.brotherhood.barrack.whyNotUpgrade());
}

std::string CtlBroBarrackUpgrade::notice(FieldView next) const {
  return text("BroBarrackUpgradeHint", getNumberText(next["maxPopulation"].GetNumber(), i.lng),
              text(next["unlockUnit"].str()));
}
