// What the brotherhood owns, for the inventory's panel. Its president sells it, and strengthens its army with it, at
// once; the server takes it away.
#pragma once

#include "core/DataEngine.h"
#include "inventory/Stock.h"

class BroStock : public Stock {
 public:
  explicit BroStock(DataEngine& i) : i_(i) {}

  FieldView records() const override;
  bool isListed(const std::string&) const override { return true; }
  Lot held(const std::string& id, int level = 1) const override;

  Cost activationCost(const std::string& scroll) const override;
  Refusal whyNotActivate(const std::string& scroll) const override;
  Refusal activate(const std::string& scroll) override;

  Value sellPrice(const std::string& id, int level = 1) const override;
  Refusal sell(const std::string& id, int level, Value amount) override;
  Refusal whyNotSell() const override;

 private:
  DataEngine& i_;
};
