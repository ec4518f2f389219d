/*
 * Merges lines with the same good and id: amounts add up, but of two level needs the higher one
 * holds, so 5 and 8 ask for 8, not 13.
 */
#include "core/Cost.h"

void Cost::add(const Line& line) {
  auto same =
      std::ranges::find_if(lots_, [&](const Lot& lot) { return lot.good == line.good && lot.id == line.id; });
  if (same == lots_.end()) {
    lots_.push_back(line);
  } else if (line.good->price == Good::Price::level) {
    same->amount = std::max(same->amount, line.amount);
  } else {
    same->amount = safeAdd(same->amount, line.amount);
  }
}
