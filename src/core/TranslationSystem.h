// Translates what players write into the language of the one who reads it, over a service on the web. Without
// the service's address and a key there is no translation.
//
//   auto translated = co_await i.translation.translate(message);
//   if (translated) show(*translated);
#pragma once

#include "core/DataEngine.h"
#include "engine/Routine.h"

class TranslationSystem {
 public:
  explicit TranslationSystem(DataEngine& i) : i_(i) {}

  RoutineOf<std::optional<std::string>> translate(std::string text);  // nothing: it can't be had now

 private:
  std::string clientKey() const;
  RoutineOf<bool> renewToken();

  DataEngine& i_;
  std::string token_;
  double renewed_ = 0;  // when, by the game's clock
};
