// A boost that a brotherhood gives its members, by its number.
#pragma once

#include "core/Cost.h"
#include "core/DataEngine.h"

class BroBuff {
 public:
  BroBuff(const DataEngine& i, std::string_view index) : index(index), i_(i) {}

  const std::string index;  // its texts: "BroBuff1Name", "BroBuff1Desc"

  Value level() const { return record()["curLv"].GetNumber(); }
  Value maxLevel() const { return record()["maxLv"].GetNumber(); }
  bool isMaxLevel() const { return level() >= maxLevel(); }
  Value percent() const;  // as it is shown: rounded down
  Value ministryLevel() const { return record()["unlockForeignMinistryLv"].GetNumber(); }
  bool isUnlocked() const;  // for the player, by his foreign ministry
  Cost cost() const;        // of the next level, from the treasury; the brotherhood's level with it

 private:
  FieldView record() const;

  const DataEngine& i_;
};
