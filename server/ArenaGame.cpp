/*
 * Plays the rounds of the real-time map from event to event: next() finds the earliest moment at
 * which something is due, and playOn() moves the clock there, ends fights, lets marches arrive and
 * gives made players their turns. Troops reach a place through arrive(); those who may not stay
 * queue as attackers, and welcome() starts the next fight. All of this works on arena_, whose dues
 * collect what real players have earned and the troops they get back. refuse() checks an order
 * without changing anything, and deploy() carries it out without checking again.
 */
#include "server/ArenaGame.h"

#include "combat/Encounter.h"
#include "core/KingRecord.h"

namespace {

constexpr Value kFightTime = 30 * kSecond, kShortestMarch = 10 * kSecond;
constexpr double kSpeed = 10. / kSecond;  // units of the map in a millisecond

// What a place begins with.
Value resourcesOf(std::string_view buffType) {
  if (buffType == "money" || buffType == "material") return 30'000;
  if (buffType == "civilizationRes") return 3'000;
  return buffType == "honor" ? 60 : 0;
}

// The result can be negative; refuse() uses this to notice that somebody sends more than he has.
Troops without(const Troops& all, const Troops& gone) {
  Troops left = all;
  for (size_t type = 0; type < left.size(); ++type) left[type] -= gone[type];
  return left;
}

// What there is of them; the rest is still to be taken.
void take(Troops& from, Troops& rest) {
  // With 30 here and 50 still to be taken, 0 stay here and 20 are left for the next force.
  for (size_t type = 0; type < from.size(); ++type) {
    const Value taken = std::min(from[type], rest[type]);
    from[type] -= taken;
    rest[type] -= taken;
  }
}

// Keeps one force for each player in a list. Newcomers go to the end, so the front one is the next
// to fight, and reinforcements do not change the order.
void join(std::vector<RTSArena::Force>& forces, RTSArena::Force force) {
  auto own = std::ranges::find(forces, force.player, &RTSArena::Force::player);
  if (own == forces.end())
    forces.push_back(std::move(force));
  else
    add(own->troops, force.troops);
}

// His data with the units that fight, as strong as his places and positions make them.
BSONObject fighting(const RTSArena& arena, const ArenaRules& rules, const RTSArena::Force& force) {
  BSONObject player = arena.player(force.player);
  player["units"] = unitsOf(player, force.troops);
  ArenaBonus bonus = bonusOf(arena, rules, force.player);
  for (Field unit : Field(player)["units"]) {
    // In whole numbers: an attack of 205 with a bonus of 10 becomes 225.
    unit["atk"] = unit["atk"].GetNumber() * (100 + bonus.atk) / 100;
    unit["health"] = unit["health"].GetNumber() * (100 + bonus.hp) / 100;
  }
  return player;
}

void lose(Troops& troops, const Army& army) {
  // The survivors replace the old number; types without a legion in the army keep theirs.
  for (const Legion& legion : army.legions()) troops[legion.type] = std::max<Value>(0, legion.left());
}

}  // namespace

// --- Time

void ArenaGame::begin(const std::string& id, int64_t time) {
  arena_.id = id;
  arena_.time = time;
  arena_.fighters.clear();
  arena_.marches.clear();
  arena_.places.clear();
  // Must come before beginRound(), which gives each fighter his first turn.
  addMadePlayers();
  int64_t start = rules_.roundStart(time);
  // Joins the round that is still open at this time, or else waits for the next one.
  beginRound(time < start + rules_.open() ? start : start + rules_.every());
}

// While the arena is closed, only the start of the round counts. A fightEnd of 0 means that there
// is no fight. Whatever is due must be moved on or removed by playOn(), or the same moment would
// be found again and again.
int64_t ArenaGame::next(const RTSArena& arena) {
  if (!arena.isOpen()) return arena.roundStart;
  int64_t next = std::min(arena.roundEnd, RTSArena::channelEnd(arena.time));
  for (const auto& [id, march] : arena.marches) next = std::min(next, march.end);
  for (const auto& [id, place] : arena.places)
    if (place.fightEnd != 0) next = std::min(next, place.fightEnd);
  for (const auto& [id, fighter] : arena.fighters)
    if (fighter.isMade) next = std::min(next, fighter.turn);
  return next;
}

