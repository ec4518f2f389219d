// Greets the player in his language: the picture comes out of nothing, grows, and is gone.
#pragma once

#include "engine/Image.h"
#include "ui/Piece.h"

class AnimWelcome : public Piece {
 public:
  explicit AnimWelcome(Parent parent, Place place = {}) : Piece(parent, place) {}

 protected:
  void onShown() override;
  void onFrame(float dt) override;

 private:
  Image picture_{this};
  float timer_ = 0;
};
