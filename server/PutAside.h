// For a file that is damaged: it goes on as NAME.damaged, for a person to look at.
#pragma once

#include "engine/Files.h"
#include "engine/Log.h"

inline void putAside(Files& files, Log& log, const std::string& name, std::string_view why) {
  std::string aside = name + ".damaged";
  log.fail(name + " is damaged, and is put aside as " + aside + ": " + std::string(why));
  files.rename(name, aside);
}