void ArenaGame::playOn(int64_t until) {
  for (int64_t at = next(arena_); at <= until; at = next(arena_)) {
    // An event can lie in the past, but the clock never runs backwards.
    arena_.time = std::max(arena_.time, at);
    ++arena_.version;
    // The end of the round comes before all else that is due: endRound() sends home the fighting
    // and the marching alike.
    if (arena_.time >= arena_.roundEnd) {
      endRound();
      continue;
    }
    // Fights end before marches arrive, so newcomers of the same moment meet the winner.
    // endFight() touches only places that exist, so the map is not added to during the loop.
    for (const auto& [id, place] : arena_.places)
      if (place.fightEnd != 0 && place.fightEnd <= arena_.time) endFight(id);
    std::vector<RTSArena::March> arrived;
    // Due marches are taken out of the map first and arrive afterwards, so none can arrive twice.
    std::erase_if(arena_.marches, [&](const auto& march) {
      if (march.second.end > arena_.time) return false;
      arrived.push_back(march.second);
      return true;
    });
    for (const RTSArena::March& march : arrived) arrive(march.to, {march.player, march.troops});
    for (const auto& [id, fighter] : arena_.fighters)
      if (fighter.isMade && fighter.turn <= arena_.time) takeTurn(id);
  }
  arena_.time = std::max(arena_.time, until);
}

void ArenaGame::beginRound(int64_t start) {
  arena_.roundStart = start;
  arena_.roundEnd = start + rules_.open();
  arena_.places.clear();
  for (auto [id, settings] : rules_.places())
    arena_.places[id].resLeft = resourcesOf(settings["buffType"].str());
  constexpr Value kAllHere = 5 * kMinute;
  Random random = arena_.draw();
  // Spreads the first turns over five minutes, counted from now if the round has already begun.
  for (auto& [id, fighter] : arena_.fighters)
    fighter.turn = std::max(arena_.time, start) + random.between(1, kAllHere);
}

void ArenaGame::endRound() {
  for (auto& [id, place] : arena_.places) {
    // Pays the holder up to now, while the place still knows him; beginRound() clears the places.
    settle(id);
    if (arena_.isReal(place.holder)) arena_.dues[place.holder].honor += rules_.pointsOf(id);
    for (const Force& force : place.standing) goHome(force);
    for (const Force& force : place.attackers) goHome(force);
  }
  for (const auto& [id, march] : arena_.marches) goHome({march.player, march.troops});
  arena_.marches.clear();
  // Only made players stay for the next round. The dues of real players are kept apart and outlast
  // this.
  std::erase_if(arena_.fighters, [](const auto& fighter) { return !fighter.second.isMade; });
  beginRound(arena_.roundStart + rules_.every());
}

// --- Places

bool ArenaGame::canStay(const std::string& id, const std::string& player) const {
  const std::string &holder = arena_.places.at(id).holder, ubid = arena_.ubidOf(player);
  return isRally(id) || holder.empty() || holder == player ||
         (!ubid.empty() && ubid == arena_.ubidOf(holder));
}

void ArenaGame::arrive(const std::string& to, Force force) {
  Place& place = arena_.places[to];
  if (canStay(to, force.player)) {
    // The first to come to a free place holds it. A rally point gets no holder, so anyone can stay
    // there.
    if (place.holder.empty() && !isRally(to)) hold(to, force.player);
    join(place.standing, std::move(force));
  } else {
    join(place.attackers, std::move(force));
    welcome(to);
  }
}

void ArenaGame::welcome(const std::string& id) {
  Place& place = arena_.places[id];
  // Attackers are looked at afresh each time, since the holder may have changed: allies of the new
  // one move in without a fight. The first who may not stay starts a fight, and the rest wait
  // behind him.
  while (place.fightEnd == 0 && !place.attackers.empty()) {
    if (!canStay(id, place.attackers.front().player)) {
      place.fightEnd = arena_.time + kFightTime;
      return;
    }
    Force first = std::move(place.attackers.front());
    place.attackers.erase(place.attackers.begin());
    // This does not come back here: canStay() was just true, so arrive() puts the force among the
    // standing.
    arrive(id, std::move(first));
  }
}

