// Records with a "score", the highest first. Of equals the one that stood first stays so.
#pragma once

#include "datatree/BSONObject.h"

inline std::vector<FieldView> byScore(FieldView records) {
  std::vector<FieldView> best;
  for (FieldView record : records) best.push_back(record);
  std::ranges::stable_sort(best, std::greater(), [](FieldView one) { return one["score"].GetNumber(); });
  return best;
}
