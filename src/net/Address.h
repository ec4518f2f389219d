// Where a server is found. It travels as text: the host, "@", the port.
#pragma once

#include "std.h"

struct Address {
  std::string host;
  int port = 0;

  static std::optional<Address> read(std::string_view text);  // nothing if it makes no sense
  friend auto operator<=>(const Address&, const Address&) = default;
};
