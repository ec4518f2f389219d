/*
 * Describes what can be owned, paid or required as a table of constants, and turns amounts of it
 * into records and back. A row tells by path where its number lies in the data, with "#" in the
 * place of the id. The functions before the table are its moving parts: they limit an amount,
 * compute one that isn't stored, or hand a change to `sync`. The functions behind it look rows up
 * through `kAll`, so a new row has to be entered there too.
 */
#include "core/Good.h"

#include "core/BroWar.h"
#include "core/BuildingKind.h"
#include "core/Goods.h"
#include "core/Level.h"
#include "core/Path.h"
#include "core/Sync.h"
#include "core/Units.h"
#include "storage/Database.h"

namespace {

// Chests lie among the player's items, on the same path as `playerItem`; these ids tell them
// apart.
constexpr std::array<std::string_view, 2> kChests{"box1", "box2"};

Value inStore(const DataEngine& i, const Good& good) {
  // A missing `maxPoints` reads as the largest number there is, that is as no limit, and not as a
  // store without room.
  return i.d.db["playerInfo"][good.name]["maxPoints"].GetNumber(std::numeric_limits<Value>::max());
}
Value staminaMax(const DataEngine& i, const Good&) {
  Value most = i.goods.getStaminaMax();
  return most > 0 ? most : std::numeric_limits<Value>::max();  // no settings are no reason to lose any
}

Value playerLevelOf(const DataEngine& i, std::string_view) {
  // Worked out from `prestige`, the number behind `exp`, so the level follows a gain of it without
  // being stored. The id is not used.
  return Level(i.d.db["playerInfo"]["prestige"].GetNumber()).number;
}
Value highestLevel(const DataEngine& i, std::string_view name) {
  const BuildingKind* kind = findBuildingKind(name);
  // A name that is no kind of building reads as level 0.
  return kind ? i.d.db["buildings"][kind->key("Lv")].GetNumber() : 0;
}
Value isEvolved(const DataEngine& i, std::string_view number) {
  // The comparison becomes 1 or 0, so a civilization can be asked for like a level: the id 3 looks
  // at `civilization3` and gives 1 when its `curStat` is 1.
  return i.d.db["civilizations"]["civilization" + std::string(number)]["curStat"] == 1;
}
// A type that has none doesn't need any.
Value starsOf(const DataEngine& i, std::string_view unit) {
  // Two tables that differ only in their first letter: `Units` tells the type of the unit, and
  // `units` holds the stars of that type. The id is that of a unit, not of a type.
  FieldView type = i.d.db["units"][i.d.db["Units"][unit]["unitType"].str()];
  return type["star"].GetNumber(std::numeric_limits<Value>::max());
}
Value freeRoom(const DataEngine& i, std::string_view) {
  FieldView player = i.d.db["playerInfo"];
  // Below zero when the population is over its maximum, and passed on like that.
  return player["maxPopulation"].GetNumber() - player["currentPopulation"].GetNumber();
}
Value warChances(const DataEngine& i, std::string_view) {
  return broWar::chanceLeft(i.d.db["brotherhood"], i.d.uuid);
}
// In the city's one spy house.
Value freeSpyRoom(const DataEngine& i, std::string_view) {
  FieldView db = i.d.db;
  // The first building of that kind decides. Its level gives the room and `currentAmount` what is
  // taken: with `maxSpies` 5 and 3 in it, 2 are free.
  for (FieldView building : db["buildings"])
    if (building["type"] == kind::blackSuite.name)
      return kind::blackSuite.level(db, building["lv"].GetNumber())["maxSpies"].GetNumber() -
             building["currentAmount"].GetNumber();
  // Without such a building there is no room, unlike a missing store limit, which means no limit.
  return 0;
}

// The table names these as `changed`: they hand the part of the data that a good lies in to
// `sync`. All have the same signature, so those that pass on a whole section get an id and ignore
// it.
void arena(DataEngine& i, std::string_view) { i.sync.setArenaData(); }
void pvp(DataEngine& i, std::string_view) { i.sync.setPVPData(); }
void items(DataEngine& i, std::string_view) { i.sync.setPlayerItems(); }
void king(DataEngine& i, std::string_view) { i.sync.setKingData(); }
void inventory(DataEngine& i, std::string_view id) { i.sync.setItem(id); }
// It is known from then on, and has no older form that would have to be brought up to date.
void receive(Field scroll) {
  scroll["scrollStatus"] = 1;
  scroll.AddField("scrollUpgraded", true);
}
void scrolls(DataEngine& i, std::string_view id) {
  // The marks are set before the scroll is handed to `sync`, so that they are in place by then.
  receive(i.d.db["scrolls"][id]);
  i.sync.setScroll(id);
}
// The same steps in another table. It needs its own function because `changed` gets an id but not
// the good.
void compoundScrolls(DataEngine& i, std::string_view id) {
  receive(i.d.db["compoundScrolls"][id]);
  i.sync.setCompoundScroll(id);
}
void army(DataEngine& i, std::string_view) {
  // `freeRoom` subtracts `currentPopulation`, so this is brought up to date with the units;
  // otherwise the next check for room would use the old number.
  i.units.updateCurrentPopulation();
  i.sync.setUnits();
}

}  // namespace

