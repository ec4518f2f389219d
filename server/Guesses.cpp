/*
 * Counts wrong guesses for each name and sets a time until which it must wait; callers ask
 * mustWait first, then report wrong or right.
 */
#include "server/Guesses.h"

#include "datatree/Value.h"
#include "server/GameTime.h"

namespace {
constexpr int kFree = 5;
constexpr Value kFirstWait = kSecond, kLongestWait = kMinute, kForgotten = kHour;
constexpr size_t kMany = 10'000;
}  // namespace

bool Guesses::mustWait(const std::string& who) const {
  auto count = counts_.find(who);
  return count != counts_.end() && time_.now() < count->second.until;
}

void Guesses::wrong(const std::string& who) {
  int64_t now = time_.now();
  // Only a large map is cleared, of entries whose wait ended over an hour ago.
  if (counts_.size() > kMany)
    std::erase_if(counts_, [&](const auto& one) { return one.second.until + kForgotten < now; });
  Count& count = counts_[who];
  if (count.until + kForgotten < now) count.wrong = 0;
  // The first four wrong guesses cost nothing. The fifth costs 1 second, the sixth 2, the tenth
  // 32, and from the eleventh on it is the full minute. The shift stops at 10, so a high count
  // can't overflow.
  int over = ++count.wrong - kFree;
  count.until = now + (over < 0 ? 0 : std::min(kLongestWait, kFirstWait << std::min(over, 10)));
}
