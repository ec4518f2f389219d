// Scrolls, items, boosts and boxes: holding and using them.
#pragma once

#include "core/Feature.h"
#include "core/Notice.h"
#include "inventory/ScrollUpgrade.h"
#include "inventory/Stock.h"

// It is also the stock of the player himself.
class InventoryRules : public Feature, public Stock {
 public:
  explicit InventoryRules(DataEngine& i);

  void addPanels(UIEngine& u) override;
  void frame(double) override;

  FieldView records() const override;
  bool isListed(const std::string& unit) const override;
  Lot held(const std::string& id, int level = 1) const override;
  Cost activationCost(const std::string& scroll) const override;
  Refusal whyNotActivate(const std::string& scroll) const override;
  Refusal activate(const std::string& scroll) override;
  Value sellPrice(const std::string& id, int level = 1) const override;
  Value sellable(const std::string& id, int level) const override;
  Refusal sell(const std::string& id, int level, Value amount) override;
  Refusal whyNotSell() const override;
  bool isOwn() const override { return true; }

  ScrollUpgrade upgrade{i_};

  // A compound scroll is made of a copy of each of two others.
  Cost craftingCost(const std::string& scroll) const;
  Refusal craft(const std::string& scroll);

  Notice<> scrollShown;  // one of the player's, in the panel
};
