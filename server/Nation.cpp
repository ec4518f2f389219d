/*
 * Keeps the world war moving and serves what depends on it: the lists of cities, the rankings, the
 * armies sent against a city, and the bonuses that cities and councils give an attacker. Reads go
 * through worldWar, which first plays whatever is due up to now, so an answer never rests on a
 * stale record. Changes to battles go through inWorldWar, which lends the stored record to a
 * WorldWar and then sends the letters about its outcomes. addNation connects all this to the
 * realm's services, rankings, heartbeat and console.
 */
#include "server/Nation.h"

#include <ranges>

#include "combat/Army.h"
#include "combat/PublicPlayer.h"
#include "core/DeployPrice.h"
#include "core/KingRecord.h"
#include "core/NationBonuses.h"
#include "core/Path.h"
#include "core/Scores.h"
#include "server/Brotherhoods.h"
#include "server/Councils.h"
#include "server/Features.h"
#include "server/Once.h"
#include "server/Spending.h"
#include "server/Versions.h"
#include "server/WarLetters.h"

namespace {

constexpr std::string_view kWorldWar = "worldWar";
constexpr size_t kMostPlaces = 100;
constexpr Value kMostArmies = 100;

// Whatever changes battles has to run in here: the WorldWar lives only for this call, and its
// outcomes are lost with it unless letters are sent before it ends.
void inWorldWar(Realm& realm, const std::function<void(WorldWar&)>& work) {
  BSONObject settings = gameSettings(realm);
  WorldWar war(realm.store.change(kWorldWar),
               {.cities = realm.tables["cities/citiesHash"],
                .capitals = realm.tables["cities/countryCapitalMap"],
                .names = realm.tables["madeOpponents"],
                .gameSettings = settings},
               realm.random);
  work(war);
  // The outcomes exist only once the work is done, so this loop has to come last. A single call
  // can yield several, when playOn catches up on a longer time.
  for (const WorldWar::Outcome& outcome : war.outcomes) sendWarLetters(realm, outcome, settings);
}

// --- What players see

// Lists of battles travel only during a war, and of the armies, which can be thousands, the newest.
BSONObject cityFor(FieldView city) {
  // These fields stay on the server. "battling" is also skipped in the loop, because it is added
  // below in a shorter form.
  static constexpr std::string_view kOwn[] = {"guardComes", "field", "garrison", "isOpen", "changed"};
  BSONObject seen = BSONObject::obj(), armies = BSONObject::arr();
  for (auto [name, value] : city)
    if (std::ranges::count(kOwn, name) == 0 && name != "battling") seen[name] = value;
  // A closed city goes out with neither "battling" nor "battleHistory".
  if (!city["isOpen"].b()) {
    seen.RemoveField("battleHistory");
    return seen;
  }
  FieldView all = city["battling"];
  // Starts so far from the end that at most kMostArmies remain: of 250 armies it takes 150 to 249,
  // of 40 the maximum with 0 makes it take all.
  for (Value n = std::max<Value>(0, all.Count() - kMostArmies); n < all.Count(); ++n) armies.Add(all[n]);
  // The units go through publicUnits here, so that players don't receive the stored form of each
  // other's armies.
  for (Field army : armies) army["units"] = publicUnits(army["units"]);
  seen["battling"] = armies;
  return seen;
}

// The predicate gets the id and the stored city, so it can judge by fields such as "changed" and
// "ownerList3" that cityFor then leaves out.
template <class Wanted>
BSONObject citiesFor(FieldView war, Wanted wanted) {
  BSONObject cities = BSONObject::obj();
  for (auto [id, city] : war["cities"])
    if (wanted(id, city)) cities[id] = cityFor(city);
  return cities;
}

// A city can have several owners; being anywhere in the list is enough.
bool isOwner(FieldView city, const std::string& uuid) {
  return std::ranges::any_of(city["ownerList3"], [&](FieldView owner) { return owner == uuid; });
}

BSONObject ownCities(FieldView war, const std::string& uuid) {
  return citiesFor(war, [&](const std::string&, FieldView city) { return isOwner(city, uuid); });
}

// Entries without points are dropped before the cut, so they take up no places: of 130 entries
// with 50 scorers 50 remain, of 130 scorers 100. Erasing keeps the order that byScore made.
std::vector<FieldView> best(FieldView all) {
  std::vector<FieldView> places = byScore(all);
  std::erase_if(places, [](FieldView one) { return one["score"] <= 0; });
  if (places.size() > kMostPlaces) places.resize(kMostPlaces);
  return places;
}

// A row is the player's public data with his score added. It has no rank of its own: the order of
// the rows tells it.
BSONObject rankPlayers(FieldView war) {
  BSONObject ranks = BSONObject::arr();
  for (FieldView player : best(war["players"])) {
    BSONObject row = player["data"];
    row["score"] = player["score"];
    ranks.Add(row);
  }
  return ranks;
}

BSONObject rankBrotherhoods(FieldView war) {
  // Gathered in one pass over the cities, so that the loop below needs just one lookup for each
  // brotherhood. try_emplace makes the array at a holder's first city and finds the same one at
  // the next.
  std::map<std::string, BSONObject> occupied;  // by the holder's ubid
  for (auto [id, city] : war["cities"])
    occupied.try_emplace(city["ubid"].str(), BSONObject::arr()).first->second.Add(id);
  BSONObject ranks = BSONObject::arr();
  for (FieldView brotherhood : best(war["brotherhoods"])) {
    BSONObject row = brotherhood;
    // Counted before the row is added, so the first one gets 1.
    row["rank"] = ranks.Count() + 1;
    // A brotherhood that has points but holds no city gets no "occupied" from here.
    if (auto cities = occupied.find(brotherhood.key()); cities != occupied.end())
      row["occupied"] = cities->second;
    ranks.Add(row);
  }
  return ranks;
}

// Writes into the caller's object, which both queries then send.
void addRankings(FieldView war, Field citiesData) {
  citiesData["playerRankData3"] = rankPlayers(war);
  citiesData["brotherhoodRankData3"] = rankBrotherhoods(war);
}

// --- Requests

// When each player has last asked: he also gets what has changed since then.
using Asked = std::map<std::string, Value>;

// The full answer, with every city. It also sets the time from which queryCitiesDataByIDs will
// count changes for this player.
BSONObject queryCitiesData(Call& call, Asked& asked) {
  FieldView war = worldWar(call.realm);
  asked[call.uuid] = call.realm.time.now();
  BSONObject cities{{"majorCitiesData", citiesFor(war, [](const std::string&, FieldView) { return true; })},
                    {"occupiedCitiesData3", ownCities(war, call.uuid)}};
  addRankings(war, cities);
  return {{"request", "success"}, {"citiesData", cities}};
}

BSONObject queryCitiesDataByIDs(Call& call, Asked& asked) {
  FieldView war = worldWar(call.realm), query = call.body["query"];
  // Takes the time of his last request and puts the present one in its place. A player who is not
  // in the map starts from 0 and so gets all cities changed since then; that is also the case
  // after a restart, since the map exists only in memory.
  Value last = std::exchange(asked[call.uuid], call.realm.time.now());
  std::set<std::string> ids;
  for (FieldView id : query["requestedCitiesID"]) ids.insert(id.str());
  BSONObject cities{{"requestedCitiesData", citiesFor(war,
                                                      [&](const std::string& id, FieldView city) {
                                                        // With >= a change in the very moment of the last
                                                        // request is sent again rather than missed.
                                                        return city["changed"] >= last || ids.contains(id);
                                                      })},
                    {"occupiedCitiesData3", ownCities(war, call.uuid)}};
  if (query["updateRank"].b()) addRankings(war, cities);
  return {{"request", "success"}, {"citiesData", cities}};
}

// --- Deployment

// The bonus of his brotherhood's seat.
Value seatOf(Realm& realm, FieldView player) {
  // The result is not yet tied to a target: attackerBonuses passes it through overPlayers, a
  // deployment through overCities.
  return seatBonus(councils::shown(realm, player["playerInfo"]["nation"].text()),
                   player["interact"]["ubid"].text());
}

// The numbers of his troops are the request's; what they can do is what the server knows of them.
BSONObject armyOf(Call& call) {
  FieldView player = call.player();
  // The ubid stands in as the brotherhood's name until the loop below finds a real one in his
  // public data.
  BSONObject info = publicPlayerInfo(player), units = BSONObject::obj(),
             brotherhood{{"brotherhoodName", player["interact"]["ubid"]}};
  for (const char* name : {"brotherhoodName", "brotherhoodIcon", "brotherhoodNation"})
    if (info[name]) brotherhood[name] = info[name];
  info["brotherhood"] = brotherhood;
  for (std::string_view type : kUnitTypes) {  // undead and borrowed ones stay at home
    // A type that he doesn't have is left out, even if the request names it.
    if (!player["units"][type]) continue;
    units[type] = player["units"][type];
    units[type]["own"] = call.body["units"][type]["own"].GetNumber();
  }
  return {{"id", call.uuid},
          {"ubid", player["interact"]["ubid"]},
          {"data", info},
          {"units", units},
          {"deployMulti", call.body["deployMulti"].GetNumber()}};
}

// All checks come before the payment, and the payment before the deployment, so a refused request
// costs nothing and leaves the battle as it was.
BSONObject uploadCityBattleDetails(Call& call) {
  Realm& realm = call.realm;
  std::string id = call.body["ucid"].str();
  Value illusions = call.body["deployMulti"].GetNumber(), now = realm.time.now();
  // Negative numbers are turned away before a price or an army's value is calculated from them.
  for (std::string_view type : kUnitTypes)
    if (call.body["units"][type]["own"] < 0) return failed("DeployMoreHint");
  if (illusions < 0 || illusions > kMostIllusions) return failed("DeployMoreHint");
  if (missingPalaceLv(call.player(), gameSettings(realm)) > 0) return failed("WWNeedPalace");
  if (brotherhoods::of(realm, call.uuid).empty()) return failed("AllianceMemberOnly");
  // worldWar first plays what is due, so a city whose fight has just ended counts as closed here.
  if (!worldWar(realm)["cities"][id]["isOpen"].b()) return failed("AttackTimeMissed");
  BSONObject army = armyOf(call);
  // Catches an army that comes to nothing, for instance with 0 of every type.
  if (calcArmyValue(army["units"]) <= 0) return failed("DeployMoreHint");
  std::vector<Lot> price =
      deployPrice(call.player(), gameSettings(realm), realm.tables["cities/citiesHash"][id],
                  call.body["units"], illusions, now);
  if (!pay(call, call.body["syncKey"].text(), price)) return failed("DeployPlayerTSHint");
  AttackerBonuses own = attackerBonuses(realm, call.player());
  // attackerBonuses has filled in the council's bonus against players; the target here is a city,
  // so that part is replaced.
  own.council = overCities(seatOf(realm, call.player()));
  inWorldWar(realm, [&](WorldWar& war) { war.deploy(id, army, now, own); });
  numberAt(call.changePlayer(), "playerInfo.wwBattleCount").IncNumber(1);
  return success();
}

// Answers the console with a sentence. The first city that bears exactly this name and has an
// entry in the war's record decides; others of the name are not tried.
std::string begin(Realm& realm, std::string_view name) {
  // Called for its effect: what is due is played before a new war begins.
  worldWar(realm);
  for (auto [id, city] : realm.tables["cities/citiesHash"]) {
    if (city["na"].text() != name || !realm.store.read(kWorldWar)["cities"][id]) continue;
    bool begun = false;
    inWorldWar(realm, [&](WorldWar& war) { begun = war.begin(id, realm.time.now()); });
    return std::string(name) + (begun ? " can be attacked now" : " is at war already");
  }
  return "There is no war over a city \"" + std::string(name) + "\"";
}

}  // namespace

