/*
 * Resolves a widget's words; without a text table a key shows as itself.
 */
#include "engine/Words.h"

#include "engine/Platform.h"

std::string Words::now(const Platform& platform) const {
  if (ask_) return ask_();
  return isKey_ && platform.getText ? platform.getText(words_) : words_;
}
