/*
 * Decides whether the player may be asked for a review, notes a refusal, and rewards him when he
 * comes back from the store. The return is told by the focus: openStoreForReview sets
 * isReviewing_, frame() waits until the focus has gone and come back, and getReviewReward clears
 * the flag and pays. What was declined, reviewed and rewarded is kept in playerInfo.
 */
#include "social/Review.h"

#include "core/Analytics.h"
#include "core/Chest.h"
#include "core/Goods.h"
#include "core/Loot.h"
#include "core/StartOptions.h"
#include "core/Sync.h"
#include "engine/Platform.h"
#include "net/RemoteDatabaseX.h"
#include "storage/Database.h"

namespace {
constexpr Value kWait = 18 * kHour;
constexpr int kMostRefusals = 3;
}  // namespace

// --- When

int Review::isReviewAllowed() const {
  FieldView playerInfo = i_.d.db["playerInfo"], notice = playerInfo["notice"];
  FieldView control = i_.d.db["gameSettings"]["googlePlayRevControl"][i_.options.link.activeGoogleInternalID];
  FieldView next = playerInfo["storeReviewNextNotice"], declined = playerInfo["storeReviewDeclined"];
  bool isTime = next && next <= i_.d.serverTime && notice["n24Finished"].b() && notice["n33bFinished"].b();
  bool isAsked = std::ranges::any_of(
      control["versions"], [&](FieldView version) { return version == i_.options.link.clientVersion; });
  // allowDebug stands in for the date and the two finished notices only. The store, the client
  // version, the count of refusals and the connection are still required.
  bool isDue = i_.platform.device.hasStore && (isTime || i_.options.allowDebug) && isAsked && declined &&
               declined <= kMostRefusals && !playerInfo["storeReviewed"].b() && i_.r.globalStatus();
  // The mode comes from the settings for this app ID, so a mode of 0 there also means that nobody
  // is asked.
  return isDue ? toInt(control["mode"].GetNumber()) : 0;
}

void Review::declineToReview() {
  i_.analytics.event("ReviewDeclined", "", "DamnIt", 1);
  Field playerInfo = i_.d.db["playerInfo"];
  playerInfo["storeReviewDeclined"].IncNumber(1);
  playerInfo["storeReviewNextNotice"] = i_.d.serverTime + (i_.options.allowDebug ? 0 : kWait);
  i_.d.syncLocalDB();
}

// --- The store, and back

void Review::openStoreForReview() {
  i_.analytics.event("ReviewRedirectStore", "", "", 1);
  i_.analytics.event("ReviewRedirectGooglePlay", "", "", 1);
  isReviewing_ = true;
  wasAway_ = false;
  i_.platform.device.openStore(i_.options.link.activeGoogleID);
}

void Review::frame() {
  if (!isReviewing_) return;
  bool isHere = i_.platform.device.focused();
  // Focus alone is not enough, as the game may keep it for some frames while the store opens. With
  // focus in four frames of yes, no, no, yes, the reward comes in the fourth.
  if (isHere && wasAway_) getReviewReward();
  wasAway_ = !isHere;
}

void Review::getReviewReward() {
  // Cleared at once, so that leaving the game and coming back later does not pay again.
  isReviewing_ = false;
  i_.analytics.event("ReviewRewarded", "", "", 1);
  FieldView settings = i_.d.db["gameSettings"];
  Value gems = settings["reviewGem"].GetNumber();
  // The chest gets the gems and one entry for each quality, whose count is read from the setting
  // reviewSceptre followed by the name of that quality.
  std::vector<BSONObject> own{{{"type", "gem"}, {"amount", gems}}};
  for (std::string_view quality : kQualities)
    own.push_back({{"type", "sceptre"},
                   {"slotID", "sceptre"},
                   {"slotQuality", quality},
                   {"slotCount", settings["reviewSceptre" + std::string(quality)].GetNumber()}});
  Field playerInfo = i_.d.db["playerInfo"];
  // From here on isReviewAllowed gives 0.
  playerInfo["storeReviewed"] = true;
  playerInfo["reviewRewarded"] = true;
  i_.sync.setKingData();
  i_.goods.grant(i_.loot().open(chest::review, own), "getReviewReward", Goods::Telling::popup,
                 chest::review.picture);
  i_.shell.toast(i_.lng.getText("ReviewRewardNotice", {std::to_string(gems)}), "green");
}
