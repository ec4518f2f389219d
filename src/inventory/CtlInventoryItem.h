// A scroll, a compound scroll or an item in the list of a stock: how many there are, how strong it has made its
// unit, and how long its activation still takes.
#pragma once

#include "inventory/Stock.h"
#include "ui/Bar.h"
#include "ui/ChoiceList.h"
#include "ui/Countdown.h"
#include "ui/GoodTile.h"
#include "ui/Landmark.h"
#include "ui/StarRow.h"

class CtlInventoryItem : public Choice {
 public:
  static constexpr Size size{154, 216}, plain{154, 166};  // of a scroll, and of an item
  CtlInventoryItem(Parent parent, const Stock& stock);

 protected:
  void bound() override;
  void onShown() override;
  void update() override;

 private:
  bool isScroll() const;

  DataEngine& i_;
  const Stock& stock_;
  Lot shown_;
  Landmark name_{this};  // "scroll18"

  Room inside_{Place::inside({4, 4, 4, 4}), 3};
  Room below_ = inside_.bottom(46);
  GoodTile tile_{this};
  Bar bar_{this, below_.bottom(20)};
  StarRow stars_{this, below_.rest().middle({84, 0})};
  Countdown left_{
      this, Countdown::clock, below_.rest(), {.size = 15, .colour = look::ink, .align = Align::centre}};
};
