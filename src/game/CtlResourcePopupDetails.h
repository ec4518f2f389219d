// The card of a counter: how much the player can keep, and what he gains each hour.
#pragma once

#include "core/BuildingKind.h"
#include "ui/IconAmount.h"
#include "ui/Piece.h"

class CtlResourcePopup;

class CtlResourcePopupDetails : public Piece {
 public:
  explicit CtlResourcePopupDetails(Parent parent);

  void open(const CtlResourcePopup& counter);

 protected:
  void update() override;
  void draw(Canvas& canvas) override { look::plate(canvas, box().size()); }

 private:
  const BuildingKind* maker_ = &kind::bank;
  Text title_{this, "", {16, 10, 268, 50}, look::in(look::accent, look::onDark)};
  IconAmount number_{this, "", {16, 66, 272, 32}, look::onDark};
  IconAmount production_{this, "", {16, 104, 272, 32}, look::onDark};
  IconAmount buff_{this, "upIcon", {16, 142, 272, 32}, look::smallOnDark};
};
