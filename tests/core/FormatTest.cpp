/*
 * Writes numbers, percentages and spans of time as text in the player's language. The signs and
 * words come from the language manager, which the tests switch or feed with texts, so the same
 * call gives different results. Countdowns and ages take milliseconds, while lengths of time take
 * seconds.
 */
#include "core/Format.h"

#include "datatree/BSONObject.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "storage/LngManager.h"
#include "tests/shared/TestPlatform.h"

namespace {

constexpr Value kMost = std::numeric_limits<Value>::max();

struct FormatTest : testing::Test {
  // The order matters: the files need folder and log, and the language manager needs the files.
  TestFolder folder;
  Log log{false};
  Files files{folder / "data", PALISADE_ROOT "/assets", log};
  LngManager lng{files, log, "EN"};
};

TEST_F(FormatTest, NumbersReadAsPeopleWriteThem) {
  struct Case {
    Value number;
    std::string text, ambiguous;
  };
  // The estimate hides digits but keeps the separators and the length, so the size of the number
  // can still be seen. A single digit is hidden altogether, while 12,345 keeps its first and
  // 234,567,890 its first two.
  for (auto& [number, text, ambiguous] : std::vector<Case>{
           {0, "0", "?"},
           {9, "9", "?"},
           {10, "10", "1?"},
           {100, "100", "1??"},
           {12'345, "12,345", "1?,???"},
           {9'999'999, "9,999,999", "9,???,???"},
           {10'000'000, "10,000,000", "1?,???,???"},
           {234'567'890, "234,567,890", "23?,???,???"},
           {-1'203, "-1,203", "-1,2?3"},
           {kMost, "9,223,372,036,854,775,807", "9,223,372,?36,85?,???,???"},
       }) {
    EXPECT_EQ(getNumberText(number, lng), text);
    EXPECT_EQ(getAmbiguousNumberText(number, lng), ambiguous);
  }
}

TEST_F(FormatTest, EachLanguageHasItsOwnSigns) {
  struct Case {
    std::string_view language;
    std::string number, percent, decimal, estimate;
  };
  for (auto& [language, number, percent, decimal, estimate] : std::vector<Case>{
           {"EN", "42,000", "+10%", "12.5%", "1?,???"},
           {"DE", "42.000", "+10\u00a0%", "12,5\u00a0%", "1?.???"},
           {"FR", "42\u00a0000", "+10\u00a0%", "12,5\u00a0%", "1?\u00a0???"},
           {"RU", "42\u00a0000", "+10%", "12,5%", "1?\u00a0???"},
           {"JP", "42,000", "+10%", "12.5%", "1?,???"},
       }) {
    // One manager serves all the rows, so the signs of the language before must not linger.
    lng.changeLngName(language);
    EXPECT_EQ(getNumberText(42'000, lng), number);
    EXPECT_EQ(getSignedPercentText(10, lng), percent);
    EXPECT_EQ(getPercentText(12.5, 1, lng), decimal);
    // This one takes a fraction, so 0.125 has to read like 12.5 percent above. A whole percentage
    // gets no decimal: 0.1 reads as 10.
    EXPECT_EQ(getPartText(0.125, lng), decimal);
    EXPECT_EQ('+' + getPartText(0.1, lng), percent);
    EXPECT_EQ(getAmbiguousNumberText(12'345, lng), estimate);
  }
}

TEST_F(FormatTest, TimesChangeTheirUnitsAtTheirBorders) {
  struct Case {
    Value span;
    std::string clock, readable, ago;
  };
  // Below 1,800,000 milliseconds the clock shows minutes, seconds and hundredths: 65,432 is
  // 1:5:43. From half an hour on it shows hours, minutes and seconds. Only the readable form turns
  // hours into days: 90,061,000 is 25:1:1 on the clock, but one day and one hour there.
  for (auto& [span, clock, readable, ago] : std::vector<Case>{
           {-1, "", "- - -", "just now"},
           {5, "0:0:00", "0m : 0s", "0 min ago"},
           {59'000, "0:59:00", "0m : 59s", "0 min ago"},
           {65'432, "1:5:43", "1m : 5s", "1 min ago"},
           {1'799'999, "29:59:99", "29m : 59s", "29 min ago"},
           {1'800'000, "0:30:0", "30m : 0s", "30 min ago"},
           {3'599'999, "0:59:59", "59m : 59s", "59 min ago"},
           {3'600'000, "1:0:0", "1h : 0m", "1 h ago"},
           {3'723'000, "1:2:3", "1h : 2m", "1 h ago"},
           {86'399'999, "23:59:59", "23h : 59m", "23 h ago"},
           {90'061'000, "25:1:1", "1d : 1h", "25 h ago"},
       }) {
    EXPECT_EQ(shown(getCountdownText(span)), clock) << span;
    EXPECT_EQ(getReadableCountdownText(span, lng), readable) << span;
    EXPECT_EQ(getTimeStampText(span, lng), ago) << span;
  }
  lng.updateLngData("EN", BSONObject{{"MinAgo", " minutes ago"}});  // a text without a place for the number
  // The number is put in front if the text has no place for it; the 5 seconds beyond two minutes
  // are dropped.
  EXPECT_EQ(getTimeStampText(125'000, lng), "2 minutes ago");
  // This form shows its second unit even if it is 0, as in an hour and 0 minutes. getDurationText
  // leaves such a part out, so 14,400 seconds are just 4 hours.
  EXPECT_EQ(getReadableTime(3599, lng), "59 min 59 s");
  EXPECT_EQ(getReadableTime(3600, lng), "1 h 0 min");
  for (auto& [seconds, length] : std::vector<std::pair<Value, std::string>>{{0, "0 s"},
                                                                            {45, "45 s"},
                                                                            {360, "6 min"},
                                                                            {365, "6 min 5 s"},
                                                                            {5400, "1 h 30 min"},
                                                                            {14'400, "4 h"},
                                                                            {604'800, "7\u00a0d"}})
    EXPECT_EQ(getDurationText(seconds, lng), length);
}

}  // namespace
