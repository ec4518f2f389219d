/*
 * Plays the wars over the cities forward to a given time as a chain of events. Each major city has
 * one next step, read from its record: a war opens, a guard's army comes, or the war closes.
 * `playOn` takes the due steps of all cities in order of time, and `begin` and `deploy` call it
 * first so that they act on the present state. Armies of guards and players alike go through
 * `attack`, which fights whoever holds the field and books points; closing a war turns the field
 * and those points into owners and an outcome.
 */
#include "server/WorldWar.h"

#include <queue>

#include "combat/Encounter.h"
#include "combat/PublicPlayer.h"
#include "core/Cities.h"
#include "core/CitySettings.h"
#include "core/Scores.h"

namespace {

constexpr int kBattlesKept = 10;
constexpr Value kGoldForAPoint = 100;

// The names of a brotherhood lie in a record of their own, and beside those of its player.
BSONObject ownerInfo(FieldView data) {
  // Fields of the brotherhood win over the player's of the same name. The nested `brotherhood`
  // stays as well, and `payHolder` reads it from there.
  BSONObject info = data;
  for (auto [name, value] : data["brotherhood"]) info[name] = value;
  return info;
}

// With a `deployMulti` of 2, 100 units fight as 300; without one they fight as 100. `takeLosses`
// divides by the same factor.
BSONObject withIllusions(FieldView army) {
  BSONObject player{{"units", army["units"]}};
  for (std::string_view type : kUnitTypes)
    if (Field unit = player["units"][type])
      unit["own"].SetNumber(safeMultiply(unit["own"].GetNumber(), army["deployMulti"].GetNumber() + 1));
  return player;
}

// Takes from an army what it has lost. What of the killed was no illusion was worth so much.
Value takeLosses(Field army, const Army& after, bool isBeaten) {
  // The division rounds down for each legion: 100 real units fight as 300, 200 of them are left,
  // so 66 stay and 34 count as lost. A beaten army keeps nothing, whatever the battle left of it.
  Value before = calcArmyValue(army["units"]), times = army["deployMulti"].GetNumber() + 1;
  PerUnit<Value> left{};
  if (!isBeaten)
    for (const Legion& legion : after.legions()) left[legion.type] += legion.left() / times;
  for (size_t type = 0; type < kUnitTypes.size(); ++type)
    if (Field unit = army["units"][kUnitTypes[type]]) unit["own"] = left[type];
  return before - calcArmyValue(army["units"]);
}

}  // namespace

WorldWar::WorldWar(Field record, const Tables& tables, Random& random)
    : record_(record),
      tables_(tables),
      random_(random),
      guards_(tables.cities, tables.capitals, tables.names) {
  for (const char* part : {"cities", "players", "brotherhoods"}) record_.AddField(part, DataTree::obj());
}

// Cities that are next to each other in the table have their wars hours apart.
void WorldWar::playOn(Value now) {
  constexpr double kGoldenRatio = 0.6180339887498949;
  if (cities_.empty()) {
    int count = 0;
    for (auto [id, city] : tables_.cities) {
      if (!Cities::isMajor(city)) continue;
      // The first major city gets 0.618 of a period, the second 0.236, the third 0.854: about 4.9,
      // 1.9 and 6.8 hours from now. Cities that are in the record already are counted too, but
      // keep their times.
      double part = std::fmod(++count * kGoldenRatio, 1);
      if (!record_["cities"][id]) found(id, city, now + roundEven(part * static_cast<double>(kPeriod)));
      cities_.push_back({id, record_["cities"][id], city});
    }
  }

  using Step = std::pair<Value, size_t>;
  // Earliest step first, and at most one for each city, as it is added again only after its step
  // was taken. All cities share the random numbers and the points, so their steps have to follow
  // one another in time.
  std::priority_queue<Step, std::vector<Step>, std::greater<>> steps;
  auto add = [&](size_t n) {
    City& city = cities_[n];
    // Of a long time in which nobody asked, only the last day was fought.
    Value missed = now - kDay - city.record["pu2"].GetNumber();
    // Whole periods are skipped, rounded up, so the city keeps its rhythm: 30 hours too many move
    // `pu2` by 32. An open war is left alone, as it has to be closed first.
    if (missed > 0 && !city.record["isOpen"].b())
      city.record["pu2"].IncNumber((missed + kPeriod - 1) / kPeriod * kPeriod);
    if (Value time = nextStep(city); time <= now) steps.emplace(time, n);
  };
  for (size_t n = 0; n < cities_.size(); ++n) add(n);
  while (!steps.empty()) {
    size_t n = steps.top().second;
    steps.pop();
    step(cities_[n]);
    add(n);
  }
  // `isDue` compares this with the time, so it has to be set after the last step.
  Value next = std::numeric_limits<Value>::max();
  for (const City& city : cities_) next = std::min(next, nextStep(city));
  record_["next"] = next;
}

