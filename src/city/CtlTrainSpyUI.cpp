/*
 * Trains the number of spies picked, with BlackSuite giving limits, cost and refusals; marching is
 * confirmed in CtlSpyAttack.
 */
#include "city/CtlTrainSpyUI.h"

#include "city/BlackSuite.h"
#include "city/CtlSpyAttack.h"
#include "core/Analytics.h"
#include "ui/Usable.h"

void CtlTrainSpyUI::update() {
  BlackSuite house(i);
  spy_.set(house.spyPicture());
  // Comes first, because cost and refusal below depend on the amount picked within this room.
  count_.setRoom(house.storage());
  cost_.set(house.trainCost(count_.amount()));
  setUsable(train_, house.whyNotTrain(count_.amount()));
  setUsable(march_, house.whyNotMarch());
}

void CtlTrainSpyUI::train() {
  if (!u.refused(BlackSuite(i).train(count_.amount()))) u.toast(text("SpiesReady"), "green");
}

void CtlTrainSpyUI::startMarch() {
  u.open<CtlSpyAttack>();
  i.analytics.event("SpyMarch", "", "", 1);
}
