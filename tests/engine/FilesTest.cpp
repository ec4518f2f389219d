/*
 * Writes, reads and removes files through Files, with the allow hook playing a disk that stops or
 * fails. A file must be whole, with its old or its new content, and names must not lead out of
 * their folder. The log's count of errors tells a file that merely isn't there from a real
 * failure.
 */
#include "engine/Files.h"

#include <gtest/gtest.h>

#include "engine/Log.h"
#include "tests/shared/TestFolder.h"

namespace {

struct FilesTest : testing::Test {
  TestFolder folder;
  Log log{false};
  // Built last, because it needs the folder and the log above.
  Files files{folder / "data/of/player", folder / "assets", log};
};

TEST_F(FilesTest, KeepsWhatWasWritten) {
  // The length is given because the string would otherwise end at its zero byte.
  std::string content("a\0b\r\n\xff", 6);
  content += std::string(200'000, 'x');
  EXPECT_FALSE(files.exists("second/pi.bytes"));
  EXPECT_EQ(files.read("second/pi.bytes"), std::nullopt);
  EXPECT_TRUE(files.write("second/pi.bytes", content));
  EXPECT_EQ(files.read("second/pi.bytes"), content);
  EXPECT_TRUE(files.write("second/pi.bytes", ""));
  EXPECT_EQ(files.read("second/pi.bytes"), "");

  EXPECT_TRUE(files.remove("second/pi.bytes"));
  // Removing what is already gone counts as success.
  EXPECT_TRUE(files.remove("second/pi.bytes"));
  EXPECT_FALSE(files.exists("second/pi.bytes"));
  EXPECT_EQ(files.read("second"), std::nullopt);
  EXPECT_EQ(log.errors(), 0);
}

// Whichever operation is the last that the disk carries out, the file is whole.
TEST_F(FilesTest, AStoppedWriteLeavesTheOldFileOrTheNewOne) {
  std::set<std::string> found;
  bool written = false;
  // Each round lets one more operation through, from none at all, until the write succeeds. Once
  // the new content has been seen, found holds two texts and every later round must show the new
  // one, even if a step after the replacement fails and write returns false.
  for (int done = 0; !written; ++done) {
    ASSERT_LT(done, 20);
    files.allow = nullptr;
    ASSERT_TRUE(files.write("auth.db", "old"));
    int errors = log.errors();
    files.allow = [left = done](std::string_view, const Files::Path&) mutable { return left-- > 0; };
    written = files.write("auth.db", "new, and longer");
    std::string content = files.read("auth.db").value_or("lost");
    found.insert(content);
    EXPECT_EQ(content, written || found.size() > 1 ? "new, and longer" : "old") << done;
    EXPECT_EQ(log.errors() > errors, !written) << done;
  }
  EXPECT_EQ(found.size(), 2u);
}

TEST_F(FilesTest, OneFailureLeavesNothingBehind) {
  ASSERT_TRUE(files.write("auth.db", "old"));
  // Everything but the flush is allowed, so the write can still clear away auth.db.new.
  files.allow = [](std::string_view operation, const Files::Path&) { return operation != "flush"; };
  EXPECT_FALSE(files.write("auth.db", "new"));
  EXPECT_EQ(files.read("auth.db"), "old");
  EXPECT_FALSE(files.exists("auth.db.new"));
}

TEST_F(FilesTest, NamesStayInTheirFolder) {
  std::filesystem::create_directories(folder / "assets/Texts");
  std::ofstream(folder / "assets/Texts/EN.json") << "{}";
  std::ofstream(folder / "secret") << "key";
  EXPECT_EQ(files.asset("Texts/EN.json"), "{}");
  EXPECT_EQ(files.asset("Texts/XX.json"), std::nullopt);
  EXPECT_EQ(log.errors(), 0);

  // Seen from assets, the first two names lead to a secret that does exist, so nullopt means
  // refused, not missing.
  for (const std::string& name : {std::string("../secret"), std::string("Texts/../../secret"),
                                  (folder / "secret").string(), std::string(""), std::string("a\0b", 3)}) {
    EXPECT_EQ(files.asset(name), std::nullopt) << name;
    EXPECT_EQ(files.read(name), std::nullopt) << name;
    EXPECT_FALSE(files.write(name, "mine")) << name;
    EXPECT_FALSE(files.remove(name)) << name;
  }
  EXPECT_TRUE(std::filesystem::exists(folder / "secret"));
  EXPECT_GT(log.errors(), 0);
}

}  // namespace
