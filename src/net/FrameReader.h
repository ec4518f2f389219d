// Cuts the bytes of a connection, in whatever pieces they come, into the bodies of frames.
//
//   reader.add(piece);
//   while (auto body = reader.next()) handle(*body);
#pragma once

#include "std.h"

class FrameReader {
 public:
  void add(std::string_view bytes);
  // Nothing: more bytes are needed. Throws for a length that no frame has; what follows can't be read either.
  std::optional<std::string> next();

 private:
  std::string bytes_;
  size_t start_ = 0;  // of the next frame
};
