/*
 * Changes the player's amounts in the local data and tells the server, the analytics and the
 * screen of it. Every amount is written through set, which throws where keeps finds no place for
 * it; inc adds within the limits, while take subtracts without any. A payment runs from missing
 * through take and the effect to report, and giveBack undoes it. Gains are gathered in a Gift
 * while they are credited, and the Gift is told at the end. paying_ and afterPayment_ hold back
 * what is to be told while a payment is under way.
 */
#include "core/Goods.h"

#include "core/Analytics.h"
#include "core/Deeds.h"
#include "core/Format.h"
#include "core/Level.h"
#include "core/Path.h"
#include "core/StartOptions.h"
#include "core/VIP.h"
#include "engine/Platform.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

namespace {

Value minus(Value amount) { return safeMultiply(amount, -1); }

// An unknown type, or a good that rewards can't name, gives a lot without a good, which grant
// refuses. A slot's id is joined from two fields: "12" and "Blue" become "12Blue".
Lot lotOf(FieldView reward) {
  const Good* good = findGood(reward["type"].str());
  std::string quality = reward["slotQuality"].text();
  switch (good ? good->reward : Good::Reward::none) {
    case Good::Reward::none:
      return {};
    case Good::Reward::amount:
      return {good, "", reward["amount"].GetNumber()};
    case Good::Reward::index:
      return {good, reward["index"].text(), 1};
    case Good::Reward::slot:
      return {good, reward["slotID"].text() + quality, reward["slotCount"].GetNumber()};
    case Good::Reward::quality:
      return {good, quality, reward["slotCount"].GetNumber()};
  }
  return {};
}

// Each good once.
std::vector<Lot> joined(const std::vector<Lot>& lots) {
  Cost all;
  for (const Lot& lot : lots)
    if (lot.amount > 0) all.add({*lot.good, lot.id, lot.amount});
  return all.lots();
}

}  // namespace

// --- One amount

Value Goods::held(const Good& good, std::string_view id) const {
  // A computed good needs no path. For the others a place that can't hold an amount counts as 0,
  // not as an error.
  if (good.amount) return good.amount(i_, id);
  return keeps({&good, std::string(id)}) ? fieldAt(i_.d.db, good.path, id).GetNumber() : 0;
}

// Whether an amount lies there, or can.
bool Goods::keeps(const Lot& lot) const {
  const auto& ids = lot.good->ids;
  // Only a path with "#" is particular about the id: it has to be one of `ids` or, where that list
  // is empty, anything but empty.
  if (lot.good->path.find('#') != std::string_view::npos) {
    if (ids.empty() ? lot.id.empty() : std::ranges::find(ids, lot.id) == ids.end()) return false;
  }
  FieldView place = i_.d.db;
  bool free = !lot.good->path.empty();
  walkPath(lot.good->path, lot.id, [&](const std::string& name, bool last) {
    place = place[name];
    // A missing step is fine, as it can still be made. One that exists must be an object on the
    // way and a number at the end, or else writing there would destroy other data.
    free = free && (!place || (last ? place.IsNumber() : place.IsObject()));
  });
  return free;
}

void Goods::set(const Good& good, std::string_view id, Value amount) {
  // Goods without a path end here too. credit, giveBack and reduce ask keeps first, so that one
  // bad lot doesn't stop the rest.
  if (!keeps({&good, std::string(id)}))
    throw std::invalid_argument("no " + std::string(good.name) + ": " + std::string(id));
  numberAt(i_.d.db, good.path, id).SetNumber(amount);
  if (good.changed) good.changed(i_, id);
}

void Goods::inc(const Good& good, std::string_view id, Value inc, Why why) {
  // `before` has to be read ahead of set, as a new level shows only by comparison. With 900 held
  // and a most of 1,000, an inc of 250 makes a sum of 1,150 and stores 1,000.
  Value before = held(good, id), sum = safeAdd(before, inc);
  set(good, id, good.most ? std::min(sum, good.most(i_, good)) : std::max<Value>(0, sum));
  if (&good == &good::exp)
    if (int level = Level(sum).number; level > Level(before).number)
      i_.shell.toast(i_.lng.getText("LevelReached", {std::to_string(level)}), "gold");
  if (!good.table.empty() && inc > 0) i_.badges.newInventoryAdded = true;
  tell(good, inc, why);
}

bool Goods::dec(const Good& good, std::string_view id, Value dec) {
  // A negative amount is refused because take would add it. The comparison is what keeps the
  // amount from falling below 0, as take has no floor.
  if (dec < 0 || held(good, id) < dec) return false;
  take({&good, std::string(id), dec});
  return true;
}

