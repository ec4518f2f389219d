// Why something was not done. `false`: it was, or can be.
//
//   if (u.refused(building.upgrade())) return;
//   return {.reason = Refusal::locked, .key = "SpiesCantTrain"};
#pragma once

#include "core/Good.h"
#include "storage/LngManager.h"

struct Refusal {
  enum Reason {
    none,
    missing,    // `lacks` says what, and how much of it
    lastLevel,  // there is no higher one
    upgrading,  // it is under way already
    noSlot,     // too many others are
    locked,     // something else has to come first
    gone,       // there is no such thing
  };
  Reason reason = none;
  std::vector<Lot> lacks = {};
  std::string_view key = {};  // of its text; none: what is seen says enough
  std::string value = {};     // for the place "[1]" in it

  explicit operator bool() const { return reason != none; }
  std::string text(const LngManager& lng) const { return key.empty() ? "" : lng.getText(key, {value}); }
};
