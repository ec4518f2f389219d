/*
 * Turns an arena into a record and back, and answers questions about who stands or marches in it.
 * `arenaRecord` and `readArena` mirror each other: whole numbers go through tables that both use,
 * while texts, flags, forces and a fighter's turn are named by hand in each. A new number thus
 * needs one table entry, any other field a change on both sides. Of the arena's own methods here,
 * `draw` alone changes it; the others just look.
 */
#include "server/RTSArena.h"

#include "core/UnitPrices.h"

namespace {

// Types with none are left out to keep the record short, so `readTroops` counts on a missing type
// reading as 0.
BSONObject written(const Troops& troops) {
  BSONObject record = BSONObject::obj();
  for (size_t type = 0; type < kUnitTypes.size(); ++type)
    if (troops[type] != 0) record[kUnitTypes[type]] = troops[type];
  return record;
}

Troops readTroops(FieldView record) {
  Troops troops{};
  for (std::string_view type : kUnitTypes) troops[type] = record[type].GetNumber();
  return troops;
}

// An array, because the order must survive: the first forces of a place are those that fight.
BSONObject written(const std::vector<RTSArena::Force>& forces) {
  BSONObject record = BSONObject::arr();
  for (const RTSArena::Force& force : forces)
    record.Add(BSONObject{{"player", force.player}, {"troops", written(force.troops)}});
  return record;
}

std::vector<RTSArena::Force> readForces(FieldView record) {
  std::vector<RTSArena::Force> forces;
  for (FieldView force : record) forces.push_back({force["player"].text(), readTroops(force["troops"])});
  return forces;
}

// The numbers of each part, by their names in the record.
template <class T>
struct Number {
  std::string_view name;
  // The tables mix `Value` and `int64_t` members, which works only while both are the same type.
  int64_t T::*member;
};

// These names are the keys in the record. After renaming one, its number in records written before
// is no longer found.
constexpr Number<RTSArena> kArena[] = {{"time", &RTSArena::time},
                                       {"roundStart", &RTSArena::roundStart},
                                       {"roundEnd", &RTSArena::roundEnd},
                                       {"version", &RTSArena::version},
                                       {"seed", &RTSArena::seed},
                                       {"draws", &RTSArena::draws},
                                       {"marchCount", &RTSArena::marchCount},
                                       {"kept", &RTSArena::kept}};
constexpr Number<RTSArena::Place> kPlace[] = {{"since", &RTSArena::Place::since},
                                              {"paidUntil", &RTSArena::Place::paidUntil},
                                              {"resLeft", &RTSArena::Place::resLeft},
                                              {"fightEnd", &RTSArena::Place::fightEnd}};
constexpr Number<RTSArena::March> kMarch[] = {{"start", &RTSArena::March::start},
                                              {"end", &RTSArena::March::end}};
constexpr Number<RTSArena::Dues> kDues[] = {{"money", &RTSArena::Dues::money},
                                            {"material", &RTSArena::Dues::material},
                                            {"civilizationRes", &RTSArena::Dues::civilizationRes},
                                            {"honor", &RTSArena::Dues::honor}};

template <class T>
void write(const T& from, const auto& numbers, Field to) {
  // The dot binds tighter than `.*`, so this is the member of `from` to which `number.member`
  // points.
  for (const Number<T>& number : numbers) to[number.name] = from.*number.member;
}

template <class T>
void read(FieldView from, const auto& numbers, T& to) {
  for (const Number<T>& number : numbers) to.*number.member = from[number.name].GetNumber();
}

bool isOf(const RTSArena::Force& force, const std::string& player) { return force.player == player; }

}  // namespace

bool isEmpty(const Troops& troops) {
  // Numbers below zero count as none, as they do in `unitsOf` and `worth`.
  return std::ranges::all_of(troops, [](Value own) { return own <= 0; });
}

void add(Troops& to, const Troops& more) {
  for (size_t type = 0; type < to.size(); ++type) to[type] = safeAdd(to[type], more[type]);
}

BSONObject unitsOf(FieldView player, const Troops& troops) {
  BSONObject units = BSONObject::obj();
  for (size_t type = 0; type < kUnitTypes.size(); ++type) {
    if (troops[type] <= 0) continue;
    // The player's entry for the type comes first, then `own` is overwritten with the number of
    // these troops; the other way round it would be lost.
    units[kUnitTypes[type]] = player["units"][kUnitTypes[type]];
    units[kUnitTypes[type]]["own"] = troops[type];
  }
  return units;
}

Random RTSArena::draw() {
  // The count is raised first and moved above the low 20 bits, so each event has its own start.
  // With seed 5 the first draw starts from 1048576 ^ 5 = 1048581, the second from 2097157. As
  // `draws` is stored with the arena, one read back goes on with the same sequence.
  return Random(static_cast<uint64_t>(seed) ^ (static_cast<uint64_t>(++draws) << 20));
}

