// All that the player owns is changed here, over the table of goods.
//
//   i.goods.incMoney(250);
//   if (!i.goods.spend({{good::gem, price}}, "finishBuilding", [&] { finish(building); })) return;
//   i.goods.grant(rewards, "honor", Goods::Telling::popup, chest::honor.picture);
//
// Each change is marked for the next heartbeat. `spend` and the
// grants also save; who calls the others saves when he is done.
#pragma once

#include "core/Cost.h"
#include "core/DataEngine.h"
#include "core/Notice.h"
#include "core/Refusal.h"
#include "core/Reporter.h"

class Goods {
 public:
  Goods(DataEngine& i, Reporter& reporter) : i_(i), reporter_(reporter) {}

  Value held(const Good& good, std::string_view id = {}) const;

  // --- One amount. `why` labels the event of a large change; who says nothing is named himself.
  using Why = std::string_view;

  // Up to what the player can keep; what he has beyond that is lost.
  // Where there is no such limit, the amount never falls below 0.
  void inc(const Good& good, std::string_view id, Value inc, Why why = __builtin_FUNCTION());
  bool dec(const Good& good, std::string_view id, Value dec);  // false: too little is there

  void incMoney(Value n, Why why = __builtin_FUNCTION()) { inc(good::money, "", n, why); }
  void incMaterial(Value n, Why why = __builtin_FUNCTION()) { inc(good::material, "", n, why); }
  void incTimeSand(Value n, Why why = __builtin_FUNCTION()) { inc(good::timeSand, "", n, why); }
  void incCivilizationRes(Value n, Why why = __builtin_FUNCTION()) { inc(good::civilizationRes, "", n, why); }
  void incGem(Value n, Why why = __builtin_FUNCTION()) { inc(good::gem, "", n, why); }
  void incHonor(Value n) { inc(good::honor, "", n); }
  void incExp(Value n) { inc(good::exp, "", n); }
  void incBroCoin(Value n);
  void incArenaCoin(Value n) { inc(good::arenaCoin, "", n); }
  void incStamina(Value n) { inc(good::stamina, "", n); }
  void incChest(Value n);  // each is one of two kinds
  void incVIPPoints(Value n);
  Notice<int> vipLevelRisen;  // to that level

  bool decMoney(Value n) { return dec(good::money, "", n); }
  bool decMaterial(Value n) { return dec(good::material, "", n); }
  bool decTimeSand(Value n) { return dec(good::timeSand, "", n); }
  bool decCivilizationRes(Value n) { return dec(good::civilizationRes, "", n); }
  bool decGem(Value n) { return dec(good::gem, "", n); }
  bool decHonor(Value n) { return dec(good::honor, "", n); }

  Value resourceVacancy(const Good& good) const { return good.most(i_, good) - held(good); }
  Value getStaminaMax() const;

  // --- Prices
  bool has(const Lot& lot) const;
  std::vector<Lot> missing(const Cost& cost) const;     // how much is lacking of what
  Refusal lacking(const Cost& cost) const;              // the same as an answer
  bool hasRoomFor(const std::vector<Lot>& lots) const;  // whether the player can have them, and keep them

  // Takes the price, runs `effect` and saves, all at once. False: something is missing, and nothing has
  // changed. If `effect` throws, the player has his goods back.
  bool spend(const Cost& cost, Why why, const std::function<void()>& effect = {});
  // Tells others what has changed: in an `effect` not before it is paid, as nobody who is told may undo that.
  void afterPayment(std::function<void()> tell);

  // --- What he gets. A full store takes only a part of it, and the rest is lost.
  // How the player hears of what has really come: by a short line for each, or by a popup that shows all. Of what
  // found no room he hears with each but `none`.
  enum class Telling { none, lost, toasts, popup };
  // What he has earned or bought.
  void gain(const std::vector<Lot>& lots, Why why, Telling telling = Telling::toasts);
  void gain(const Good& good, std::string_view id, Value inc, Why why = __builtin_FUNCTION()) {
    gain({{&good, std::string(id), inc}}, why);
  }
  // Credits a reward record or a list of them. Gives back those that can't be credited. The popup opens the chest in
  // which they were, if its picture is given.
  XSONObject grant(FieldView rewards, Why why, Telling telling = Telling::none, std::string_view chest = {});
  // The rewards of a message: {"money":500,"chest":1}.
  void grantMessage(FieldView rewards, Telling telling = Telling::none);

  Notice<const Lot&> came;  // of all this, but not of what buildings make

  std::vector<Lot> withoutRoom(const std::vector<Lot>& lots) const;  // what would be lost of this
  bool isWorthPaying(const Lot& lot) const;  // no more than a tenth of it would be lost

  // What he has paid for nothing, also over a full store. The key is that of the payment, if it had one.
  void giveBack(const std::vector<Lot>& lots, std::string_view syncKey = {});

  // --- How a player reads and sees a good (GoodNames.cpp)
  std::string getShowName(const Lot& lot) const;
  std::string getFullName(const Lot& lot) const;  // and what it is: "Iron ore (Item)"
  std::string getPicture(const Lot& lot) const;
  std::string getRoomText(const std::vector<Lot>& lots) const;  // "250 of 1,000 gold". Nothing: there is room
  std::string getLostText(const std::vector<Lot>& lost) const;  // "Your store had no room for 750 gold"

  // Takes what the server says was spent. It may leave a debt.
  void reduce(FieldView reduceData);

 private:
  bool keeps(const Lot& lot) const;
  void set(const Good& good, std::string_view id, Value amount);
  void take(const Lot& lot);
  void tell(const Good& good, Value change, Why why);
  void report(const std::vector<Lot>& taken, const Cost& cost);
  void noteHonor(const std::string& syncKey, FieldView reduceData);
  std::string newSyncKey();
  struct Gift {
    std::vector<Lot> come, lost;
  };
  void add(const Lot& lot, Why why, Gift& gift);
  bool credit(const Lot& lot, Why why, Gift& gift);
  void tell(Gift gift, Telling telling, std::string_view chest = {});
  void notice(const Lot& lot);

  DataEngine& i_;
  Reporter& reporter_;
  int paying_ = 0;
  std::vector<std::function<void()>> afterPayment_;
};
