// Lies over what is closed until a moment of the game's clock, and counts down. Gems can end that.
//
//   ClosedCover closed_{this};
//   closed_.close(until, "ShieldCover"_t);
#pragma once

#include "engine/Button.h"
#include "ui/Countdown.h"
#include "ui/Usable.h"

class ClosedCover : public Piece {
 public:
  explicit ClosedCover(Parent parent) : Piece(parent, Place::inside()) {
    startHidden();
    finish_.picture = "iconGem";
  }

  // Without a `finish` there is nothing to do but wait.
  void close(Value until, Words title, Words offer = {}, Button::Action finish = {},
             const Refusal& whyNotFinish = {}) {
    left_.until(until);
    title_.set(std::move(title));
    finish_.show(static_cast<bool>(finish));
    finish_.setCaption(std::move(offer));
    finish_.action = std::move(finish);
    setUsable(finish_, whyNotFinish);
    show();
  }
  void open() { hide(); }

  bool solid() const override { return true; }

 protected:
  void draw(Canvas& canvas) override { canvas.box({0, 0, box().w, box().h}, look::toast, look::round); }

 private:
  Room room_{Place::inside({12, 16, 12, 16})};
  Button finish_{this, {}, {}, room_.bottom(look::line), look::yes};
  Countdown left_{this, Countdown::clock, room_.bottom(40), look::title};
  Text title_{this, {}, room_.rest(), look::centred(look::onDark)};
};
