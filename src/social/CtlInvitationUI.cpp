/*
 * Sends the invitation code to the server and, once it is accepted, saves it in the player's local
 * data.
 */
#include "social/CtlInvitationUI.h"

#include "core/Ask.h"
#include "storage/Database.h"

Routine CtlInvitationUI::setInvitation() {
  std::string code = code_.value();
  if (code.empty()) {
    u.toast(text("InvitationInputHint"), "red");
    co_return;
  }
  BSONObject parameters{{"invitationCode", code}};
  auto answer = co_await ask(i, service::setInvitation, std::move(parameters));
  // Without an answer nothing is known about the code, so he isn't told that it is invalid.
  if (!answer) co_return;
  if ((*answer)["request"] != "success") {
    u.toast(text("InvitationInvalid"), "red");
    co_return;
  }
  // Stores the code as the server returned it, not as it was typed.
  i.d.db["interact"]["invitationCode"] = (*answer)["invitationCode"];
  i.d.syncLocalDB();
  u.toast(text("InvitationActivated"), "green");
}
