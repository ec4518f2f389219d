#include "net/FrameReader.h"

#include "net/Frames.h"

void FrameReader::add(std::string_view bytes) {
  bytes_.erase(0, std::exchange(start_, 0));
  bytes_ += bytes;
}

std::optional<std::string> FrameReader::next() {
  std::string_view rest = std::string_view(bytes_).substr(start_);
  if (rest.size() < 4) return std::nullopt;
  uint32_t length = 0;
  for (char byte : rest.substr(0, 4)) length = length << 8 | static_cast<unsigned char>(byte);
  if (length < kSmallestBody || length > kLargestBody)
    throw FrameError("no frame has a length of " + std::to_string(length));
  if (rest.size() - 4 < length) return std::nullopt;
  start_ += 4 + length;
  return std::string(rest.substr(4, length));
}