// A negative amount turns this round: giveBack uses that to raise the goods, even over a full
// store, and to lower the `used` counter by as much.
void Goods::take(const Lot& lot) {
  set(*lot.good, lot.id, safeAdd(held(*lot.good, lot.id), minus(lot.amount)));
  if (!lot.good->used.empty()) numberAt(i_.d.db, lot.good->used, lot.id).IncNumber(lot.amount);
}

void Goods::tell(const Good& good, Value change, Why why) {
  if (i_.options.allowDebug && !good.most) i_.platform.log.info(" ", good.name, " added ", change);
  if (good.event.empty()) return;
  if (!good.eventLabel.empty()) return i_.analytics.event(good.event, "Inc", good.eventLabel, change);
  // With a threshold of 1,000, a change of 1,000 is a "Plus", one of -1,000 a "Minus", and 999
  // goes untold.
  if (change >= good.threshold) i_.analytics.event(good.event, "Plus", why, change);
  if (change <= -good.threshold) i_.analytics.event(good.event, "Minus", why, change);
}

void Goods::incChest(Value n) {
  for (; n > 0; --n) inc(good::chest, i_.random.fraction() > 0.5 ? "box1" : "box2", 1);
}

void Goods::incBroCoin(Value n) {
  inc(good::broCoin, "", n, "incBroCoin");
  if (n > 0) i_.deeds.did(deed::earnBroCoins, n);
}

void Goods::incVIPPoints(Value n) {
  const int before = getVIPLevel(i_.d.db);
  inc(good::vipPoints, "", n);
  if (n > 3) i_.d.db["playerInfo"]["vip"]["vipNextRefresh"] = 0;  // free bets come at once
  i_.shell.toast(i_.lng.getText("VIPPointsNotice", {std::to_string(n)}), "green");
  if (const int level = getVIPLevel(i_.d.db); level > before) {
    i_.shell.toast(i_.lng.getText("VIPLvUpNotice", {std::to_string(level)}), "green", 0.5);
    // Whoever listens is called ahead of syncLocalDB, so what he changes in the data is saved
    // together with the points.
    vipLevelRisen(level);
  }
  i_.analytics.event("VIPPointsInc", "Inc", "", n);
  i_.d.syncLocalDB();
  reporter_.updateVIPPoints();
}

Value Goods::getStaminaMax() const {
  FieldView settings = i_.d.db["gameSettings"];
  bool raised = i_.d.serverTime <= i_.d.db["playerInfo"]["advancedBuff"]["StaminaLimit"].GetNumber();
  return settings["pvpControl"]["maxStamina"].GetNumber() +
         (raised ? settings["itemControlV2"]["StaminaLimit"]["effect"].GetNumber() : 0);
}

// --- Prices

bool Goods::has(const Lot& lot) const {
  return lot.amount >= 0 && lot.amount != Cost::unknown && held(*lot.good, lot.id) >= lot.amount;
}

std::vector<Lot> Goods::missing(const Cost& cost) const {
  std::vector<Lot> missing;
  for (const Lot& lot : cost.lots()) {
    if (has(lot)) continue;
    missing.push_back(lot);
    // Of 500 asked with 300 held, 200 are missing. An unknown amount stays as it is, since
    // subtracting would turn the marker into an ordinary number.
    if (lot.amount != Cost::unknown) missing.back().amount -= held(*lot.good, lot.id);
  }
  return missing;
}

Refusal Goods::lacking(const Cost& cost) const {
  std::vector<Lot> lacks = missing(cost);
  if (lacks.empty()) return {};
  return {Refusal::missing, std::move(lacks)};
}

bool Goods::hasRoomFor(const std::vector<Lot>& lots) const {
  return !lots.empty() && std::ranges::all_of(lots, [this](const Lot& lot) {
    return lot.amount > 0 && lot.amount != Cost::unknown && lot.good->price == Good::Price::taken &&
           keeps(lot) && (!lot.good->most || lot.amount <= resourceVacancy(*lot.good));
  });
}