// Wars and elections, in their order. With an election the points begin anew.
FieldView worldWar(Realm& realm) {
  // Looks with a plain read first and opens the record for change only if something is due, as
  // this runs at every query and heartbeat.
  auto playOn = [&](Value time) {
    if (WorldWar::isDue(realm.store.read(kWorldWar), time))
      inWorldWar(realm, [&](WorldWar& war) { war.playOn(time); });
  };
  // The war is played up to the moment of the election, so that the council is chosen by the
  // points of that time. With an election at 12:00 and a call at 12:30, battles until 12:00 count
  // for it, and those of the last half hour give points in the emptied lists.
  if (auto election = councils::dueElection(realm)) {
    playOn(*election);
    councils::elect(realm, *election, realm.store.read(kWorldWar)["brotherhoods"]);
    for (const char* points : {"players", "brotherhoods"})
      realm.store.change(kWorldWar)[points] = DataTree::obj();
  }
  playOn(realm.time.now());
  // Read again after all changes, so the caller gets the state that they left.
  return realm.store.read(kWorldWar);
}

// Enmity is not stored: it is worked out anew from how the cities stand now.
bool areAtWar(Realm& realm, std::string_view nation, std::string_view other) {
  auto enemies = nationsAtWar(nation, realm.tables["cities/countryCapitalMap"], worldWar(realm)["cities"]);
  return std::ranges::find(enemies, other) != enemies.end();
}

