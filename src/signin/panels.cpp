#include "signin/panels.h"

#include "signin/CtlAccountsUI.h"
#include "signin/CtlLoginUI.h"
#include "signin/CtlRegisterUI.h"
#include "signin/CtlStartUI.h"

void addSignInPanels(UIEngine& u) {
  u.add<CtlAccountsUI>();
  u.add<CtlStartUI>();
  u.add<CtlLoginUI>();
  u.add<CtlRegisterUI>();
}
