/*
 * Rounds the time left up to whole seconds, with at least 1 even when `until` has passed.
 */
#include "core/NotYet.h"

#include "core/Format.h"
#include "storage/Database.h"

Refusal notYet(const DataEngine& i, Value until, std::string_view key) {
  const Value seconds = std::max<Value>(1, (until - i.d.serverTime + kSecond - 1) / kSecond);
  return {.reason = Refusal::upgrading, .key = key, .value = getDurationText(seconds, i.lng)};
}
