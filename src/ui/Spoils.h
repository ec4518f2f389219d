// What a victory has brought, below the words that tell of it: its stars, the goods, and what was found.
#pragma once

#include "core/Good.h"
#include "engine/Stack.h"
#include "ui/IconAmount.h"
#include "ui/Piece.h"
#include "ui/StarRow.h"

class Spoils : public Piece {
 public:
  explicit Spoils(Parent parent) : Piece(parent) { startHidden(); }

  void set(int stars, const std::vector<Lot>& brought);

  Size wish(float) const override;

 protected:
  void onFrame(float dt) override;
  void arrange() override;

 private:
  int all_ = 0;  // stars; they come one after the other
  float time_ = 0;
  StarRow stars_{this};
  Stack goods_{this, Stack::across, {}, 14}, finds_{this, Stack::across, {}, 6};
  std::vector<IconAmount*> amounts_;
  std::vector<Image*> pictures_;
};