void ArenaGame::endFight(const std::string& id) {
  Place& place = arena_.places[id];
  place.fightEnd = 0;
  // Only the front forces fight. The references are good until the loop below erases from the
  // lists.
  Force &attacker = place.attackers.front(), &defender = place.standing.front();
  bool hasWon = fight(attacker, defender);
  for (auto [forces, isBeaten] : {std::pair(&place.attackers, !hasWon), {&place.standing, hasWon}}) {
    // The beaten force leaves with what it has left. A winner without troops goes as well, so both
    // can be gone.
    if (!isBeaten && !isEmpty(forces->front().troops)) continue;
    goHome(forces->front());
    forces->erase(forces->begin());
  }
  bool holderStands = std::ranges::find(place.standing, place.holder, &Force::player) != place.standing.end();
  // The next in line takes over. If nobody stands here, the place becomes free, and welcome()
  // gives it to the first attacker.
  if (!holderStands) hold(id, place.standing.empty() ? "" : place.standing.front().player);
  welcome(id);
}

bool ArenaGame::fight(Force& attacker, Force& defender) {
  BSONObject ours = fighting(arena_, rules_, attacker), theirs = fighting(arena_, rules_, defender);
  Battle battle = prepareBattle({.mode = battle::worldMap,
                                 .attacker = ours,
                                 .defender = theirs,
                                 .oppID = defender.player,
                                 .gameSettings = rules_.gameSettings,
                                 .unitTable = rules_.unitTable,
                                 .now = arena_.time,
                                 .own = {.king = kingUnitBuff(ours)}});
  Random random = arena_.draw();
  Battle::Result result = battle.fight(random);
  lose(attacker.troops, result.attacker);
  lose(defender.troops, result.defender);
  // Any star means that the attacker has won.
  return result.stars > 0;
}

void ArenaGame::hold(const std::string& id, const std::string& player) {
  // Must come before the holder changes: the income up to now belongs to the old one.
  settle(id);
  Place& place = arena_.places[id];
  place.holder = player;
  place.since = place.paidUntil = player.empty() ? 0 : arena_.time;
}

// A place pays a part of what it has left for each minute. What is too little to be paid yet counts on.
void ArenaGame::settle(const std::string& id) {
  Place& place = arena_.places[id];
  if (place.holder.empty()) return;
  FieldView control = rules_.gameSettings["RTSControl"];
  std::string type = rules_.places()[id]["buffType"].str();
  bool isHonor = type == "honor";
  // At least 1, since a missing or zero setting would otherwise divide by zero.
  Value base = std::max<Value>(1, control[isHonor ? "honorBuffBase" : "resBuffBase"].GetNumber());
  // Honor is too small a stock to divide by the base first: 60 / 100 would be 0. So its base
  // lengthens the time instead. For the others, 30,000 with a base of 100 pays 300 a minute.
  Value share = isHonor ? place.resLeft : place.resLeft / base, per = isHonor ? base * kMinute : kMinute;
  if (share <= 0) return;
  Value paid = std::min(place.resLeft, (arena_.time - place.paidUntil) * share / per);
  if (paid <= 0) return;
  // Moves on only by the time that was paid for. With 60 honor and a base of 10, 25 seconds are
  // worth 2.5: 2 are paid, paidUntil moves by 20 seconds, and 5 seconds count on.
  place.paidUntil += paid * per / share;
  place.resLeft -= paid;
  // A made holder uses up the place as well, but nothing is noted for him.
  if (!arena_.isReal(place.holder)) return;
  ArenaBonus bonus = bonusOf(arena_, rules_, place.holder);
  RTSArena::Dues& dues = arena_.dues[place.holder];
  // The bonus comes on top and is not taken from the place's stock.
  if (type == "money") dues.money += paid * (100 + bonus.money) / 100;
  if (type == "material") dues.material += paid * (100 + bonus.material) / 100;
  if (type == "civilizationRes") dues.civilizationRes += paid;
  if (isHonor) dues.honor += paid;
}

// Brings the player's dues up to date in all places that he holds, without changing who holds
// them.
void ArenaGame::settleIncome(const std::string& player) {
  for (const auto& [id, place] : arena_.places)
    if (place.holder == player) settle(id);
}

// Real players get their troops back through the dues. For a made player no troops are noted; he
// only rests for ten minutes before his next turn.
void ArenaGame::goHome(const Force& force) {
  constexpr Value kRest = 10 * kMinute;
  if (arena_.isReal(force.player))
    add(arena_.dues[force.player].troops, force.troops);
  else
    arena_.fighters.at(force.player).turn = arena_.time + kRest;
}

