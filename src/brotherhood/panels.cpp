/*
 * Adds the brotherhood's panels to the UI engine by their classes. CtlBroBorrowUI is among them,
 * which the training page opens by type with no more than a forward declaration, so this file is
 * where its full definition is needed.
 */
#include "brotherhood/BrotherhoodRules.h"
#include "brotherhood/CtlBroAnnounceUI.h"
#include "brotherhood/CtlBroBarrackUI.h"
#include "brotherhood/CtlBroBorrowHistory.h"
#include "brotherhood/CtlBroBorrowUI.h"
#include "brotherhood/CtlBroBuffUI.h"
#include "brotherhood/CtlBroInfoUI.h"
#include "brotherhood/CtlBroInitUI.h"
#include "brotherhood/CtlBroInventoryUI.h"
#include "brotherhood/CtlBroWarUI.h"
#include "brotherhood/CtlDonationUI.h"

void BrotherhoodRules::addPanels(UIEngine& u) {
  u.add<CtlBroInitUI>();
  u.add<CtlBroInfoUI>();
  u.add<CtlBroAnnounceUI>();
  u.add<CtlDonationUI>();
  u.add<CtlBroBuffUI>();
  u.add<CtlBroInventoryUI>();
  u.add<CtlBroBarrackUI>();
  u.add<CtlBroBorrowUI>();
  u.add<CtlBroBorrowHistory>();
  u.add<CtlBroWarUI>();
}