namespace good {

using enum Good::Price;
using enum Good::Reward;

// clang-format off
constinit const Good
    // What stores hold.
    money          {.name = "money", .path = "playerInfo.money.curPoints", .text = "Gold", .picture = "icon_money",
                    .most = inStore, .reward = amount, .reduce = {"resource.money"}, .event = "incMoney", .threshold = 100},
    material       {.name = "material", .path = "playerInfo.material.curPoints", .text = "Material", .picture = "IconMaterial",
                    .most = inStore, .reward = amount, .reduce = {"resource.material"}, .event = "incMaterial", .threshold = 100},
    timeSand       {.name = "timeSand", .path = "playerInfo.timeSand.curPoints", .text = "Timesand", .picture = "Hourglass",
                    .most = inStore, .reward = amount, .reduce = {"tsCost", "resource.timeSand"}, .event = "incTimeSand", .threshold = 500},
    civilizationRes{.name = "civilizationRes", .path = "playerInfo.civilizationRes.curPoints", .text = "CivPoints", .picture = "iconCiv",
                    .most = inStore, .reward = amount, .reduce = {"resource.civilizationRes"}, .event = "incCivilizationRes", .threshold = 100},

    // Single numbers.
    gem            {.name = "gem", .path = "playerInfo.gem", .text = "Gem", .picture = "iconGem",
                    .reward = amount, .reduce = {"usedGem", "gem"}, .event = "incGem", .threshold = 11},
    honor          {.name = "honor", .path = "battles.gloryMedals", .text = "Honor", .picture = "Honor", .reduce = {"honor"}, .tellAtOnce = true},
    exp            {.name = "exp", .path = "playerInfo.prestige", .text = "Exp", .picture = "Lv"},
    arenaCoin      {.name = "arenaCoin", .path = "playerInfo.arena.arenaCoin", .text = "ArenaCoin", .picture = "arenaCoin", .changed = arena,
                    .reward = amount, .event = "IncArenaCoin", .eventLabel = "Coin"},
    broCoin        {.name = "broCoin", .path = "playerInfo.broCoin", .text = "BroCoin", .picture = "broCoin"},
    stamina        {.name = "stamina", .path = "playerInfo.pvpData.currentStamina", .text = "Stamina", .picture = "stamina", .most = staminaMax, .changed = pvp,
                    .used = "playerInfo.pvpData.usedStamina", .reduce = {"usedStamina"}, .tellAtOnce = true},
    vipPoints      {.name = "vipPoints", .path = "playerInfo.vip.currentPoints", .text = "VIPPoints", .picture = "VIPPoints"},

    // Collections.
    chest          {.name = "chest", .path = "playerInfo.items.#", .ids = kChests, .text = "KingChest", .picture = "TreasureChest", .changed = items},
    playerItem     {.name = "playerItem", .path = "playerInfo.items.#", .changed = items},  // see core/PlayerItem.h
    scroll         {.name = "scroll", .path = "scrolls.#.lv1Count", .text = "#Name", .table = "Scrolls", .kind = "Scroll", .level = 1,
                    .changed = scrolls, .reward = index, .reduce = {"scroll.#"}},
    compoundScroll {.name = "compoundScroll", .path = "compoundScrolls.#.lv1Count", .text = "#Name", .table = "CompoundScrolls", .kind = "Scroll", .level = 1,
                    .changed = compoundScrolls, .reduce = {"compoundScroll.#"}},
    item           {.name = "item", .path = "items.#.count", .text = "#Name", .table = "items", .kind = "Item", .changed = inventory,
                    .reward = index, .counters = {"items.#.getCount"}, .reduce = {"item.#"}},
    unit           {.name = "unit", .path = "units.#.own", .ids = kUnitTypes, .text = "#",  // its picture is that of the unit of now
                    .changed = army, .reduce = {"units.#.own"}, .tellAtOnce = true},

