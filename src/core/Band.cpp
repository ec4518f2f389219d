/*
 * Finds a number's band in two layouts of a table. bandOf looks at all rows, so their order
 * doesn't matter; bandBetween counts up from 1 and stops at the first gap.
 */
#include "core/Band.h"

#include <charconv>

int bandOf(FieldView table, std::string_view prefix, std::string_view from, Value number) {
  int reached = 0, holds = 0;
  for (auto [name, band] : table) {
    if (!name.starts_with(prefix) || !band[from] || band[from] > number) continue;
    int n = 0;
    const char* end = name.data() + name.size();
    // The whole rest of the name must be a number from 1 up: with the prefix "v", "v2" counts and
    // "v2x" doesn't.
    if (std::from_chars(name.data() + prefix.size(), end, n).ptr != end || n < 1) continue;
    reached = std::max(reached, n);
    FieldView max = band["max"];
    // With 1 to 10 and 10 to 20, the number 10 lies in both, and the lower band wins.
    if (max && (max == 0 || max >= number)) holds = holds == 0 ? n : std::min(holds, n);
  }
  return holds > 0 ? holds : reached;
}

int bandBetween(FieldView table, std::string_view prefix, Value number) {
  for (int n = 1;; ++n) {
    std::string name = std::string(prefix) + std::to_string(n);
    FieldView min = table[name + "Min"], max = table[name + "Max"];
    if (!min || !max) return 0;
    if (min <= number && max >= number) return n;
  }
}
