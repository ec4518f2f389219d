/*
 * Fights one battle on copies of its two armies. The sides take turns: for each turn Battle::fight
 * builds a new Round, which draws who dodges and who gives back, lets the striking legions put
 * their blows into Legion::damage, and only then turns that damage into losses. If the attacker
 * has lost too little after the set rounds, more follow with harder blows. Chance comes from one
 * Random, so the order of the draws is part of the result.
 */
#include "combat/Battle.h"

namespace {

constexpr int kMostExtraRounds = 300;
constexpr int kReturnOdds = 31;

int percent(Random& random) { return static_cast<int>(random.fraction() * 100); }

// Of a bonus that goes up to so many percent, what this round brings.
float drawn(int most, Random& random) {
  // No draw is made for a bonus of 0. With 30, a draw of 20 brings 0.2 and a draw of 31 nothing.
  if (most == 0) return 0;
  int n = percent(random);
  return n <= most ? static_cast<float>(n) / 100 : 0;
}

// One side strikes. Who falls in a round still fights until its end.
class Round {
 public:
  Round(Army& striking, Army& struck, float valid, Random& random)
      : x_(striking), y_(struck), valid_(valid), random_(random) {
    for (const Legion& legion : y_.legions())
      if (legion.left() > 0) ++standing_[legion.type], ++all_;
  }

  // False: there is nobody to strike.
  bool fight() {
    if (all_ == 0) return false;
    bool isReturned = y_.isVengefulSpirit || y_.isRequiemofSouls;
    // Must come before the blows, since take() reads `dodges` and hit() reads `returns`. The
    // strikers need it only if damage can come back to them.
    defend(y_);
    if (isReturned) defend(x_);
    for (Legion& legion : x_.legions())
      if (legion.left() > 0 && percent(random_) <= legion.atkSpeed) strike(legion);
    settle(y_);
    if (isReturned) settle(x_);
    return true;
  }

 private:
  void defend(Army& army) {
    for (Legion& legion : army.legions()) {
      legion.dodges = percent(random_) <= legion.miss;
      legion.returns = (army.isVengefulSpirit && percent(random_) < kReturnOdds) +
                       (army.isRequiemofSouls && percent(random_) < kReturnOdds);
    }
  }

  void strike(Legion& legion) {
    float speed = static_cast<float>(std::max<Value>(100, legion.atkSpeed));
    // The chance of a second strike flattens out: an atkSpeed up to 100 gives 9 percent, 1000
    // gives 50, and 55 is the ceiling.
    bool isDouble = random_.between(1, 100) <= std::min(55, static_cast<int>(speed / (speed + 1000) * 100));
    Value damage = blow(legion);
    for (int times = isDouble ? 2 : 1; times > 0; --times) {
      const Target* target = chooseTarget(*legion.targets);
      // hit() gives this share to each legion of the type, so two of them get half of the factor
      // each.
      float share = target ? target->factor / static_cast<float>(standing_[target->type])
                           : 1.f / static_cast<float>(all_);
      Value back = hit(target, truncWhole(static_cast<double>(damage) * share));
      if (back > 0) take(legion, back);
    }
  }

  Value blow(const Legion& legion) {
    float force = valid_ * static_cast<float>(legion.left()) * static_cast<float>(legion.atk);
    float times = 1;
    // An odd of 20 needs a draw of 80 or more. Bonuses add up instead of multiplying: a critical
    // 0.5 and a morale of 0.2 make 1.7 times.
    if (percent(random_) >= 100 - legion.atkCriticalOdd)
      times += 1 + static_cast<float>(random_.fraction()) * static_cast<float>(legion.atkCriticalTimes) / 100;
    for (int most : {legion.atkSplash, legion.morale, legion.rage, legion.united})
      times += drawn(most, random_);
    return truncWhole(static_cast<float>(legion.atkAccuracy) / 100 * force * times);
  }

  // Nothing: none of those whom it seeks is there, and it strikes at all.
  const Target* chooseTarget(const Targets& targets) {
    int sum = 0;
    for (const Target& target : targets.all) sum += target.weight * standing_[target.type];
    // Weights 3 and 1 with one and two legions standing make 5: 0 to 2 picks the first type, 3 and
    // 4 the second.
    auto dice = random_.below(sum);
    for (const Target& target : targets.all)
      if ((dice -= target.weight * standing_[target.type]) < 0) return &target;
    return nullptr;
  }

  // What comes back of it.
  Value hit(const Target* target, Value damage) {
    Value back = 0;
    for (Legion& legion : y_.legions())
      if (legion.left() > 0 && (!target || legion.type == target->type))
        back = safeAdd(back, safeMultiply(take(legion, damage), legion.returns));
    return back;
  }

  static Value take(Legion& legion, Value damage) {
    Value real = legion.dodges ? 0 : truncWhole(static_cast<float>(damage) * legion.armor);
    legion.damage = safeAdd(legion.damage, real);
    return real;
  }

  static void settle(Army& army) {
    for (Legion& legion : army.legions()) {
      if (legion.damage <= legion.health) continue;  // a blow of just one unit's health kills nobody
      // Health 100 and damage 250 kill two and leave 50 for later rounds. If more would die than
      // are left, the rest is dropped.
      Value killed = legion.damage / legion.health;
      legion.damage = killed > legion.left() ? 0 : legion.damage % legion.health;
      legion.lost += std::min(killed, legion.left());
    }
  }

  Army& x_;
  Army& y_;
  const float valid_;
  Random& random_;
  std::array<int, kUnitTypes.size()> standing_{};  // legions of each type
  int all_ = 0;
};

// Stops at the first rate missed: with rates 0.2, 0.4 and 0.6, a loss of 0.5 gives 2 stars.
int starsFor(float lost, const std::array<float, 3>& rates) {
  int stars = 0;
  while (stars < 3 && lost >= rates[static_cast<size_t>(stars)]) ++stars;
  return stars;
}

}  // namespace

Battle::Result Battle::fight(Random& random, const Watch& watch) const {
  Result result{attacker, defender};
  auto& [x, y, stars] = result;
  float valid = attacker.valid;
  int round = 0;
  auto fightRound = [&](bool attackerStrikes) {
    bool isOver = !(attackerStrikes ? Round(x, y, valid, random) : Round(y, x, valid, random)).fight();
    ++round;
    if (watch && !isOver) watch(round, x, y);
    return !isOver;
  };

  bool goesOn = true;
  for (Value n = 0; n < settings.rounds && goesOn; ++n) goesOn = fightRound(n % 2 == 0);
  // Who attacks must lose something: the blows get harder until he has.
  valid = std::max(valid, 1.f);
  // fightRound holds `valid` by reference, so the raised value counts from here on. The attacker
  // strikes first again, and the cap on rounds ends a fight in which he does not lose enough.
  for (int n = 0; n < kMostExtraRounds && goesOn && x.lostPart() < settings.extraRoundMin; ++n)
    goesOn = fightRound(n % 2 == 0);
  stars = starsFor(y.lostPart(), settings.stars);
  return result;
}
