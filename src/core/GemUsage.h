// What gems and other goods buy at once: work that is not waited for, and goods that are missing. The player is
// asked first, and pays the price that he has seen.
//
// Each feature adds its own, and its button asks:
//
//   i.gemUsage.add({.mode = "buyStamina", .valid = ..., .price = ..., .effect = ..., .event = ...});
//   i.gemUsage.gemRequest("buyStamina", "RefillConfirm", {{"add", missing}});
#pragma once

#include "core/DataEngine.h"
#include "core/Good.h"
#include "core/TimedWork.h"

// A row for each thing that can be bought. All functions get the request, with the fields that its mode has.
struct GemPurchase {
  std::string_view mode;
  std::function<bool(FieldView info)> valid;  // there is something to buy; asked again when he pays
  std::function<Value(FieldView info)> price;
  std::function<void(FieldView info)> effect;
  // What is told of it: the price, and what the value says.
  struct Event {
    std::string category, label = {};
    Value value = 0;      // 0: nothing else
    bool isSale = false;  // the price is told under the label, and as what he has lost
  };
  std::function<Event(FieldView info)> event;
  const Good* paidWith = &good::gem;
};

// Work that ends at once.
struct GemFinish {
  std::string_view mode, event;
  std::string_view id;  // the field that names the work; none: there is only one
  TimedWork work;
  std::function<Field(FieldView info)> record;  // where it is under way
};

// What a price lacks. The request tells what that is: {{"lots", written(i.goods.missing(cost))}}.
struct GemMissing {
  std::string_view mode;
  std::function<Value(const std::vector<Lot>& lots)> price;
};

class GemUsage {
 public:
  explicit GemUsage(DataEngine& i);

  void add(GemPurchase purchase) { purchases_.push_back(std::move(purchase)); }
  void add(const GemFinish& finish);
  void add(const GemMissing& missing);

  // Asks the player, with the text of that key. False: there is nothing to buy, and no question.
  bool gemRequest(std::string_view mode, std::string_view promMsg, const BSONObject& fields = {});
  // What that would cost now. `Cost::unknown`: there is nothing to buy.
  Value price(std::string_view mode, const BSONObject& fields = {}) const;

  // The request that waits for his answer: "mode", "promMsg", "price", "paidWith" and the fields of its mode. What he
  // gets is named by its "lots", or by "bought" and "amount".
  BSONObject gemUsageInfo;
  bool isValid() const;  // there is still something to buy
  int requests = 0;      // so far; a new one takes the place of one that is still waiting
  // He pays. False: he can't, or there is nothing to buy any more. In any case he has answered.
  bool doGemUsage();
  void refuse() { gemUsageInfo = {}; }

 private:
  const GemPurchase* find(std::string_view mode) const;

  DataEngine& i_;
  std::vector<GemPurchase> purchases_;
};
