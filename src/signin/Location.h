// Where the device is.
#pragma once

#include "std.h"

struct Location {
  // Hundredths of a degree.
  int longitude = 0, latitude = 0;

  // From "48.8566,2.3522": latitude and longitude in degrees.
  static std::optional<Location> read(const std::string& text);
};