// --- Players' troops

bool ArenaGame::isFighting(const std::string& id, const std::string& player) const {
  auto place = arena_.places.find(id);
  return place != arena_.places.end() && place->second.fightEnd != 0 &&
         (place->second.attackers.front().player == player ||
          place->second.standing.front().player == player);
}

Troops ArenaGame::troopsAt(const std::string& id, const std::string& player) const {
  Troops troops{};
  if (auto place = arena_.places.find(id); place != arena_.places.end())
    for (const auto* forces : {&place->second.standing, &place->second.attackers})
      for (const Force& force : *forces)
        if (force.player == player) add(troops, force.troops);
  return troops;
}

void ArenaGame::leave(const std::string& id, const std::string& player, const Troops& troops) {
  Place& place = arena_.places[id];
  // What is to leave is taken from the standing force first and then from the attackers. The
  // caller must have checked that there is enough.
  Troops rest = troops;
  for (auto* forces : {&place.standing, &place.attackers})
    for (Force& force : *forces)
      if (force.player == player) take(force.troops, rest);
  auto hasNone = [](const Force& force) { return isEmpty(force.troops); };
  // Empty forces must go, or one could come to the front and be sent into a fight.
  std::erase_if(place.attackers, hasNone);
  if (std::erase_if(place.standing, hasNone) > 0 && place.holder == player)
    hold(id, place.standing.empty() ? "" : place.standing.front().player);
  // A free place or a new holder can let waiting attackers in.
  welcome(id);
}

// Gives the reason against the order, or an empty text if it may be carried out.
std::string_view ArenaGame::refuse(const Deploy& deploy) const {
  const bool fromCamp = deploy.from == kCamp;
  if (!arena_.isOpen()) return "arenaClosed";
  if (!arena_.places.contains(deploy.to) || deploy.to == deploy.from) return "noSuchPlace";
  if (fromCamp && !isRally(deploy.to)) return "rallyFirst";
  // A negative number must be refused, since subtracting it would add troops to the place.
  if (isEmpty(deploy.troops) || std::ranges::any_of(deploy.troops, [](Value own) { return own < 0; }))
    return "noTroops";
  if (!fromCamp) {
    Troops left = without(troopsAt(deploy.from, deploy.player), deploy.troops);
    if (std::ranges::any_of(left, [](Value own) { return own < 0; })) return "noTroops";
    if (isFighting(deploy.from, deploy.player)) return "troopsFight";
  }
  if (deploy.channel == kNormalChannel) return {};
  std::string ubid = arena_.ubidOf(deploy.player);
  // A channel is open only for marches to the throne from another place on the map, for players
  // with a ubid, and only if it is the one of this moment.
  if (fromCamp || deploy.to != kThrone || ubid.empty() || deploy.channel != RTSArena::channelAt(arena_.time))
    return "channelClosed";
  return arena_.slotsLeft(ubid) > 0 ? std::string_view() : "channelFull";
}

std::pair<std::string, RTSArena::March> ArenaGame::deploy(const Deploy& deploy) {
  RTSArena::March march{deploy.player, deploy.from, deploy.to, deploy.channel, deploy.troops, arena_.time};
  march.end = march.start;
  std::string umid = "march" + std::to_string(++arena_.marchCount);
  ++arena_.version;
  if (deploy.from == kCamp) {
    // From the camp troops arrive at once. The march is returned with its end equal to its start
    // and never enters marches.
    arrive(deploy.to, {deploy.player, deploy.troops});
    return {umid, march};
  }
  // Worked out before leave(), which can cost the player the place and with it a bonus. With a
  // bonus of 25, 1,000 units of the map take 80 seconds.
  auto speed = kSpeed * static_cast<double>(100 + bonusOf(arena_, rules_, deploy.player).speed) / 100;
  march.end += std::max(kShortestMarch, roundEven(rules_.distance(deploy.from, deploy.to) / speed));
  // A march in a channel does not arrive before the channel ends, so those with a short way arrive
  // together.
  if (deploy.channel != kNormalChannel) march.end = std::max(march.end, RTSArena::channelEnd(arena_.time));
  leave(deploy.from, deploy.player, deploy.troops);
  arena_.marches[umid] = march;
  return {umid, march};
}
