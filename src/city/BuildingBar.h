// A plate with buttons for one building. It stays below it, or above one that stands at the lower edge.
#pragma once

#include "city/CtlBuildingAnimation.h"
#include "engine/Look.h"
#include "engine/Stack.h"
#include "ui/Piece.h"

class BuildingBar : public Piece {
 public:
  explicit BuildingBar(UIEngine& u) : Piece(u.cards) {
    startHidden();
    opens_ = true;
  }

  void close();
  // The one that it serves; nothing: it is closed.
  CtlBuildingAnimation* building() const { return shown() ? building_.get() : nullptr; }

  bool solid() const override { return true; }

 protected:
  void openAt(CtlBuildingAnimation& building);
  void update() override { follow(); }
  void draw(Canvas& canvas) override { look::plate(canvas, box().size()); }

 private:
  void follow();

  Ref<CtlBuildingAnimation> building_;
};
