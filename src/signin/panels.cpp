/*
 * Adds the four sign-in panels to the UI engine, among them the two that the start screen opens by
 * type.
 */
#include "signin/CtlAccountsUI.h"
#include "signin/CtlLoginUI.h"
#include "signin/CtlRegisterUI.h"
#include "signin/CtlStartUI.h"
#include "signin/SignIn.h"

void SignIn::addPanels(UIEngine& u) {
  u.add<CtlAccountsUI>();
  u.add<CtlStartUI>();
  u.add<CtlLoginUI>();
  u.add<CtlRegisterUI>();
}
