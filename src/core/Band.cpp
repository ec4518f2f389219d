#include "core/Band.h"

#include <charconv>

int bandOf(FieldView table, std::string_view prefix, std::string_view from, Value number) {
  int reached = 0, holds = 0;
  for (auto [name, band] : table) {
    if (!name.starts_with(prefix) || !band[from] || band[from] > number) continue;
    int n = 0;
    const char* end = name.data() + name.size();
    if (std::from_chars(name.data() + prefix.size(), end, n).ptr != end || n < 1) continue;
    reached = std::max(reached, n);
    FieldView max = band["max"];
    if (max && (max == 0 || max >= number)) holds = holds == 0 ? n : std::min(holds, n);
  }
  return holds > 0 ? holds : reached;
}
