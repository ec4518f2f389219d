// What the inventory panel shows and works on: scrolls, compound scrolls and items by their ids, where they lie,
// who pays, and what may be done with them. The player's own are `i.inventory`.
#pragma once

#include "core/Cost.h"
#include "core/Refusal.h"

class Stock {
 public:
  virtual ~Stock() = default;

  virtual FieldView records() const = 0;                             // holds "scrolls", "units" and so on
  virtual bool isListed(const std::string& unit) const = 0;          // scrolls of that unit
  virtual Lot held(const std::string& id, int level = 1) const = 0;  // and how many there are

  virtual Cost activationCost(const std::string& scroll) const = 0;
  virtual Refusal whyNotActivate(const std::string& scroll) const = 0;
  virtual Refusal activate(const std::string& scroll) = 0;

  virtual Value sellPrice(const std::string& id, int level = 1) const = 0;  // of one; 0: nobody buys it
  virtual Value sellable(const std::string& id, int level) const { return held(id, level).amount; }
  virtual Refusal sell(const std::string& id, int level, Value amount) = 0;  // no more than these
  virtual Refusal whyNotSell() const { return {}; }                          // he who looks at it

  virtual bool isOwn() const { return false; }  // only these are upgraded, crafted and bought with gems
};
