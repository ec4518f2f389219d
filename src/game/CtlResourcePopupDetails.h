// The card of a counter: how much the player can keep, and what he gains each hour.
#pragma once

#include "core/BuildingKind.h"
#include "engine/Image.h"
#include "engine/Text.h"
#include "ui/Piece.h"

class CtlResourcePopup;

class CtlResourcePopupDetails : public Piece {
 public:
  explicit CtlResourcePopupDetails(Parent parent);

  void open(const CtlResourcePopup& counter);

 protected:
  void draw(Canvas& canvas) override { look::plate(canvas, box().size()); }

 private:
  std::string resourceNumber() const;
  std::string production() const;
  std::string buff() const;

  const BuildingKind* maker_ = &kind::bank;
  Text title_{this, "", {16, 10, 268, 50}, look::in(look::accent, look::onDark)};
  Image icon_{this, "", {16, 66, 32, 32}}, productionIcon_{this, "", {16, 104, 32, 32}},
      buffIcon_{this, "upIcon", {16, 142, 32, 32}};
  Text number_{this, [this] { return resourceNumber(); }, {60, 66, 228, 32}, look::onDark};
  Text production_{this, [this] { return production(); }, {60, 104, 228, 32}, look::onDark};
  Text buff_{this, [this] { return buff(); }, {60, 142, 228, 32}, look::smallOnDark};
};
