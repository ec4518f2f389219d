/*
 * Asks for a review in a routine that waits for the player's answers. The mode from
 * isReviewAllowed sets the course: 3 names the reward and asks once, other modes ask a second
 * question after a yes. The last answer opens the store or is noted as a refusal, unless the
 * connection is gone by then.
 */
#include "social/ReviewOffer.h"

#include "core/Analytics.h"
#include "core/Format.h"
#include "net/RemoteDatabaseX.h"
#include "social/SocialRules.h"
#include "storage/Database.h"
#include "ui/UIEngine.h"

namespace {

constexpr int kWithStars = 2, kWithReward = 3;

std::string worth(const DataEngine& i) {
  FieldView settings = i.d.db["gameSettings"];
  // A setting of 5 reads 5元 for CN and $5 for other languages.
  return i.lng.lngName() == "CN" ? settings["reviewValueRMB"].Print() + "元"
                                 : '$' + settings["reviewValueDollar"].Print();
}

std::string question(const DataEngine& i, int mode) {
  if (mode == kWithReward)
    return i.lng.getText("ReviewPromo",
                         {getGreenText(i.d.db["gameSettings"]["reviewGem"].Print()), getGreenText(worth(i))});
  return i.lng.getText("NormalReview1");
}

}  // namespace

bool isReviewDue(const DataEngine& i) { return i.social.review.isReviewAllowed() > 0; }

Routine askForReview(UIEngine& u) {
  DataEngine& i = u.i;
  int mode = i.social.review.isReviewAllowed();
  i.analytics.event("ReviewNotified", "", "", mode);
  auto isConnected = [&i] { return i.r.globalStatus(); };
  UIEngine::Asking first{.question = question(i, mode), .holds = isConnected};
  bool isYes = co_await u.confirm(std::move(first));
  // A no to the first question skips the second and goes on as the refusal.
  if (isYes && mode != kWithReward) {
    const std::string stars = mode == kWithStars ? "★★★★★\n" : "";
    UIEngine::Asking second{.question = stars + i.lng.getText("NormalReview2"), .holds = isConnected};
    isYes = co_await u.confirm(std::move(second));
  }
  // Without a connection the answer may not be the player's own, so it must not count as a
  // refusal.
  if (!isConnected()) co_return;
  i.analytics.event(isYes ? "confirmReview" : "declineReview", "", "", 1);
  isYes ? i.social.review.openStoreForReview() : i.social.review.declineToReview();
}
