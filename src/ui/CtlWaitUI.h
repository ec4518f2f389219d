// Keeps the player from pressing anything while the game
// waits. When it takes longer, a tip shortens the time.
#pragma once

#include "engine/AnimWait.h"
#include "engine/Image.h"
#include "engine/Text.h"
#include "ui/Piece.h"

class CtlWaitUI : public Piece {
 public:
  explicit CtlWaitUI(Parent parent) : Piece(parent) {}

  bool solid() const override { return true; }
  bool onBack() override { return true; }  // nor that key

 protected:
  void onShown() override;
  void onFrame(float dt) override;
  void draw(Canvas& canvas) override;

 private:
  std::string getQuote();

  float waited_ = 0;
  Node plate_{this, Place::inside().middle({560, 150})};
  AnimWait sign_{&plate_, {20, 27, 96, 96}};
  Image hourglass_{&plate_, "Hourglass", {44, 51, 48, 48}};
  Text notice_{&plate_, "", {124, 16, 420, 118}, look::in(look::inkOnDark)};
};
