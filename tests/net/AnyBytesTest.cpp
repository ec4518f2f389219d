/*
 * Replays the saved inputs and then good frames, shortened or damaged; whatever isn't a proper
 * refusal escapes takeAnyBytes and fails the test.
 */
#include "tests/net/AnyBytes.h"

#include <gtest/gtest.h>

#include "tests/net/FixedFrames.h"

namespace {

TEST(AnyBytes, BreakNothing) {
  for (const auto& file : std::filesystem::directory_iterator(PALISADE_ROOT "/tests/net/failed"))
    EXPECT_NO_THROW(takeAnyBytes(readWhole(file.path()))) << file.path();

  // Good frames, cut off at each place and with each byte damaged.
  for (const FixedFrame& frame : fixedFrames()) {
    for (size_t at = 0; at < frame.bytes.size(); ++at) {
      std::string damaged = frame.bytes;
      // Flips one bit, and a different one from byte to byte: at 9 it is 1 << 1.
      damaged[at] ^= static_cast<char>(1 << at % 8);
      takeAnyBytes('\0' + damaged);
      for (char reader : {'\1', '\2'}) {
        takeAnyBytes(reader + frame.bytes.substr(4, at));
        takeAnyBytes(reader + damaged.substr(4));
      }
    }
  }
}

}  // namespace
