// Chooses the level of a scroll's copies, and shows how many there are of each.
#pragma once

#include "engine/Button.h"
#include "inventory/ScrollUpgrade.h"
#include "inventory/Stock.h"

class LevelPicker : public Node {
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
