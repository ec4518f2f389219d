// A scroll, a compound scroll or an item in the list of a stock: how many there are, for which unit, how strong it
// has made that, and what is under way.
#pragma once

#include "engine/Button.h"
#include "inventory/Stock.h"
#include "ui/Bar.h"
#include "ui/Countdown.h"
#include "ui/StarRow.h"

class CtlInventoryItem : public Button {
 public:
  static constexpr Size size{340, 94};
  CtlInventoryItem(Parent parent, const Stock& stock);

  void bind(const std::string& id, Action act);
  const std::string& id() const { return id_; }
  std::string caption() const override { return name_.caption(); }

  bool chosen = false;

 protected:
  void onShown() override;
  void update() override;
  void draw(Canvas& canvas) override;

 private:
  DataEngine& i_;
  const Stock& stock_;
  std::string id_;

  Room inside_{Place::inside({8, 8, 10, 8})};
  Image picture_{this, {}, inside_.left({78, 78})};
  Room title_ = inside_.top(28);
  Text count_{
      this, {}, title_.right(46), {.size = 20, .colour = look::ink, .bold = true, .align = Align::end}};
  Text name_{this, {}, title_.rest(), look::heading};
  Countdown left_{this, Countdown::clock, inside_.bottom(20), look::small};
  Room power_ = inside_.rest();
  StarRow stars_{this, power_.right(104)};
  Bar bar_{this, power_.rest()};
};
