// Tells the player why his brotherhood refuses something, unless what he sees tells it. True: it is refused.
#pragma once

#include "core/Refusal.h"
#include "ui/UIEngine.h"

inline bool refused(UIEngine& u, const Refusal& why) {
  if (why && !why.key.empty()) u.toast(why.text(u.i.lng), "red");
  return static_cast<bool>(why);
}