void WorldWar::found(const std::string& id, FieldView city, Value firstWar) {
  BSONObject guard = guards_.army(city["co"].str());
  record_["cities"][id] = BSONObject{{"pu2", firstWar},
                                     {"lv", 1},
                                     {"ubid", guard["ubid"]},
                                     {"ownerList3", BSONObject::arr({guard["id"].str()})},
                                     {"ownerInfo3", ownerInfo(guard["data"])},
                                     {"occupyTime3", firstWar - kPeriod},
                                     {"battleScore", DataTree::obj()},
                                     {"battling", DataTree::arr()},
                                     {"battleHistory", DataTree::arr()}};
}

// --- Settings

bool WorldWar::isSpecial(const City& city) const {
  return tables_.gameSettings["worldWarSettings"]["specialCityList"].HasField(city.id);
}

FieldView WorldWar::setting(const City& city, std::string_view ofStar, std::string_view ofSpecial) const {
  return citySetting(tables_.gameSettings, city.id, city.table, ofStar, ofSpecial);
}

// A war ends before the next one begins.
Value WorldWar::window(const City& city) const {
  // At most one less than a period: the war closes one moment after its window, so at the latest
  // when the next one is due. A missing or negative setting gives 0, and then `open` starts no
  // war.
  Value seconds = setting(city, "AttackWindow", "specialCityAttackWindow").GetNumber();
  return std::clamp<Value>(safeMultiply(seconds, kSecond), 0, kPeriod - 1);
}

// --- A war: it opens, the army of a guard may come, and it closes

Value WorldWar::nextStep(const City& city) const {
  // `guardComes` lies within the window, so the guard comes before the war closes. Once
  // `sendGuard` has removed it, the next step is the end.
  Value begin = city.record["pu2"].GetNumber(), guard = city.record["guardComes"].GetNumber();
  if (!city.record["isOpen"].b()) return begin;
  return guard > 0 ? guard : begin + window(city) + 1;  // its last moment counts
}

void WorldWar::step(City& city) {
  Value now = nextStep(city);
  city.record["changed"] = now;
  if (!city.record["isOpen"].b())
    open(city);
  else if (city.record["guardComes"] > 0)
    sendGuard(city, now);
  else
    close(city);
}

void WorldWar::open(City& city) {
  constexpr int kOneWarOf = 3;
  Field record = city.record;
  Value length = window(city);
  // `pu2` has to move on even so, or `playOn` would take the same step for ever.
  if (length == 0) return record["pu2"].IncNumber(kPeriod);  // nobody has set how long it takes
  record["isOpen"] = true;
  record["field"] = record["ubid"];  // the brotherhood that stands there
  record["garrison"] = setting(city, "Defense");
  // Points and battles are cleared here and not in `close`, so those of the last war can be seen
  // until the next begins.
  record["battleScore"] = DataTree::obj();
  record["battleHistory"] = DataTree::arr();
  if (random_.below(kOneWarOf) == 0)
    record["guardComes"] = record["pu2"].GetNumber() + random_.between(1, length);
}

