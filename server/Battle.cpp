// Battles that are typed into the server; those of players are in Attacks.cpp.
#include <charconv>

#include "combat/Encounter.h"
#include "server/Call.h"
#include "server/Examples.h"
#include "server/Features.h"
#include "server/Mail.h"
#include "server/Nation.h"
#include "server/Offers.h"
#include "server/Versions.h"

namespace {

struct Fighter {
  std::string name, uuid;
  BSONObject data;
};

// Also an example player who has never signed in. Nothing: there is no such player.
std::optional<Fighter> findFighter(Realm& realm, std::string_view name) {
  Fighter fighter{.name = std::string(name)};
  // Has to come before the search: an example player can't be found until he is settled.
  settleExample(realm, fighter.name);
  fighter.uuid = realm.players.find(name);
  if (!realm.players.isThere(fighter.uuid)) return {};
  fighter.data = offers::standing(realm, fighter.uuid);
  return fighter;
}

// Both names can have spaces.
std::pair<Fighter, Fighter> findFighters(Realm& realm, std::string_view names) {
  // Each space is tried as the border, from the left, and the first that leaves a player on both
  // sides counts. For "ann lee bob" that is first ann against lee bob, then ann lee against bob.
  for (size_t space = names.find(' '); space != std::string_view::npos; space = names.find(' ', space + 1)) {
    auto attacker = findFighter(realm, names.substr(0, space)),
         defender = findFighter(realm, names.substr(space + 1));
    if (attacker && defender) return {*attacker, *defender};
  }
  throw std::runtime_error("fight ATTACKER DEFENDER, and both must be players");
}

std::string percent(double part) { return std::to_string(roundEven(part * 100)) + " %"; }

Value left(const Army& army) {
  Value units = 0;
  for (const Legion& legion : army.legions()) units = safeAdd(units, legion.left());
  return units;
}

// Types of which nobody was lost are left out, so 3 of one and 0 of another name just the first.
std::string losses(FieldView units) {
  std::string text;
  for (auto [type, number] : units)
    if (number > 0) text += (text.empty() ? "" : ", ") + std::to_string(number.GetNumber()) + ' ' + type;
  return text.empty() ? "nobody" : text;
}

// One battle, round by round.
std::string tryOnce(Realm& realm, const Battle& battle) {
  std::ostringstream text;
  Battle::Result result =
      battle.fight(realm.random, [&](int round, const Army& attacker, const Army& defender) {
        text << "Round " << round << ": the " << (round % 2 == 1 ? "attacker" : "defender")
             << " strikes. The attacker has " << left(attacker) << " units left, the defender "
             << left(defender) << '\n';
      });
  text << "Stars: " << result.stars;
  return text.str();
}

// The battle is const, so each trial starts from the same armies. A trial adds its lost share
// divided by the number of trials, and the sums are thus the averages: shares of 0.2 and 0.4 in
// two trials give 0.3, shown as 30 %.
std::string tryOften(Realm& realm, const Battle& battle, int times) {
  std::array<int, 4> stars{};
  double ours = 0, theirs = 0;
  for (int n = 0; n < times; ++n) {
    Battle::Result result = battle.fight(realm.random);
    // There are counters for 0 to 3 stars; at() throws for other numbers instead of writing beyond
    // the array.
    ++stars.at(static_cast<size_t>(result.stars));
    ours += static_cast<double>(result.attacker.lostPart()) / times;
    theirs += static_cast<double>(result.defender.lostPart()) / times;
  }
  auto lost = [](const Army& army, double part) { return army.value() > 0 ? percent(part) : "nobody"; };
  std::string text = "Stars ";
  for (size_t n = 0; n < stars.size(); ++n)
    text += std::to_string(n) + ": " + percent(static_cast<double>(stars[n]) / times) + ", ";
  return text + "the attacker loses " + lost(battle.attacker, ours) + ", the defender " +
         lost(battle.defender, theirs);
}

// How many trials the last word asks for, which it then takes off. 0: an attack.
int takeTrials(std::string_view& words) {
  constexpr int kMost = 100'000;
  size_t last = words.rfind(' ');
  if (last == std::string_view::npos) return 0;
  // A minus sign is let through, so that -5 is refused as a number of trials and not looked for as
  // part of a name.
  std::string_view number = words.substr(last + 1), digits = number.substr(number.starts_with('-'));
  if (digits.empty() || digits.find_first_not_of("0123456789") != std::string_view::npos) return 0;
  int trials = 0;
  // A number too large for an int leaves trials at 0, so the check below refuses it as well.
  std::from_chars(number.data(), number.data() + number.size(), trials);
  if (trials < 1 || trials > kMost)
    throw std::runtime_error("1 to " + std::to_string(kMost) + " battles can be tried");
  words = words.substr(0, last);
  return trials;
}

// Without a number of trials the attack counts for the defender, who gets the report. The
// attacker's losses are told as what he would lose, since nothing is stored for him here.
std::string fight(Realm& realm, std::string_view words) {
  const int trials = takeTrials(words);
  auto [attacker, defender] = findFighters(realm, words);
  BSONObject settings = gameSettings(realm);
  // Fields that aren't named keep their defaults; unlike in Attacks.cpp, no mode, shield, nation
  // war or finds are given.
  Encounter encounter{.attacker = attacker.data,
                      .defender = defender.data,
                      .oppID = defender.uuid,
                      .gameSettings = settings,
                      .unitTable = realm.tables["Units"],
                      .now = realm.time.now(),
                      .own = attackerBonuses(realm, attacker.data)};
  Battle battle = prepareBattle(encounter);
  // Both kinds of trial end before a report is written or sent.
  if (trials == 1) return tryOnce(realm, battle);
  if (trials > 1) return tryOften(realm, battle, trials);

  Battle::Result result = battle.fight(realm.random);
  // Valid from now on: a typed battle has no time during which it is still being fought.
  BSONObject report = writeReport(encounter, battle, result, realm.random, {newGuid(), encounter.now});
  // No honour changes hands here, so the defender's report mustn't speak of it.
  for (const char* honor : {"attackerHonorInc", "defenderHonorInc"}) report.RemoveField(honor);
  sendReport(realm, defender.uuid, report);
  std::string stars = std::to_string(result.stars);
  return (result.stars > 0 ? attacker.name + " wins with " + stars + " stars. "
                           : attacker.name + " is beaten. ") +
         attacker.name + " would lose " + losses(report["unitsLost"]) + ". " + defender.name + " loses " +
         losses(report["defenderUnitsLost"]) + ", " + std::to_string(report["oppLootMoney"].GetNumber()) +
         " gold and " + std::to_string(report["oppLootMaterial"].GetNumber()) + " material";
}

}  // namespace

void addBattle(Realm& realm) {
  // From a game that fights the wars of brotherhoods itself; ours asks the server. It is kept for whoever balances
  // battles, and nobody loses anything on its word.
  realm.services[battle::broWar.upload->name] = [](Call& call) {
    // The newest upload replaces the one before; no list is kept.
    call.realm.store.change("battleResult").Set(call.body["battleFinale"]);
    return success();
  };
  realm.console.add(
      "fight",
      "fight ATTACKER DEFENDER: an attack. With 1 behind it each round of a trial, with 1000 how so "
      "many would end",
      [&realm](std::string_view words) { return fight(realm, words); });
}
