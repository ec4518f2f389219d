/*
 * Checks that preferences survive a restart, a damaged file and a failing disk. A restart is
 * played by making another Preferences on the same folder, which has to read what the first one
 * wrote. Writing happens within set and remove, whose result tells whether the file is up to date,
 * while the value in memory holds even if the writing failed.
 */
#include "engine/Preferences.h"

#include <gtest/gtest.h>

#include "engine/Files.h"
#include "engine/Log.h"
#include "tests/shared/TestFolder.h"

namespace {

// The members are built in this order and each needs those above it, so moving one would hand on
// an object that does not exist yet.
struct PreferencesTest : testing::Test {
  TestFolder folder;
  Log log{false};
  Files files{folder.path, folder.path, log};
  Preferences preferences{files, log};
};

TEST_F(PreferencesTest, ComeBackAfterARestart) {
  // These go into the names as well as the values, so quotes, line breaks, a zero byte and bytes
  // that are not UTF-8 must survive on both sides of the equals sign.
  const std::vector<std::string> texts = {
      "",
      "AR",
      "two\nlines\r\n",
      "\"quoted\" = \"more\"",
      "C:\\new\\road",
      "\\",
      "العربية 日本語",
      "{\"a\":{\"b\":1}}",
      std::string("a\0b", 3),
      "12",
      " = 5 ",
      "\xff\xfe",
  };
  for (const auto& text : texts) EXPECT_TRUE(preferences.set("of " + text, text));
  for (int64_t number : {INT64_MIN, int64_t{0}, INT64_MAX}) preferences.set(std::to_string(number), number);

  Preferences again(files, log);
  for (const auto& text : texts) EXPECT_EQ(again.text("of " + text, "lost"), text);
  for (int64_t number : {INT64_MIN, int64_t{0}, INT64_MAX}) {
    EXPECT_EQ(again.number(std::to_string(number), 77), number);
  }
  EXPECT_EQ(again.number("of 12", -1), -1);  // a text is no number
  // This name holds a number, and asking for it as a text gives the fallback.
  EXPECT_EQ(again.text("0", "none"), "none");
  EXPECT_EQ(again.number("QualityLevel", -1), -1);

  EXPECT_TRUE(again.remove("of AR"));
  EXPECT_FALSE(Preferences(files, log).has("of AR"));
  EXPECT_TRUE(Preferences(files, log).has("of 12"));
  EXPECT_EQ(log.errors(), 0);
}

TEST_F(PreferencesTest, ADamagedFileLosesItsDamagedLinesOnly) {
  // The damage in turn: a missing closing quote, a number too big for 64 bits, a name cut at its
  // escape, bytes that form no name, and letters behind the closing quote. The last line is whole
  // and counts even without a line break.
  std::ofstream(folder / "preferences.txt") << "\"first\" = 1\n"
                                               "\"cut\" = \"lo\n"
                                               "\"wide\" = 99999999999999999999\n"
                                               "\"ends\\\n"
                                               "\x01\x02 = 3\n"
                                               "\"second\" = \"b\"tail\n"
                                               "\"last\" = \"c\"";
  Preferences read(files, log);
  EXPECT_EQ(read.number("first"), 1);
  EXPECT_EQ(read.text("last"), "c");
  for (const char* name : {"cut", "wide", "second"}) EXPECT_FALSE(read.has(name)) << name;
  // Several bad lines make one error for the whole file.
  EXPECT_EQ(log.errors(), 1);
}

TEST_F(PreferencesTest, AreWrittenWhenSomethingChangedAndUntilItWorks) {
  int writes = 0;
  bool full = true;
  files.allow = [&](std::string_view operation, const Files::Path&) {
    writes += operation == "write";
    // False makes the operation fail, as a full disk would.
    return !full;
  };
  EXPECT_FALSE(preferences.set("Mute", 1));
  EXPECT_EQ(preferences.number("Mute"), 1);
  full = false;
  // The value is the same as in memory, yet it must be written, because the last attempt failed.
  EXPECT_TRUE(preferences.set("Mute", 1));
  EXPECT_EQ(Preferences(files, log).number("Mute"), 1);
  EXPECT_EQ(writes, 2);
  EXPECT_TRUE(preferences.set("Mute", 1));
  // Removing what is not there succeeds and writes nothing.
  EXPECT_TRUE(preferences.remove("other"));
  EXPECT_EQ(writes, 2);
}

}  // namespace
