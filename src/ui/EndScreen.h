// The last screen of a game that can't go on: tells why, offers one way out, and ends the game after a while.
#pragma once

#include "engine/Button.h"
#include "engine/Cover.h"
#include "ui/Bar.h"
#include "ui/Piece.h"

class EndScreen : public Piece {
 public:
  explicit EndScreen(Parent parent);

  void setMessage(Words message) { message_.set(std::move(message)); }
  // In place of "Exit". The game goes on until it ends by itself.
  void setButton(Words caption, Button::Action act);
  void setUsable(bool usable) { button_.setInteractable(usable); }
  void setProgress(double ratio);  // of a download
  void setTime(double seconds);    // until the game ends; only a short one is shown

  bool solid() const override { return true; }
  bool onBack() override {
    exit();
    return true;
  }

 protected:
  void exit();
  void onFrame(float dt) override;
  void arrange() override;
  void draw(Canvas& canvas) override;

 private:
  double left_ = 20;
  bool ended_ = false;
  Image picture_{this, "Hourglass"};
  Text message_{this, "", {}, look::centred({.size = 24, .colour = look::inkOnDark, .bold = true})};
  Bar bar_{this, {}, look::accent, look::nightLight};
  Button button_{this, "Exit"_t, [this] { exit(); }};
  Text time_{this,
             [this] { return std::to_string(static_cast<int>(std::ceil(left_))) + text("S"); },
             {},
             look::centred(look::smallOnDark)};
};
