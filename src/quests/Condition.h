// What a quest waits for: a number that lies somewhere in the player's data, and how large it has to be.
//
//   Condition ready = counter("barrackLv").atLeast(3);
//   if (ready.holds(i.d.db)) ...
#pragma once

#include "datatree/Field.h"
#include "std.h"

struct Condition {
  std::vector<std::string> place;  // the names on the way to the number
  Value number = 0;
  bool exactly = false;  // more is too much

  Value read(FieldView player) const;  // a text there counts as 1, and so does "true"
  bool holds(FieldView player) const {
    Value now = read(player);
    return exactly ? now == number : now >= number;
  }
};

struct Counter {
  std::string path;

  Condition is(Value number) const;
  Condition atLeast(Value number) const;
};

// Counters have names: "bankNr", "palaceLv", "civStat12", "WaterBait", "matchBattleCount". Nothing: there is none of
// that name.
const Counter* findCounter(const std::string& name);