bool Goods::spend(const Cost& cost, Why why, const std::function<void()>& effect) {
  if (!missing(cost).empty()) return false;
  std::vector<Lot> taken;
  // Room and levels were checked by missing but are not used up. The list keeps exactly what was
  // taken, for giveBack and for the report.
  for (const Lot& lot : cost.lots())
    if (lot.good->price == Good::Price::taken && lot.amount > 0) taken.push_back(lot);
  for (const Lot& lot : taken) take(lot);
  // An outer payment may have queued calls already. If this effect throws, only those added since
  // are dropped.
  const size_t before = afterPayment_.size();
  try {
    Busy paying(paying_);
    if (effect) effect();
  } catch (...) {
    afterPayment_.resize(before);
    giveBack(taken);
    throw;
  }
  // Events and the report wait until the effect is through, as they could not be called back if it
  // threw.
  for (const Lot& lot : taken) tell(*lot.good, -lot.amount, why);
  report(taken, cost);
  i_.d.syncLocalDB();
  // Still inside the effect of an outer payment, which may yet fail: the queue is left to that
  // one.
  if (paying_ > 0) return true;
  // The queue is emptied before the first call, so a call that spends again doesn't change the
  // list being walked.
  for (const auto& tell : std::exchange(afterPayment_, {})) i_.platform.guard("after a payment", tell);
  return true;
}

void Goods::afterPayment(std::function<void()> tell) {
  if (paying_ == 0) return tell();
  afterPayment_.push_back(std::move(tell));
}

void Goods::report(const std::vector<Lot>& taken, const Cost& cost) {
  // A cost that brings its own key is only noted under it; nothing is uploaded from here.
  if (!cost.syncKey.empty()) {
    i_.ramSynckeys[cost.syncKey] = i_.d.serverTime;
    return noteHonor(cost.syncKey, spentRecord(taken));
  }
  bool atOnce = cost.tellAtOnce;
  std::vector<Lot> others;
  for (const Lot& lot : taken) {
    // Gems are reported one by one under a new key. The rest share one record, sent at once if the
    // cost or a single good in it asks for that.
    if (lot.good == &good::gem) {
      reporter_.updateGem(newSyncKey(), lot.amount);
    } else {
      others.push_back(lot);
      atOnce = atOnce || lot.good->tellAtOnce;
    }
  }
  BSONObject reduceData = spentRecord(others);
  if (!atOnce || !reduceData) return;
  std::string key = newSyncKey();
  // This comes first because the next line moves both the key and the record away.
  noteHonor(key, reduceData);
  reporter_.uploadSyncData(std::move(key), std::move(reduceData));
}

// The server counts the honour: each heartbeat tells it what every payment has taken, and 0 once it was given back.
void Goods::noteHonor(const std::string& syncKey, FieldView reduceData) {
  if (FieldView honor = reduceData["honor"]) putAt(i_.d.db, "playerInfo.spentHonor.#", honor, syncKey);
}

std::string Goods::newSyncKey() {
  std::string key = newGuid();
  i_.ramSynckeys[key] = i_.d.serverTime;
  return key;
}

void Goods::giveBack(const std::vector<Lot>& lots, std::string_view syncKey) {
  for (const Lot& lot : lots)
    if (keeps(lot)) take({lot.good, lot.id, minus(lot.amount)});
  if (Field honor = i_.d.db["playerInfo"]["spentHonor"][syncKey]) {
    honor.SetNumber(0);
    i_.ramSynckeys[syncKey] = i_.d.serverTime;  // the next heartbeats tell it, however old the payment is
  }
}

void Goods::reduce(FieldView reduceData) {
  for (const Lot& lot : spentLots(reduceData))
    if (keeps(lot)) take(lot);
}

// --- What he gets

std::vector<Lot> Goods::withoutRoom(const std::vector<Lot>& lots) const {
  std::vector<Lot> lost = joined(lots);
  for (Lot& lot : lost) {
    // Joined lots share one room: 300 and 300 with room for 500 lose 100. Over a full store the
    // vacancy is negative, and without the 0 more would be lost than was given.
    const Value room = lot.good->most ? std::max<Value>(0, resourceVacancy(*lot.good)) : lot.amount;
    lot.amount -= room;
  }
  std::erase_if(lost, [](const Lot& lot) { return lot.amount < 1; });
  return lost;
}

bool Goods::isWorthPaying(const Lot& lot) const {
  const std::vector<Lot> lost = withoutRoom({lot});
  // Of 1,000 a loss of 100 still passes, 101 does not.
  return lost.empty() || lost.front().amount <= lot.amount / 10;
}

void Goods::add(const Lot& lot, Why why, Gift& gift) {
  Value come = lot.amount;
  // The room is measured before inc fills it. With room for 300, a lot of 500 loses 200 and 300
  // come; inc still gets the whole 500 and cuts it off itself.
  for (const Lot& lost : withoutRoom({lot})) {
    come -= lost.amount;
    gift.lost.push_back(lost);
  }
  inc(*lot.good, lot.id, lot.amount, why);
  if (come > 0) gift.come.push_back({lot.good, lot.id, come});
}