    // The king's.
    policyItem     {.name = "policyItem", .path = "playerInfo.king.policyItems.#", .text = "#Name", .picture = "#K", .changed = king,
                    .reward = slot, .counters = {"playerInfo.king.policy.dailyLoot"}, .countsWorth = true,
                    .dayOf = "playerInfo.king.policy", .day = {"nextLootReset", R"({"dailyLoot":0})"}},
    equipmentItem  {.name = "equipmentItem", .path = "playerInfo.king.equipmentItems.#", .text = "#Name", .picture = "#K", .changed = king,
                    .reward = slot, .counters = {"playerInfo.king.equipment.dailyLoot"}, .countsWorth = true,
                    .dayOf = "playerInfo.king.equipment", .day = {"nextLootReset", R"({"dailyLoot":0})"}},
    pearl          {.name = "pearl", .path = "playerInfo.king.policyItems.pearl", .text = "pearlName", .picture = "pearlK", .changed = king,
                    .reward = slot, .counters = {"playerInfo.king.policy.dailyPearlLoot"},
                    .dayOf = "playerInfo.king.policy", .day = {"nextPearlLootReset", R"({"dailyPearlLoot":0})"}},
    obsidian       {.name = "obsidian", .path = "playerInfo.king.equipmentItems.obsidian", .text = "obsidianName", .picture = "obsidianK", .changed = king,
                    .reward = slot, .counters = {"playerInfo.king.equipment.dailyObsidianLoot"},
                    .dayOf = "playerInfo.king.equipment", .day = {"nextObsidianLootReset", R"({"dailyObsidianLoot":0})"}},
    sceptre        {.name = "sceptre", .path = "playerInfo.king.sceptre#", .ids = kQualities, .text = "sceptreName", .picture = "sceptreK",
                    .changed = king, .reward = quality, .counters = {"playerInfo.king.dailySceptre#Loot", "playerInfo.king.totalSceptre#Loot"},
                    .dayOf = "playerInfo.king", .day = {"nextSceptreReset", R"({"dailySceptreWhiteLoot":0,"dailySceptreGreenLoot":0,
                        "dailySceptreBlueLoot":0,"dailySceptrePurpleLoot":0,"dailySceptreOrangeLoot":0})"}},

    // The treasury of his brotherhood. Prices can be held against it, and only the server takes them.
    broMoney           {.name = "broMoney", .path = "brotherhood.money", .text = "Gold", .picture = "icon_money"},
    broMaterial        {.name = "broMaterial", .path = "brotherhood.material", .text = "Material", .picture = "IconMaterial"},
    broTimeSand        {.name = "broTimeSand", .path = "brotherhood.timeSand", .text = "Timesand", .picture = "Hourglass"},
    broCivilizationRes {.name = "broCivilizationRes", .path = "brotherhood.civilizationRes", .text = "CivPoints", .picture = "iconCiv"},

    broScroll          {.name = "broScroll", .path = "brotherhood.scrolls.#.lv1Count", .text = "#Name", .table = "Scrolls", .kind = "Scroll", .level = 1},
    broItem            {.name = "broItem", .path = "brotherhood.items.#.count", .text = "#Name", .table = "items", .kind = "Item"},

    // Conditions, which nobody can take.
    broLevel       {.name = "broLevel", .path = "brotherhood.lv", .text = "BroLv", .picture = "Lv", .price = level},
    broWarChance   {.name = "broWarChance", .picture = "BtnBattle", .price = room, .amount = warChances},  // attacks of a war
    playerLevel    {.name = "playerLevel", .picture = "Lv", .price = level, .amount = playerLevelOf},
    palaceLevel    {.name = "palaceLevel", .path = "buildings.palaceLv", .price = level},
    buildingLevel  {.name = "buildingLevel", .price = level, .amount = highestLevel},  // which kind: by its name
    civilization   {.name = "civilization", .text = "civilizationName#", .picture = "iconCiv", .price = level, .amount = isEvolved},
    unitStar       {.name = "unitStar", .text = "#", .picture = "#", .price = level, .amount = starsOf},
    population     {.name = "population", .text = "Population", .picture = "iconHouse", .price = room, .amount = freeRoom},
    spyRoom        {.name = "spyRoom", .text = "Population", .picture = "iconHouse", .price = room, .amount = freeSpyRoom};
// clang-format on

constexpr const Good* kAll[] = {&money,
                                &material,
                                &timeSand,
                                &civilizationRes,
                                &gem,
                                &honor,
                                &exp,
                                &arenaCoin,
                                &broCoin,
                                &stamina,
                                &vipPoints,
                                &chest,
                                &playerItem,
                                &scroll,
                                &compoundScroll,
                                &item,
                                &unit,
                                &policyItem,
                                &equipmentItem,
                                &pearl,
                                &obsidian,
                                &sceptre,
                                &broMoney,
                                &broMaterial,
                                &broTimeSand,
                                &broCivilizationRes,
                                &broScroll,
                                &broItem,
                                &broLevel,
                                &broWarChance,
                                &playerLevel,
                                &palaceLevel,
                                &buildingLevel,
                                &civilization,
                                &unitStar,
                                &population,
                                &spyRoom};

}  // namespace good

