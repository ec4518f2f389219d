// How much of a day's money counts, what share of resources can be robbed, and what honour earns, by the
// figures of the game's settings.
#pragma once

#include "datatree/XSONObject.h"

class GameControl {
 public:
  explicit GameControl(XSONObject& db) : db_(db) {}

  void checkReset(Value serverTime);  // a new day begins when the last one is over
  void increaseMoney(Value incMoney);
  float getMoneyReduction() const;    // 1: money counts in full; below 0 from twice the day's allowance on
  bool isHighResourcePlayer() const;  // money or material is at least half full

  // In percent, against a player with a palace of that level.
  float getResRobPercent(Value targetLevel) const { return robPercent("resRobPercent", targetLevel); }
  float getCivRobPercent(Value targetLevel) const { return robPercent("civRobPercent", targetLevel); }

  Value getHonorRewards(Value honor) const { return honorBracket(honor)["reward"].GetNumber(); }
  Value getHonorLimit(Value honor) const { return honorBracket(honor)["limit"].GetNumber(); }

 private:
  FieldView settings(std::string_view record) const;
  float robPercent(std::string_view record, Value targetLevel) const;
  FieldView honorBracket(Value honor) const;  // nothing where none fits

  XSONObject& db_;
};
