/*
 * Writes numbers, times and marks as text for the player. Signs and unit words come from the
 * `LngManager` that the caller hands in, and nothing is kept between calls. Prices, signed numbers
 * and estimates go through `getNumberText`, fractions through `getDecimalText`, and the percent
 * functions add their sign to either a whole number or a fraction. Times are cut down to whole
 * units and differ in how many units they show.
 */
#include "core/Format.h"

#include "core/Cost.h"
#include "engine/Look.h"
#include "storage/LngManager.h"

namespace {

std::string coloured(std::string_view colour, std::string_view text) {
  return "<color=#" + std::string(colour) + ">" + std::string(text) + "</color>";
}

template <class... Parts>
std::string join(const Parts&... parts) {
  std::ostringstream text;
  (text << ... << parts);
  return text.str();
}

// A unit ends with the space that is wanted before the next one.
std::string trimmed(std::string text) {
  while (text.ends_with(' ')) text.pop_back();
  return text;
}

}  // namespace

// --- Numbers

std::string getNumberText(Value number, const LngManager& lng) {
  std::string digits = std::to_string(number), text;
  for (size_t at = 0; at < digits.size(); ++at) {
    // A group starts where the count of digits left is a multiple of three, but not right behind
    // the minus: -123456 becomes -123,456 and not -,123,456.
    if (at > 0 && digits[at - 1] != '-' && (digits.size() - at) % 3 == 0)
      text += lng.language().signs.thousands;
    text += digits[at];
  }
  return text;
}

std::string getPriceText(Value price, const LngManager& lng) {
  return price == Cost::unknown ? "?" : getNumberText(price, lng);
}

std::string getSignedNumberText(Value number, const LngManager& lng) {
  // A minus is already in the number's own text. Zero gets a plus.
  return (number < 0 ? "" : "+") + getNumberText(number, lng);
}

std::string getDecimalText(double number, int places, const LngManager& lng) {
  std::ostringstream written;
  written << std::fixed << std::setprecision(places) << number;
  std::string text = written.str();
  // With no places there is no point to replace. Thousands are not grouped here.
  if (size_t point = text.find('.'); point != text.npos)
    text.replace(point, 1, lng.language().signs.decimals);
  return text;
}

std::string getPercentText(Value percent, const LngManager& lng) {
  return std::to_string(percent) + std::string(lng.language().signs.percent);
}

std::string getPercentText(double percent, int places, const LngManager& lng) {
  return getDecimalText(percent, places, lng) + std::string(lng.language().signs.percent);
}

std::string getPartText(double part, const LngManager& lng) {
  // Tenths of a percent, so that the last digit decides on the places: 0.075 gives 75 and is shown
  // as 7.5%, 0.1 gives 100 and is shown as 10%.
  const Value tenths = roundEven(part * 1000);
  return getPercentText(static_cast<double>(tenths) / 10, tenths % 10 ? 1 : 0, lng);
}

std::string getSignedPercentText(Value percent, const LngManager& lng) {
  return (percent < 0 ? "" : "+") + getPercentText(percent, lng);
}

std::string getAmbiguousNumberText(Value number, const LngManager& lng) {
  constexpr Value kLargestPlace = 10'000'000;
  Value place = 1;
  while (place < kLargestPlace && number / place >= 10) place *= 10;
  std::string text = getNumberText(number < 10 && number >= 0 ? 0 : number / place * place, lng);
  std::ranges::replace(text, '0', '?');
  return text;
}

void addToList(std::string& list, std::string_view part, const LngManager& lng) {
  if (!list.empty()) list += lng.language().signs.comma;
  list += part;
}

// --- Marks

std::string getGreenText(std::string_view text) { return coloured("005C00", text); }
std::string getLightGreenText(std::string_view text) { return coloured("1BE800FF", text); }
std::string getRedText(std::string_view text) { return coloured("A12727", text); }
std::string getGreenNumberText(Value number, const LngManager& lng) {
  return getGreenText(getNumberText(number, lng));
}
std::string getQualityText(int quality, std::string_view text) {
  // The quality is used as an index as it is, so it has to be one that the table of inks has.
  return coloured(look::qualityInk[static_cast<size_t>(quality)], text);
}

// --- Times

std::string getCountdownText(Value span) {
  constexpr Value kHundredthsBelow = 30 * kMinute;
  if (span < 0) return "";
  // Minutes and seconds are not padded: 3,943,000 is 1:5:43. Below half an hour hundredths take
  // the place of the hours, and these are padded: 200,070 is 3:20 with a small :07.
  Value minutes = span % kHour / kMinute, s = span % kMinute / kSecond, hundredths = span % kSecond / 10;
  if (span >= kHundredthsBelow) return join(span / kHour, ':', minutes, ':', s);
  // Small, because they would be read as seconds.
  return join(minutes, ':', s, "<small>", hundredths < 10 ? ":0" : ":", hundredths, "</small>");
}

std::string getReadableCountdownText(Value span, const LngManager& lng) {
  if (span < 0) return "- - -";
  auto two = [&](Value one, std::string_view unit, Value other, std::string_view otherUnit) {
    return join(one, lng.getText(unit), " : ", other, lng.getText(otherUnit));
  };
  // The span chooses the larger unit, and what is below the second one is dropped: 100,000,000 is
  // 1 day and 3 hours.
  if (span >= kDay) return two(span / kDay, "D", span % kDay / kHour, "H");
  if (span >= kHour) return two(span / kHour, "H", span % kHour / kMinute, "M");
  return two(span / kMinute, "M", span % kMinute / kSecond, "S");
}

std::string getTimeStampText(Value since, const LngManager& lng) {
  if (since < 0) return lng.getText("JustNow");
  const bool inHours = since >= kHour;
  // Only full units count: 59 seconds are 0 minutes, and 119 minutes are 1 hour.
  const std::string number = std::to_string(since / (inHours ? kHour : kMinute));
  const std::string_view unit = inHours ? "HourAgo" : "MinAgo";
  const std::string text = lng.getText(unit);
  // Without a place for it, the number stands in front.
  return text.find("[1]") == text.npos ? number + text : lng.getText(unit, {number});
}

std::string getReadableTime(Value seconds, const LngManager& lng) {
  const Value span = safeMultiply(seconds, kSecond);
  // Hours go on past a day here: 172,800 seconds are 48 hours and 0 minutes.
  if (span >= kHour)
    return trimmed(join(span / kHour, lng.getText("Hr"), span % kHour / kMinute, lng.getText("Min")));
  return trimmed(join(span / kMinute, lng.getText("Min"), span % kMinute / kSecond, lng.getText("Sec")));
}

std::string getDurationText(Value seconds, const LngManager& lng) {
  const Value span = safeMultiply(seconds, kSecond);
  auto only = [&](Value unit, std::string_view name) {
    return trimmed(join(span / unit, lng.getText(name)));
  };
  if (span < kMinute) return only(kSecond, "Sec");
  // Days come before hours because a full day is also a full number of hours: 604,800 seconds are
  // 7 days, 90,000 are 25 hours. What is no full number of one unit, such as 5,400, gets two from
  // `getReadableTime`.
  if (span % kDay == 0) return join(span / kDay, "\u00a0", lng.getText("D"));  // they stay on one line
  if (span % kHour == 0) return only(kHour, "Hr");
  if (span < kHour && span % kMinute == 0) return only(kMinute, "Min");
  return getReadableTime(seconds, lng);
}