AttackerBonuses attackerBonuses(Realm& realm, FieldView player) {
  // This call has to precede seatOf below: it holds a due election, and the seat is then that of
  // the new council.
  FieldView cities = worldWar(realm)["cities"];
  std::string uuid = player["playerInfo"]["uuid"].str();
  std::vector<std::string> occupied;
  for (auto [id, city] : cities)
    if (isOwner(city, uuid)) occupied.push_back(id);
  return {.council = overPlayers(seatOf(realm, player)),
          .cities = cityBonuses(occupied, realm.tables["cities/citiesHash"], cities, gameSettings(realm)),
          .king = kingUnitBuff(player)};
}

void addNation(Realm& realm) {
  // Shared by both handlers, so that a full query also moves the point from which the other one
  // counts changes.
  auto asked = std::make_shared<Asked>();
  realm.services[service::queryCitiesData.name] = [asked](Call& call) {
    return queryCitiesData(call, *asked);
  };
  realm.services[service::queryCitiesDataByIDs.name] = [asked](Call& call) {
    return queryCitiesDataByIDs(call, *asked);
  };
  // Wrapped in once: a request repeated with the same syncKey gets its first answer back and
  // neither pays nor deploys again.
  realm.services[service::uploadCityBattleDetails.name] =
      once(service::uploadCityBattleDetails, uploadCityBattleDetails);
  realm.rankings["worldDominationRank"] = [](Call& call) { return rankBrotherhoods(worldWar(call.realm)); };
  // Thanks to this, wars and elections go on even while nobody asks about cities.
  realm.heartbeatDues.push_back([](Call& call) { worldWar(call.realm); });  // letters come with it
  // The command keeps a reference to the realm, which therefore has to outlive the console.
  realm.console.add("war", "war CITY: a war over that city begins",
                    [&realm](std::string_view name) { return begin(realm, name); });
}
