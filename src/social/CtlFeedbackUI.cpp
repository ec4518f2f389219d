/*
 * Sends what the player wrote to the feedback service and tells him the outcome in a toast. After
 * a failure his words stay in the field.
 */
#include "social/CtlFeedbackUI.h"

#include "core/Ask.h"
#include "storage/Database.h"

CtlFeedbackUI::CtlFeedbackUI(Parent parent) : Piece(parent, Place::inside()) { feedback_.manyLines = true; }

Routine CtlFeedbackUI::sendFeedback() {
  // A copy, because he can go on writing while the answer is awaited.
  std::string content = feedback_.value();
  if (content.empty()) {
    u.toast(text("FeedbackEmpty"), "red");
    co_return;
  }
  BSONObject parameters{{"sendTime", i.d.serverTime}, {"content", content}};
  auto answer = co_await ask(i, service::feedback, std::move(parameters));
  if (!answer || (*answer)["request"] != "success") {
    u.toast(text("FeedbackFailed"), "red");
    co_return;
  }
  // Cleared only if it still holds what was sent; anything written in the meantime is kept.
  if (feedback_.value() == content) feedback_.set("");
  u.toast(text("FeedbackThanks"), "green");
}