void Goods::gain(const std::vector<Lot>& lots, Why why, Telling telling) {
  Gift gift;
  for (const Lot& lot : lots) add(lot, why, gift);
  tell(std::move(gift), telling);
}

XSONObject Goods::grant(FieldView rewards, Why why, Telling telling, std::string_view chest) {
  XSONObject refused = DataTree::arr();
  Gift gift;
  auto grantOne = [&](FieldView reward) {
    Lot lot = lotOf(reward);
    if (lot.good && credit(lot, why, gift)) return;
    i_.platform.log.fail("收到无效数据 " + reward.Print());
    refused.Add(reward);
  };
  if (!rewards.IsArray()) grantOne(rewards);
  for (FieldView reward : rewards.IsArray() ? rewards : FieldView()) grantOne(reward);
  i_.d.syncLocalDB();
  tell(std::move(gift), telling, chest);
  return refused;
}

bool Goods::credit(const Lot& lot, Why why, Gift& gift) {
  if (lot.amount < 1 || !keeps(lot)) return false;
  add(lot, why, gift);
  Value worth = lot.amount;
  // Two of quality 3 go through two rounds: 2, 10, 50. The counters get the full worth, even if a
  // part found no room.
  if (lot.good->countsWorth)
    for (int quality = getQuality(lot); quality > 1; --quality) worth = safeMultiply(worth, 5);
  // The day is entered before the counters rise, so that today's reward isn't added to a day that
  // is over.
  if (Field record = fieldAt(i_.d.db, lot.good->dayOf); record && !lot.good->dayOf.empty())
    lot.good->day.enter(record, i_.d.serverTime);
  for (std::string_view counter : lot.good->counters)
    if (!counter.empty()) numberAt(i_.d.db, counter, lot.id).IncNumber(worth);
  if (lot.good == &good::gem) i_.analytics.event("GemFromClaimRewardInXSON", "", "", lot.amount);
  if (lot.good == &good::scroll) i_.analytics.event("AddScroll" + lot.id, "Add", "", lot.amount);
  if (lot.good == &good::item) i_.analytics.event("AddItem" + lot.id, "Add", "", lot.amount);
  return true;
}

void Goods::grantMessage(FieldView rewards, Telling telling) {
  struct Row {
    const Good& good;
    std::string_view event;
    void (Goods::*grant)(Value) = nullptr;  // where it is more than an amount
  };
  static constexpr Row kRows[] = {{good::money, "MsgRewardsMoney"},
                                  {good::material, "MsgRewardsMaterial"},
                                  {good::civilizationRes, "MsgRewardsCivRes"},
                                  {good::timeSand, "MsgRewardsTimeSand"},
                                  {good::gem, "MsgRewardsGem"},
                                  {good::vipPoints, "", &Goods::incVIPPoints},
                                  {good::chest, "MsgRewardsChest", &Goods::incChest}};
  Gift gift;
  for (const Row& row : kRows) {
    FieldView amount = rewards[row.good.name];
    if (!amount) continue;
    const Lot lot{&row.good, "", amount.GetNumber()};
    if (!row.grant) {
      add(lot, "message", gift);
    } else {
      (this->*row.grant)(lot.amount);
      if (lot.good != &good::vipPoints) gift.come.push_back(lot);  // those are told anyway
    }
    if (!row.event.empty()) i_.analytics.event(row.event, "", "", lot.amount);
  }
  i_.d.syncLocalDB();
  tell(std::move(gift), telling);
}

void Goods::tell(Gift gift, Telling telling, std::string_view chest) {
  // Listeners hear of every gift, even with `none`, and once for each good, with the joined
  // amount.
  for (const Lot& lot : joined(gift.come)) came(lot);
  if (telling == Telling::none) return;
  if (telling == Telling::toasts) {
    for (const Lot& lot : joined(gift.come)) notice(lot);
  } else if (telling != Telling::lost && !gift.come.empty()) {
    i_.shell.rewards.push_back({std::move(gift.come), std::string(chest)});
  }
  if (!gift.lost.empty()) i_.shell.toast(getLostText(joined(gift.lost)), "red");
}

void Goods::notice(const Lot& lot) {
  std::string level = lot.good->level ? " Lv. " + std::to_string(lot.good->level) : "";
  std::string text = ' ' + getShowName(lot) + level + ' ' + getSignedNumberText(lot.amount, i_.lng);
  i_.shell.fastToast(i_.lng.getText("RewardClaimMsg", {text}));
}
