/*
 * Works out what a bet costs and what its rounds bring, without changing the player's record.
 * betPrice() gives the cost, and drawBet() runs a Draw that lives for one bet. Each round brings
 * an item or a resource, and its value depends on the stored totals together with those gathered
 * in result_. The caller has to write the returned sums back, or the next bet starts from the old
 * balance.
 */
#include "shop/Bet.h"

#include "combat/LootLimits.h"
#include "core/ByLevel.h"
#include "core/Cost.h"
#include "core/Loot.h"

namespace {

const Bet::Table kGold{.stake = &good::money,
                       .prices = "goldControl",
                       .sands = "goldTsThres",
                       .sandPrice = 6.8,
                       .worth = [](Value price) { return price; },
                       .isSandLimited = true,
                       .totals = "goldBet",
                       .deed = deed::betGold};
// The worth grows faster than the price: 10 gems come to about 4,046 in money, 20 gems to about
// 10,900.
const Bet::Table kGem{
    .stake = &good::gem,
    .prices = "gemControl",
    .sands = "gemTsThres",
    .sandPrice = 3.3,
    .worth = [](Value price) { return floorWhole(std::pow(static_cast<float>(price) * 33.3f, 1.43f)); },
    .isSandLimited = false,
    .totals = "gemBet",
    .deed = deed::betGem};

// The amount can be Cost::unknown. Draw doesn't test for that, so a bet has to be checked before
// it is drawn.
Value priceOfOne(FieldView player, const Bet::Table& table) {
  FieldView prices = player["gameSettings"]["betControl"][table.prices];
  return Cost::Price(byLevel(prices, "", barrackLvToPalaceLv(player))).amount;
}

// One bet, round by round: each follows from the totals that the one before has left.
class Draw {
 public:
  // The stored totals and the worth of a round are read once and stay fixed; what changes from
  // round to round is in result_. A free bet has its worth from the price of a paid one.
  Draw(FieldView player, const Bet& bet, float buff, Value now, Random& random)
      : bet_(bet),
        settings_(player["gameSettings"]),
        buff_(buff),
        random_(random),
        loot_(player, now, random),
        worth_(bet.table.worth(priceOfOne(player, bet.table))),
        input_(player["bet"][bet.table.totals]["inputSum"].GetNumber()),
        output_(player["bet"][bet.table.totals]["outputSum"].GetNumber()),
        timeSand_(getTimeSandGained(player["playerInfo"], now)) {}

  BetResult run() {
    // result_ is moved out, so a Draw can run only once.
    for (int n = 0; n < bet_.rounds; ++n) round();
    return std::move(result_);
  }

 private:
  void round() {
    // With `resources` at 0.7, a draw of 0.7 or more brings resources and a lower one tries for an
    // item.
    const bool isResource = random_.fraction() >= bet_.resources;
    // The share of the stakes that hasn't come back: 1000 staked and 500 won give about 0.5, so
    // the factor lies between 1 and 2. With 1500 won it is about -0.5, and the factor lies between
    // 0 and 1. The added 1 keeps the divisor above zero before the first bet.
    const double balance = safeDivide(static_cast<double>(input_ + result_.input - output_ - result_.output),
                                      static_cast<double>(input_ + result_.input) + 1);
    const double factor = balance + random_.within(0.5, 1.5);
    // If no item comes, the round falls back to resources. An item is booked at the worth of the
    // stake, so it leaves the difference between the totals as it was.
    BSONObject reward = isResource ? BSONObject() : loot_.getRewardItem();
    Value paid = worth_;
    if (!reward) {
      paid = std::max<Value>(0, floorWhole(factor * static_cast<double>(worth_)));
      reward = resource(paid);
    }
    result_.rewards.Add(reward);
    // A free bet leaves both sums at 0, so all its rounds are drawn from the same balance.
    if (bet_.isFree()) return;
    result_.input += worth_;
    result_.output += paid;
  }

  // `paid` is a copy: the multiplier and the buff raise what the player gets, but not the output
  // that round() books.
  BSONObject resource(Value paid) {
    if (bet_.to > 1) paid = floorWhole(random_.within(bet_.from, bet_.to) * static_cast<double>(paid));
    // Keeps the limits in ascending order when the setting is low: at 50 percent they are 0.3, 0.5
    // and 0.5, at 90 percent 0.3, 0.7 and 0.9.
    const double sands = static_cast<double>(settings_["betControl"][bet_.table.sands].GetNumber()) / 100;
    BSONObject reward = loot_.getRewardResource(scaled(paid, 1 + buff_), {.money = std::min(0.3, sands),
                                                                          .material = std::min(0.7, sands),
                                                                          .civilizationRes = sands,
                                                                          .sandPrice = bet_.table.sandPrice});
    Value amount = reward["amount"].GetNumber();
    // Sand from earlier rounds of this bet is added to that of the day, so the reduction already
    // acts within ten rounds.
    if (reward["type"] == "timeSand" && bet_.table.isSandLimited) {
      amount =
          floorWhole(static_cast<float>(amount) * getTimeSandReduce(settings_, timeSand_ + result_.timeSand));
      result_.timeSand += amount;
    }
    reward["amount"] = std::max<Value>(1, amount);  // nobody wins nothing
    return reward;
  }

  const Bet& bet_;
  const FieldView settings_;
  const float buff_;
  Random& random_;
  Loot loot_;
  const Value worth_, input_, output_, timeSand_;
  BetResult result_;
};

}  // namespace

namespace bet {
// `prices` counts single bets: ten rounds are charged as nine. Gold leaves `from` and `to` at 1,
// so its resources aren't multiplied.
const Bet goldOnce{.table = kGold, .rounds = 1, .prices = 1, .resources = 0.5, .event = "GoldBetOnce"};
const Bet goldTenTimes{
    .table = kGold, .rounds = 10, .prices = 9, .resources = 0.7, .event = "GoldBetTenTimes"};
const Bet gemOnce{.table = kGem,
                  .rounds = 1,
                  .prices = 1,
                  .resources = 0.7,
                  .to = 2,
                  .event = "GemBetOnce",
                  .gems = "gemBetOnce"};
const Bet gemTenTimes{.table = kGem,
                      .rounds = 10,
                      .prices = 9,
                      .resources = 0.9,
                      .from = 2,
                      .to = 3,
                      .event = "GemBetTenTimes",
                      .gems = "gemBetTen"};
// Draws like gemTenTimes, but with `prices` at 0 it is free and stays out of the totals.
const Bet vip{
    .table = kGem, .rounds = 10, .prices = 0, .resources = 0.9, .from = 2, .to = 3, .event = "VIPBetUse"};
}  // namespace bet

Value betPrice(FieldView player, const Bet& bet) {
  const Value one = priceOfOne(player, bet.table);
  // Passed on unmultiplied, because callers compare with Cost::unknown, and a free bet would turn
  // it into 0.
  return one == Cost::unknown ? one : safeMultiply(one, bet.prices);
}

BetResult drawBet(FieldView player, const Bet& bet, float buff, Value now, Random& random) {
  return Draw(player, bet, buff, now, random).run();
}
