// What something costs, and what it needs besides:
//
//   Cost cost{{good::money, row["price"]}, {good::item, "item12", 2}};
//   cost.add({good::palaceLevel, row["unlockPalaceLv"]});
//   i.goods.spend(cost, "upgradeScroll", [&] { ... });
#pragma once

#include "core/Good.h"

class Cost {
 public:
  // A price that is not there or below 0: nobody can pay it.
  static constexpr Value unknown = std::numeric_limits<Value>::max();

  struct Price {
    Price(std::integral auto number) : amount(number < 0 ? unknown : whole<Value>(number)) {}
    Price(FieldView number) : Price(number.IsNumber() ? number.GetNumber() : unknown) {}
    Value amount;
  };
  struct Line : Lot {
    Line(const Good& good, Price price) : Line(good, "", price) {}
    Line(const Good& good, std::string_view id, Price price) : Lot{&good, std::string(id), price.amount} {}
  };

  Cost(std::initializer_list<Line> lines = {}) {
    for (const Line& line : lines) add(line);
  }
  void add(const Line& line);  // joins a line for the same stock

  const std::vector<Lot>& lots() const { return lots_; }

  // Of the request that tells the server of it. None: the game does that by itself.
  std::string syncKey;
  bool tellAtOnce = false;  // the server has to know before the next heartbeat, whatever it is

 private:
  std::vector<Lot> lots_;
};
