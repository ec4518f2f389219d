/*
 * Fills the three places of the text from `values`; those not given become empty strings.
 */
#include "core/Refusal.h"

#include "storage/LngManager.h"

std::string Refusal::words(const LngManager& lng) const {
  if (text.empty()) return "";
  auto value = [this](size_t n) { return n < values.size() ? std::string_view(values[n]) : ""; };
  return lng.getText(text, {value(0), value(1), value(2)});
}