void WorldWar::sendGuard(City& city, Value now) {
  // Removed before anything can return, or this step would come up again and again.
  city.record.RemoveField("guardComes");
  std::string home = city.table["co"].str();
  bool isLost = city.record["ubid"] != Guards::ubid(home);
  std::vector<std::string> neighbours = guards_.neighbours(home);
  if (!isLost && neighbours.empty()) return;
  BSONObject army = guards_.army(isLost ? home : random_.oneOf(neighbours));
  // For a `Defense` of 1000 units a neighbour comes with 500 to 1200, and the city's own guard,
  // which wants it back, with 750 to 1800.
  double strength = random_.within(0.5, 1.2) * (isLost ? 1.5 : 1);
  army["units"] = setting(city, "Defense")["units"];
  for (Field unit : army["units"])
    unit["own"].SetNumber(roundEven(static_cast<double>(unit["own"].GetNumber()) * strength));
  attack(city, std::move(army), now);
}

void WorldWar::close(City& city) {
  Field record = city.record;
  Value end = record["pu2"].GetNumber() + window(city);
  // Has to be known before `settleOwners` makes the two equal.
  bool isConquered = record["field"] != record["ubid"].str();
  if (isConquered)
    settleOwners(city, end);
  else
    record["lv"].IncNumber(1);

  // Whoever survives stays as a defender in the next war, but without illusions.
  BSONObject armies = BSONObject::arr();
  for (Field army : record["battling"]) {
    army.RemoveField("deployMulti");
    if (calcArmyValue(army["units"]) > 0) armies.Add(army);
  }
  record["battling"] = armies;
  // After `settleOwners`, so a conqueror is paid at once. It doesn't matter whether anybody
  // fought.
  if (isSpecial(city)) payHolder(city);
  if (record["battleHistory"].Count() > 0)
    outcomes.push_back({.city = city.id, .time = end, .isConquered = isConquered, .record = record});
  for (const char* ofWar : {"isOpen", "field", "garrison"}) record.RemoveField(ofWar);
  record["pu2"].IncNumber(kPeriod);
}

// Since the last election a brotherhood has a record only if it has fought.
void WorldWar::payHolder(City& city) {
  std::string ubid = city.record["ubid"].str();
  Field brotherhoods = record_["brotherhoods"];
  if (!brotherhoods.HasField(ubid)) {
    if (Guards::isGuard(ubid)) return;
    brotherhoods[ubid] = BSONObject{{"score", 0}};
    brotherhoods[ubid].Merge(city.record["ownerInfo3"]["brotherhood"]);
  }
  Value points = tables_.gameSettings["worldWarSettings"]["specialCityScore"].GetNumber();
  brotherhoods[ubid]["score"].IncNumber(points);
}

// Those of the brotherhood on the field who have most points.
void WorldWar::settleOwners(City& city, Value now) {
  Field record = city.record;
  std::vector<FieldView> best = byScore(record["battleScore"]);
  // If A holds the field, `MaxOwner` is 2 and the points are A 50, B 40, A 30, A 20, the owners
  // are those with 50 and 30. At least one place is given even without the setting.
  std::erase_if(best, [&](FieldView player) { return player["ubid"] != record["field"].str(); });
  auto most = std::max<Value>(1, setting(city, "MaxOwner", "specialMaxOwner").GetNumber());
  best.resize(std::min(best.size(), static_cast<size_t>(most)));
  BSONObject owners = BSONObject::arr();
  for (FieldView owner : best) owners.Add(owner.key());
  record["ubid"] = record["field"];
  record["ownerList3"] = owners;
  if (!best.empty()) record["ownerInfo3"] = ownerInfo(best[0]["data"]);
  record["occupyTime3"] = now;
  record["lv"] = 1;
}

// --- Armies

WorldWar::City* WorldWar::find(const std::string& id) {
  auto found = std::ranges::find(cities_, id, &City::id);
  return found == cities_.end() ? nullptr : &*found;
}

bool WorldWar::begin(const std::string& id, Value now) {
  playOn(now);
  City* city = find(id);
  if (!city || city->record["isOpen"].b()) return false;
  // The second `playOn` finds the war due and opens it; the first has already closed one that was
  // over.
  city->record["pu2"] = now;
  playOn(now);
  return true;
}

