/*
 * Parses a position from text, latitude first, and gives nothing if a number is missing or out of
 * range.
 */
#include "signin/Location.h"

#include "datatree/Value.h"

std::optional<Location> Location::read(const std::string& text) {
  double latitude = 0, longitude = 0;
  if (std::sscanf(text.c_str(), "%lf,%lf", &latitude, &longitude) != 2) return std::nullopt;
  // Written as a negation so that NaN, which sscanf accepts, fails too.
  if (!(std::abs(latitude) <= 90 && std::abs(longitude) <= 180)) return std::nullopt;
  // "48.8566,2.3522" becomes longitude 235 and latitude 4886.
  return Location{toInt(roundEven(longitude * 100)), toInt(roundEven(latitude * 100))};
}