std::string RTSArena::ubidOf(const std::string& player) const {
  auto fighter = fighters.find(player);
  return fighter == fighters.end() ? "" : fighter->second.player["playerInfo"]["ubid"].text();
}

// False also for someone who is no fighter here, so it is not simply the opposite of `isMade`.
bool RTSArena::isReal(const std::string& player) const {
  auto fighter = fighters.find(player);
  return fighter != fighters.end() && !fighter->second.isMade;
}

// Looks at marches and at both sides of every place. That a force is listed is enough, whatever
// its numbers; troops among the dues do not count.
bool RTSArena::hasTroops(const std::string& player) const {
  auto isHis = [&](const Force& force) { return isOf(force, player); };
  return std::ranges::any_of(marches, [&](const auto& march) { return march.second.player == player; }) ||
         std::ranges::any_of(places, [&](const auto& place) {
           return std::ranges::any_of(place.second.standing, isHis) ||
                  std::ranges::any_of(place.second.attackers, isHis);
         });
}

bool RTSArena::hasRealTroops() const {
  return std::ranges::any_of(
      fighters, [this](const auto& fighter) { return !fighter.second.isMade && hasTroops(fighter.first); });
}

Value RTSArena::worth(const Force& force) const {
  // The player must be among the fighters, or `at` throws.
  FieldView units = FieldView(player(force.player))["units"];
  Value worth = 0;
  for (size_t type = 0; type < kUnitTypes.size(); ++type) {
    if (force.troops[type] <= 0) continue;
    FieldView unit = units[kUnitTypes[type]];
    Value price = calculatePrice(unit["atk"].GetNumber(), unit["health"].GetNumber());
    // A negative price counts as 0 and cannot lessen the rest: 10 units at 7 and 3 units at -2 are
    // worth 70.
    worth = safeAdd(worth, safeMultiply(std::max<Value>(0, price), force.troops[type]));
  }
  return worth;
}

int RTSArena::slotsLeft(const std::string& ubid) const {
  // The channel is named by the arena's own time: at minute 25 it is "channel2". Marches still
  // under way from an earlier channel have another name and take no slot.
  const std::string open = channelAt(time);
  auto taken = std::ranges::count_if(marches, [&](const auto& march) {
    return march.second.channel == open && ubidOf(march.second.player) == ubid;
  });
  // With 3 marches in the channel 2 slots are left; more than 5 would still give 0.
  return std::max(0, kChannelSlots - static_cast<int>(taken));
}

BSONObject arenaRecord(const RTSArena& arena) {
  BSONObject record{{"id", arena.id}};
  write(arena, kArena, record);
  // The parts exist even when they are empty, and before entries are put into them.
  for (const char* part : {"fighters", "places", "marches", "dues"}) record[part] = BSONObject::obj();
  for (const auto& [id, fighter] : arena.fighters)
    record["fighters"][id] =
        BSONObject{{"player", fighter.player}, {"isMade", fighter.isMade}, {"turn", fighter.turn}};
  for (const auto& [id, place] : arena.places) {
    record["places"][id] = BSONObject{{"holder", place.holder},
                                      {"standing", written(place.standing)},
                                      {"attackers", written(place.attackers)}};
    // Comes after the entry is assigned, which would replace numbers written earlier. Marches and
    // dues keep the same order.
    write(place, kPlace, record["places"][id]);
  }
  for (const auto& [id, march] : arena.marches) {
    record["marches"][id] = BSONObject{{"player", march.player},
                                       {"from", march.from},
                                       {"to", march.to},
                                       {"channel", march.channel},
                                       {"troops", written(march.troops)}};
    write(march, kMarch, record["marches"][id]);
  }
  for (const auto& [id, dues] : arena.dues) {
    record["dues"][id] = BSONObject{{"troops", written(dues.troops)}};
    write(dues, kDues, record["dues"][id]);
  }
  return record;
}

RTSArena readArena(FieldView record) {
  // What is not named here starts with the defaults of the struct.
  RTSArena arena{.id = record["id"].text()};
  read(record, kArena, arena);
  for (auto [id, fighter] : record["fighters"])
    arena.fighters[id] = {fighter["player"], fighter["isMade"].b(), fighter["turn"].GetNumber()};
  for (auto [id, from] : record["places"]) {
    RTSArena::Place& place = arena.places[id];
    place.holder = from["holder"].text();
    place.standing = readForces(from["standing"]);
    place.attackers = readForces(from["attackers"]);
    read(from, kPlace, place);
  }
  for (auto [id, from] : record["marches"]) {
    RTSArena::March& march = arena.marches[id];
    // The values follow the order in which `March` declares its members. This replaces the whole
    // march and sets `start` and `end` to 0, so the numbers are read afterwards.
    march = {from["player"].text(), from["from"].text(), from["to"].text(), from["channel"].text(),
             readTroops(from["troops"])};
    read(from, kMarch, march);
  }
  for (auto [id, from] : record["dues"]) {
    arena.dues[id].troops = readTroops(from["troops"]);
    read(from, kDues, arena.dues[id]);
  }
  return arena;
}
