// What the command line sets; read-only after the start.
#pragma once

#include "std.h"

struct Settings {
  std::string clientVersion = "1.0.0";
  bool allowLog = false;    // lines that tell what the game does
  bool allowRLog = false;   // the same of the link to the server
  bool allowDebug = false;
};
