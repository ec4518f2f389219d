/*
 * Checks the form by a table whose entries point to its strings, so that one loop serves all of
 * them. Numbers are moved into their range and written back, words that are too long are cut. The
 * check stops at the first entry that fails, and those after it stay as typed.
 */
#include "worldmap/ArenaForm.h"

#include <charconv>

#include "datatree/Value.h"
#include "engine/Utf8.h"

namespace {

constexpr size_t kLongest = 10;
// The ends of int stand for no limit, so clamping needs no special case; hint() looks for them to
// choose its words.
constexpr int kNone = std::numeric_limits<int>::min(), kAny = std::numeric_limits<int>::max(),
              kWager = 10'000;

constexpr ArenaForm::Entry kEntries[] = {{"ArenaName", &ArenaForm::name},
                                         {"ArenaPassword", &ArenaForm::password},
                                         {"HonorMin", &ArenaForm::honorMin, 1, kAny},
                                         {"HonorMax", &ArenaForm::honorMax, kNone, 9999},
                                         {"VIPMin", &ArenaForm::vip, 1, 10},
                                         {"WagerMoney", &ArenaForm::money, kWager, kAny},
                                         {"WagerMaterial", &ArenaForm::material, kWager, kAny},
                                         {"WagerCivRes", &ArenaForm::civRes, kWager, kAny}};

// The whole string must be a number that fits an int: an empty one, "12a" and "99999999999" give
// nothing, while "-5" is read and raised to the least later.
std::optional<int> readNumber(const std::string& value) {
  int number = 0;
  const char* last = value.data() + value.size();
  auto [end, error] = std::from_chars(value.data(), last, number);
  return error == std::errc() && end == last ? std::optional(number) : std::nullopt;
}

}  // namespace

std::span<const ArenaForm::Entry> ArenaForm::entries() { return kEntries; }

std::pair<std::string_view, std::array<int, 2>> ArenaForm::Entry::hint() const {
  if (!isNumber()) return {"UpToLetters", {toInt(kLongest)}};
  if (least == kNone) return {"NumberUpTo", {most}};
  if (most == kAny) return {"NumberFrom", {least}};
  return {"NumberBetween", {least, most}};
}

std::string_view checkFilledData(ArenaForm& form) {
  for (const ArenaForm::Entry& entry : kEntries) {
    std::string& value = form.*entry.value;
    if (entry.isNumber()) {
      std::optional<int> number = readNumber(value);
      if (!number) return "ArenaNumberMissing";
      // A VIP level of 15 becomes 10 and a wager of 500 becomes 10000, without a message.
      value = std::to_string(std::clamp(*number, entry.least, entry.most));
    } else if (std::u32string letters = toLetters(value); letters.size() > kLongest) {
      // The limit counts letters, not bytes, so no letter is cut in two. The short form is stored
      // before the message goes out, so the next check lets it pass.
      value = toUtf8(letters.substr(0, kLongest));
      return "ArenaWordTooLong";
    }
  }
  return {};
}
