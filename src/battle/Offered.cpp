/*
 * Sorts an answer into opponents, a server error, an empty match or no answer, and shows a message
 * for the last three.
 */
#include "battle/Offered.h"

#include "core/Accounts.h"
#include "storage/LngManager.h"

FieldView offered(const DataEngine& i, const Answer& answer) {
  FieldView found = answer ? FieldView(*answer)["oppPlayers"] : FieldView();
  if (found.IsObject() && found.Count() > 0) return found;
  if (answer && (*answer)["request"] == "failed")
    i.accounts.showErrorInfo(*answer);
  else
    i.shell.toast(i.lng.getText(answer ? "matchNotFound" : "ServerUnavailable"), "red");
  return {};
}
