// Why something was not done, or can't be. `false`: it was, or can be.
//
//   if (spies < 1) return {Refusal::missing, "SpyNeedMore"};
//   if (Refusal why = i.goods.lacking(cost)) return why;
//
// Panels show it with `setUsable(button, why)`.
#pragma once

#include "core/Good.h"

class LngManager;

struct Refusal {
  enum Reason {
    none,
    missing,    // `lacks` says what, and how much of it
    lastLevel,  // there is no higher one
    upgrading,
    noSlot,  // too much is under way
    locked,  // something else has to come first
    gone,    // there is no such thing
  };
  Reason reason = none;
  std::string text = {};                 // the key of what the player is told; none: he sees it himself
  std::vector<std::string> values = {};  // for the places in that text
  std::vector<Lot> lacks = {};

  explicit operator bool() const { return reason != none; }
  std::string words(const LngManager& lng) const;  // as he reads it
};