bool WorldWar::deploy(const std::string& id, const BSONObject& army, Value now, const AttackerBonuses& own) {
  playOn(now);
  City* city = find(id);
  if (!city || !city->record["isOpen"].b() || calcArmyValue(army["units"]) <= 0) return false;
  attack(*city, army, now, own);
  return true;
}

void WorldWar::attack(City& city, BSONObject army, Value now, const AttackerBonuses& own) {
  Field record = city.record;
  record["changed"] = now;
  // Books no points, but enters him with his present data, so he is on the list even if he loses
  // or only joins his brotherhood.
  score(city, army, 0);
  if (army["ubid"] != record["field"].str()) {
    Field armies = record["battling"];
    // Only his own armies move `n` on; a beaten one is removed and the next takes its place. His
    // losses go with him from fight to fight, and the first defeat ends the attack with the rest
    // untouched.
    for (Value n = 0; n < armies.Count();)
      if (armies[n]["id"] == army["id"].str())
        ++n;
      else if (fight(city, army, armies[n], now, own))
        armies.RemoveAt(n);
      else
        return;
    // The garrison fights last. If it holds, it keeps its losses, so the next attacker meets a
    // weaker one; once beaten it is gone for this war.
    if (Field garrison = record["garrison"]; garrison && !fight(city, army, garrison, now, own)) return;
    record.RemoveField("garrison");
    record["field"] = army["ubid"];
    for (Field earlier : armies)
      for (const char* side : {"ubid", "data"}) earlier[side] = army[side];
  }
  record["battling"].Add(army);
}

// Whether the attacker has won. The loser's army is gone, and all of it counts as killed.
bool WorldWar::fight(City& city, Field attacker, Field defender, Value now, const AttackerBonuses& own) {
  BSONObject ours = withIllusions(attacker), theirs = withIllusions(defender);
  Encounter encounter{.mode = battle::worldWar,
                      .attacker = ours,
                      .defender = theirs,
                      .gameSettings = tables_.gameSettings,
                      .now = now,
                      .own = own};
  Battle::Result result = prepareBattle(encounter).fight(random_);
  Field history = city.record["battleHistory"];
  // Has to come before `takeLosses`, so that the history shows the units that went into the
  // battle.
  history.Add(BSONObject{{"stars", result.stars},
                         {"attackerPlayerInfo", attacker["data"]},
                         {"defenderPlayerInfo", defender["data"]},
                         {"attackerUnits", publicUnits(attacker["units"])},
                         {"defenderUnits", publicUnits(defender["units"])},
                         {"validTimestamp", now}});
  if (history.Count() > kBattlesKept) history.RemoveAt(0);
  bool isWon = result.stars > 0;
  // Each side scores what the other has lost. The loser's whole army counts, even if some of it
  // was left.
  Value lost = takeLosses(attacker, result.attacker, !isWon),
        killed = takeLosses(defender, result.defender, isWon);
  score(city, attacker, killed);
  score(city, defender, lost);
  return isWon;
}

// A garrison is nobody's.
void WorldWar::score(City& city, FieldView army, Value killed) {
  if (!army["id"]) return;
  // Rounded down for each fight: 250 killed give 2 points, and three fights with 90 each give
  // none.
  Value points = killed / kGoldForAPoint;
  FieldView data = army["data"];
  for (Field scores : {Field(city.record["battleScore"]), Field(record_["players"])}) {
    std::string id = army["id"].str();
    Value before = scores[id]["score"].GetNumber();
    // The entry is replaced, so it shows his latest brotherhood and data while his points go on.
    // Points already booked for an earlier brotherhood stay with it.
    scores[id] = BSONObject{{"score", before + points}, {"ubid", army["ubid"]}, {"data", data}};
  }
  std::string ubid = army["ubid"].str();
  Field brotherhoods = record_["brotherhoods"];
  Value before = brotherhoods[ubid]["score"].GetNumber();
  BSONObject brotherhood{{"score", before + points}};
  brotherhood.Merge(data["brotherhood"]);
  brotherhoods[ubid] = brotherhood;
}
