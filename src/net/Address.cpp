/*
 * Splits the text at its first "@" and accepts a port from 1 to 65535 with nothing after it:
 * "host@8080" is read, "@80", "host@", "host@80x" and "host@70000" are not.
 */
#include "net/Address.h"

#include <charconv>

std::optional<Address> Address::read(std::string_view text) {
  size_t at = text.find('@');
  if (at == 0 || at == std::string_view::npos) return std::nullopt;
  Address address{.host = std::string(text.substr(0, at))};
  const char* end = text.data() + text.size();
  auto [stop, error] = std::from_chars(text.data() + at + 1, end, address.port);
  if (error != std::errc() || stop != end || address.port < 1 || address.port > 65535) return std::nullopt;
  return address;
}
