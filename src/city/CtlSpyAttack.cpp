/*
 * Shows whether the spies can leave and sends them; an empty refusal from march() means they are
 * on their way.
 */
#include "city/CtlSpyAttack.h"

#include "city/BlackSuite.h"
#include "ui/Usable.h"

void CtlSpyAttack::update() {
  spy_.set(BlackSuite(i).spyPicture());
  setUsable(attack_, BlackSuite(i).whyNotMarch());
}

void CtlSpyAttack::march() {
  bool isSent = !BlackSuite(i).march();
  u.unsetPopupUI();
  u.toast(text(isSent ? "SpiesSent" : "SpiesCantSend"), isSent ? "green" : "red");
}
