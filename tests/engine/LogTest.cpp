/*
 * Points std::cerr at a buffer that can refuse text, and checks that the log loses the refused
 * line alone and writes again afterwards.
 */
#include "engine/Log.h"

#include <gtest/gtest.h>

namespace {

struct Disk : std::stringbuf {
  bool isFull = false;

 private:
  std::streamsize xsputn(const char* text, std::streamsize size) override {
    // A short count puts an ostream into a failed state that lasts until it is cleared.
    return isFull ? 0 : std::stringbuf::xsputn(text, size);
  }
};

TEST(Log, WritesAgainWhenTheDiskHasRoomAgain) {
  Disk disk;
  std::streambuf* before = std::cerr.rdbuf(&disk);
  Log log;
  for (bool isFull : {false, true, false}) {
    disk.isFull = isFull;
    log.fail(isFull ? "lost" : "told");
  }
  std::cerr.rdbuf(before);
  EXPECT_EQ(disk.str(), "told\ntold\n");
}

}  // namespace