// In the order of `kAll`. For a good that is not in there, `findGood` gives null, `readLots` drops
// its records and `spentLots` passes it over.
std::span<const Good* const> allGoods() { return good::kAll; }

// Null for a name that no good has. The result is the address of the constant itself, which
// matters because goods are compared by address, as in `lot.good == &good::item`; a copy of a good
// would count as another one.
const Good* findGood(std::string_view name) {
  auto found = std::ranges::find(good::kAll, name, &Good::name);
  return found == std::end(good::kAll) ? nullptr : *found;
}

int getQuality(const Lot& lot) {
  // Only the end of the id is compared, so a bare quality, as `sceptre` has it, works as well as a
  // longer name that ends with one.
  auto quality = std::ranges::find_if(kQualities, [&](std::string_view q) { return lot.id.ends_with(q); });
  // Counts from 1, because 0 says that the id names no quality: the third of `kQualities` gives 3.
  return quality == kQualities.end() ? 0 : static_cast<int>(quality - kQualities.begin()) + 1;
}

Value countedToday(FieldView player, const Good& good, std::string_view id, Value now) {
  // The day is asked first, because a counter can still hold the number of a day that has passed,
  // and that must read as 0.
  bool isToday = static_cast<bool>(good.day.read(fieldAt(player, good.dayOf), now));
  // The first counter is the one of the day; `sceptre` has a second for its total. Where the path
  // has no "#" the id makes no difference, so the ids of `policyItem` share one `dailyLoot`.
  return isToday ? fieldAt(player, good.counters[0], id).GetNumber() : 0;
}

BSONObject written(const std::vector<Lot>& lots) {
  BSONObject records = BSONObject::arr();
  // Goods are written by name, which `readLots` turns back into the address. Two scrolls with the
  // id x become {"good": "scroll", "id": "x", "amount": 2}. Order and duplicates stay as they are,
  // and each lot needs a good.
  for (const Lot& lot : lots)
    records.Add(BSONObject{{"good", lot.good->name}, {"id", lot.id}, {"amount", lot.amount}});
  return records;
}

std::vector<Lot> readLots(FieldView records) {
  std::vector<Lot> lots;
  // A record with an unknown good is left out silently and the others are kept, so the result can
  // be shorter than the input. Each lot that comes out has a good, which is why users of the list
  // don't check for null.
  for (FieldView record : records)
    if (const Good* good = findGood(record["good"].str()))
      lots.push_back({good, record["id"].str(), record["amount"].GetNumber()});
  return lots;
}

BSONObject spentRecord(const std::vector<Lot>& lots) {
  BSONObject reduceData;
  // Only the first place of a good is written, though `spentLots` reads them all: 40 `timeSand`
  // become {"tsCost": 40}, and 2 scrolls with the id x become {"scroll": {"x": 2}}. Goods without
  // a place, such as `exp` and the brotherhood's treasury, are left out.
  for (const Lot& lot : lots)
    if (!lot.good->reduce[0].empty()) numberAt(reduceData, lot.good->reduce[0], lot.id).SetNumber(lot.amount);
  return reduceData;
}

// Goes through the goods and not through the record, so the lots come in the order of `kAll`, and
// a name in the record that is no good's place is passed over.
std::vector<Lot> spentLots(FieldView reduceData) {
  std::vector<Lot> lots;
  auto add = [&](const Good& good, std::string_view id, FieldView amount) {
    // A good without `ids` takes any id. `unit` has a list of them, so another key under "units"
    // makes no lot.
    bool known = good.ids.empty() || std::ranges::find(good.ids, id) != good.ids.end();
    if (amount && known) lots.push_back({&good, std::string(id), amount.GetNumber()});
  };
  for (const Good* good : allGoods()) {
    // Each place gives a lot of its own: `tsCost` 10 and `resource.timeSand` 5 are two lots and
    // not one of 15.
    for (std::string_view place : good->reduce) {
      if (place.empty()) continue;
      // What stands before the "#" is the list whose keys are the ids. For `units.#.own` that is
      // `units`; each key in it takes the place of the "#", and the amount is read from `own`
      // below it.
      size_t list = place.find(".#");
      if (list == std::string_view::npos) {
        add(*good, "", fieldAt(reduceData, place));
      } else {
        for (FieldView entry : fieldAt(reduceData, place.substr(0, list)))
          add(*good, entry.key(), fieldAt(reduceData, place, entry.key()));
      }
    }
  }
  return lots;
}
