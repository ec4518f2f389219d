// The game asks its players to review it in the store, and thanks those who have been there.
#pragma once

#include "core/DataEngine.h"

class Review {
 public:
  explicit Review(DataEngine& i) : i_(i) {}

  // How the player is asked: 1 and 2 (with stars) first whether he enjoys the game, 3 with a reward. 0: not now.
  int isReviewAllowed() const;
  void openStoreForReview();
  void declineToReview();

  void frame();  // he is back from the store

 private:
  void getReviewReward();

  DataEngine& i_;
  bool isReviewing_ = false, wasAway_ = false;
};
