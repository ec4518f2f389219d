/*
 * Keeps the arena's ranking as one stored list of ids, in which the index is the place, and draws
 * opponents from it. The list and its made players come into being when the places are first asked
 * for. match enters a newcomer, chooses opponents above him and notes in the store until when he
 * can attack each; opponent later hands out data only against a note that has not run out. won
 * reorders the list, and best reads its top.
 */
#include "server/Ladder.h"

#include "combat/Offer.h"
#include "combat/PublicPlayer.h"
#include "core/Units.h"
#include "server/Call.h"
#include "server/Features.h"
#include "server/MadeOpponents.h"
#include "server/Offers.h"

namespace record {
inline constexpr std::string_view ladder = "ladder",  // all ids, best first
    ladderPlayers = "ladderPlayers",                  // the made ones, by their ids
    ladderOffers = "players/*/ladderOffers";          // until when he can attack whom
}

namespace {

constexpr Value kMade = 100, kPlaces = 100, kOffered = 5;

// What is returned points into the store, so adding to it or assigning its elements changes the
// ranking itself.
Field places(Realm& realm) {
  Field ladder = realm.store.change(record::ladder);
  if (ladder["places"]) return ladder["places"];
  ladder["places"] = BSONObject::arr();
  Field players = realm.store.change(record::ladderPlayers);
  FieldView names = realm.tables["madeOpponents"];
  double worth = 5'000'000;
  // Strength falls with the place: the first is worth 5,000,000 with barrack level 20, the
  // hundredth about 4,700 with level 1, as 20 - 99 / 5 is 1.
  for (Value n = 0; n < kMade; ++n, worth *= 0.932) {
    std::string id = std::string(kMadeOpponent) + std::to_string(n + 1);
    BSONObject player = makeOpponent(realm, recruit(realm, 20 - n / 5), roundEven(worth));
    // The nations take turns, and the number for the name goes up once per round: with four
    // nations, n = 9 gives nation 1 and number 2.
    if (FieldView ofNation = names.Count() > 0 ? names[n % names.Count()] : FieldView()) {
      player["playerInfo"]["nation"] = ofNation.key();
      player["playerInfo"]["username"] = madeName(ofNation, n / names.Count());
    }
    players[id] = player;
    ladder["places"].Add(id);
  }
  return ladder["places"];
}

// From 0 on; the number of places: he has none.
Value placeOf(FieldView places, std::string_view id) {
  Value n = 0;
  while (n < places.Count() && places[n] != id) ++n;
  return n;
}

bool isThere(Realm& realm, const std::string& id) { return isMadeOpponent(id) || realm.players.isThere(id); }

// His data as others may know them.
BSONObject seen(Realm& realm, const std::string& id) {
  if (FieldView made = realm.store.read(record::ladderPlayers)[id]) return made;
  return offeredPlayer(offers::standing(realm, id));
}

BSONObject getArenaMatch(Call& call) {
  BSONObject answer = success();
  answer["oppPlayers"] = ladder::match(call.realm, call.uuid);
  return answer;
}

}  // namespace

namespace ladder {

BSONObject match(Realm& realm, const std::string& uuid) {
  Field all = places(realm);
  const Value own = placeOf(all, uuid);
  if (own == all.Count()) all.Add(uuid);

  // Any of the nearest third of those above him.
  std::vector<Value> near, chosen;
  // (own + 2) / 3 is a third rounded up, so that the second still finds the first: own = 1 gives
  // place 0, own = 100 gives 66 to 99. With own = 0 nobody is above him, and he gets no opponents.
  for (Value n = own - (own + 2) / 3; n < own; ++n) near.push_back(n);
  // A drawn place leaves `near`, so none comes twice, and one whose player is gone uses up none of
  // the five.
  while (!near.empty() && std::ssize(chosen) < kOffered) {
    auto one = near.begin() + static_cast<std::ptrdiff_t>(realm.random.below(std::ssize(near)));
    if (isThere(realm, all[*one].text())) chosen.push_back(*one);
    near.erase(one);
  }
  std::ranges::sort(chosen);

  const Value now = realm.time.now(), until = now + offers::time;
  Field offered = realm.store.change(record::ladderOffers, uuid);
  // From the end, because a removal moves the later entries forward.
  for (Value n = offered.Count(); n-- > 0;)
    if (offered[n] < now) offered.RemoveField(offered[n].key());
  BSONObject opponents = BSONObject::obj();
  for (Value place : chosen) {
    std::string id = all[place].text();
    opponents[id] = seen(realm, id);
    opponents[id]["arenaRank"] = place + 1;
    offered[id] = until;
  }
  return {{"arenaRank", own + 1},
          {"arenaSize", all.Count()},
          {"validUntil", until},
          {"matchData", std::move(opponents)}};
}

BSONObject opponent(Realm& realm, const std::string& uuid, const std::string& id) {
  bool isOffered = realm.store.read(record::ladderOffers, uuid)[id].GetNumber() >= realm.time.now();
  if (!isOffered) return {};
  if (FieldView made = realm.store.read(record::ladderPlayers)[id]) return made;
  return realm.players.isThere(id) ? offers::standing(realm, id) : BSONObject();
}

void won(Realm& realm, std::string_view winner, std::string_view loser) {
  Field all = places(realm);
  const Value from = placeOf(all, winner), to = placeOf(all, loser);
  // Somebody who is not in the list has the place all.Count(). As winner he stops here; as loser
  // he is not above the winner, so nothing moves.
  if (from == all.Count() || to >= from) return;
  // From the lower end up, so that each id is copied before it is overwritten: with from = 5 and
  // to = 2, place 5 takes the id of 4, 4 that of 3 and 3 that of 2, which leaves 2 for the winner.
  for (Value n = from; n > to; --n) all[n] = all[n - 1].text();
  all[to] = winner;
}

BSONObject best(Realm& realm) {
  BSONObject best = BSONObject::arr();
  Value rank = 0;
  for (FieldView id : places(realm)) {
    // The rank also counts those who are gone, so it agrees with the place that match tells; the
    // answer can then have fewer than a hundred entries.
    if (++rank > kPlaces) break;
    if (!isThere(realm, id.text())) continue;
    FieldView made = realm.store.read(record::ladderPlayers)[id.str()];
    BSONObject entry = publicPlayerInfo(made ? made : realm.store.read(record::player, id.str()));
    entry["rank"] = rank;
    best.Add(entry);
  }
  return best;
}

}  // namespace ladder

void addLadder(Realm& realm) {
  realm.services[service::getArenaMatch.name] = inUse(getArenaMatch);
  // Nobody climbs on the word of his game.
  realm.services[service::updateArenaBattleResult.name] = inUse(getArenaMatch);
  realm.rankings["arenaRank"] = [](Call& call) { return ladder::best(call.realm); };
}
