/*
 * Collects bytes in one buffer and moves start_ past each frame it returns. A long frame waits in
 * mayCome until its clear part can be judged.
 */
#include "net/FrameReader.h"

#include "net/Frames.h"

void FrameReader::add(std::string_view bytes) {
  // Drops the frames already read in one go, so next need not shift the buffer each time.
  bytes_.erase(0, std::exchange(start_, 0));
  bytes_ += bytes;
}

std::optional<std::string> FrameReader::next() {
  std::string_view rest = std::string_view(bytes_).substr(start_);
  if (rest.size() < 4) return std::nullopt;
  uint32_t length = 0;
  // The highest byte comes first: 0, 0, 2, 5 make 517. Without the cast, bytes from 128 up could
  // count as negative.
  for (char byte : rest.substr(0, 4)) length = length << 8 | static_cast<unsigned char>(byte);
  if (length < kSmallestBody || length > kLargestBody)
    throw FrameError("no frame has a length of " + std::to_string(length));
  rest.remove_prefix(4);
  if (!mayCome(rest, length) || rest.size() < length) return std::nullopt;
  start_ += 4 + length;
  isTaken_ = false;
  return std::string(rest.substr(0, length));
}

bool FrameReader::mayCome(std::string_view begunBody, size_t length) {
  if (!takesLong_ || isTaken_ || length <= kLargestClear) return true;
  if (!hasNakedPart(begunBody) && begunBody.size() < kLargestClear) return false;
  isTaken_ = takesLong_(begunBody);
  if (!isTaken_) throw FrameError("a frame of " + std::to_string(length) + " bytes is not taken from there");
  return true;
}
