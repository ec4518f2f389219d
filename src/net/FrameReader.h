// Cuts the bytes of a connection, in whatever pieces they come, into the bodies of frames.
//
//   reader.add(piece);
//   while (auto body = reader.next()) handle(*body);
#pragma once

#include "std.h"

class FrameReader {
 public:
  // Whether to take a frame that is longer than a clear part can be. Asked as soon as its clear part is there,
  // so that a stranger can't make us keep much.
  using TakesLong = std::function<bool(std::string_view begunBody)>;

  explicit FrameReader(TakesLong takesLong = nullptr) : takesLong_(std::move(takesLong)) {}

  void add(std::string_view bytes);
  // Nothing: more bytes are needed. Throws for a length that no frame has, and for a long frame that is not
  // taken; what follows can't be read either.
  std::optional<std::string> next();

 private:
  bool mayCome(std::string_view begunBody, size_t length);

  TakesLong takesLong_;
  std::string bytes_;
  size_t start_ = 0;      // of the next frame
  bool isTaken_ = false;  // the long frame that is coming
};
