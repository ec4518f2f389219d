// Chooses the level of a scroll's copies, and shows how many there are of each.
#pragma once

#include "engine/Button.h"
#include "inventory/ScrollUpgrade.h"
#include "inventory/Stock.h"
#include "ui/Piece.h"

class LevelPicker : public Piece {
 public:
  LevelPicker(Parent parent, Place place, const Stock& stock);

  void set(const std::string& scroll);  // another one begins with its first level
  void choose(int level);
  int level() const { return level_; }

 private:
  const Stock& stock_;
  std::string scroll_;
  int level_ = 1;
  std::array<Button*, ScrollUpgrade::lastLevel> buttons_;
};
