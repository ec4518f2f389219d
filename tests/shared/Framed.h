// A frame of any bytes, also of those that nobody should send.
#pragma once

#include "std.h"

inline std::string framed(std::string_view body) {
  std::string length;
  for (int shift : {24, 16, 8, 0}) length += static_cast<char>(body.size() >> shift);
  return length.append(body);
}
