/*
 * Opens the borrowing panel only while the stored own count of broArmy is not above zero.
 */
#include "brotherhood/CtlBroTrainUI.h"

#include "storage/Database.h"

class CtlBroBorrowUI;

void CtlBroTrainUI::openBorrowUI() {
  if (i.d.db["units"]["broArmy"]["own"] > 0) return u.toast(text("BorrowNeedEmpty"), "red");
  u.openOver<CtlBroBorrowUI>();
}
