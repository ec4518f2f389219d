// Translates what players write into the language of the one who reads it, over a service on the web. Without
// the service's address and a key there is no translation.
//
//   content.set(i.translation.translated(message));  // in each frame
#pragma once

#include "core/DataEngine.h"
#include "engine/Routine.h"

class TranslationSystem {
 public:
  explicit TranslationSystem(DataEngine& i) : i_(i) {}

  bool isThere() const;
  // In his language, or the text itself while that is not known: then the service is asked for it, once.
  std::string translated(const std::string& text);

  RoutineOf<std::optional<std::string>> translate(std::string text);  // nothing: it can't be had now

 private:
  std::string clientKey() const;
  RoutineOf<bool> renewToken();

  DataEngine& i_;
  std::string token_;
  int renewing_ = 0;                                       // the token, while the service is asked for it
  double renewed_ = 0;                                     // when, by the game's clock
  std::deque<std::pair<std::string, std::string>> known_;  // texts and translations, the newest first
  std::map<std::string, double> asked_;  // texts that are not known yet, and when the next attempt may follow
};
