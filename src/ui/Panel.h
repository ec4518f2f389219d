// The light sheet that most of the game's panels are drawn on. Hidden until it is opened; its × closes it.
//
//   class CtlShopBuilding : public Panel {
//    public:
//     explicit CtlShopBuilding(UIEngine& u) : Panel(u, "Buildings"_t) {}
//
//    private:
//     void redraw();  // also works while it is hidden
//
//     Text hint_{this, "BuildingsHint"_t, page.top(30), look::small};
//     RowList<CtlShopBuildingItem> items_{this, page.rest()};
//     Every second_{this, 1, [this] { redraw(); }};
//   };
#pragma once

#include "engine/Button.h"
#include "ui/Every.h"
#include "ui/Landmark.h"
#include "ui/Piece.h"
#include "ui/PopIn.h"
#include "ui/ToBeRead.h"

class Panel : public Piece {
 public:
  static constexpr Size full{900, 548};
  static constexpr float titleHeight = 56, edge = 16;

  // Without a title there is no bar at the top, and no ×.
  explicit Panel(UIEngine& u, Words caption = {}, Size size = full);

  bool solid() const override { return true; }

 protected:
  // A panel with little to say is small.
  void setHeight(float height);

  Room page;  // below the title; the widgets of the panel take their places from it
  Text title{this, {}, {}, look::title};
  Colour bar = look::plain;  // below the title

  void draw(Canvas& canvas) override;

 private:
  const float width_;
  struct Close : Button {
    using Button::Button;
    std::string caption() const override { return "×"; }
  };
  // As the back key: a panel that has to ask first does it in `onBack`.
  Close close_{this, "", [this] {
                 if (!onBack()) u.unsetPopupUI();
               }};
  WayOut out_{&close_, *this};
  PopIn opening_{this};
  ToBeRead read_;
};
