// A counter at the top of the main screen: picture, amount and how
// full the store is. While a finger rests on it, a card tells more.
#pragma once

#include "core/Good.h"
#include "engine/Image.h"
#include "ui/Bar.h"
#include "ui/Piece.h"
#include "ui/RunningNumber.h"

class CtlResourcePopupDetails;

class CtlResourcePopup : public Piece {
 public:
  CtlResourcePopup(Parent parent, const Good& good, CtlResourcePopupDetails& resourceDetail,
                   std::string cardTitle);
  // One that has no store, and no card: it can be pressed.
  CtlResourcePopup(Parent parent, const Good& good, std::function<void()> pressed);

  const Good& good;
  const std::string cardTitle;  // a text key

  void setBoosted(bool boosted) { boost_.show(boosted); }  // by a policy of the nation's council

  bool solid() const override { return true; }
  void onPress(Touch&) override;
  void onRelease(Touch&) override;
  void onCancel(Touch&) override;

 protected:
  void update() override;
  void draw(Canvas& canvas) override;

 private:
  CtlResourcePopupDetails* const resourceDetail_ = nullptr;
  const std::function<void()> pressed_;
  Image icon_;
  RunningNumber number_;
  Text amount_{this, "", {38, 8, 68, 28}, look::onDark};
  Bar bar_{this, {38, 38, 62, 6}, look::accent, look::nightLight};
  Image boost_{this, "upIcon", {22, 28, 16, 16}};
};
