// What a player can own, a row for each: where its amount lies, and all that hangs on it. A new good is a new
// row. A "#" in a row stands for which scroll, item or unit type is meant.
#pragma once

#include "core/Period.h"
#include "std.h"

class DataEngine;

struct Good {
  // What a price of it asks for.
  enum class Price {
    taken,
    room,   // it only has to be there, for all lines together
    level,  // it has to be reached
  };
  // How a reward record tells which one and how many.
  enum class Reward {
    none,
    amount,   // {"type", "amount"}
    index,    // {"type", "index"}: always one
    slot,     // {"type", "slotID", "slotQuality", "slotCount"}
    quality,  // the same, and the quality alone tells which one
  };

  std::string_view name;                       // its type in a reward record
  std::string_view path = {};                  // of the amount
  std::span<const std::string_view> ids = {};  // what "#" can be; none: anything
  std::string_view text = {}, picture = {};
  std::string_view table = {};  // where each of its own has a record, which names its picture
  std::string_view kind = {};   // the text that tells what it is, where its name doesn't
  int level = 0;                // of these copies
  Price price = Price::taken;
  Value (*amount)(const DataEngine&, std::string_view id) = nullptr;  // computed, where it has no path
  Value (*most)(const DataEngine&, const Good&) = nullptr;            // how much the player can keep
  void (*changed)(DataEngine&, std::string_view id) = nullptr;  // what follows, and the mark for the upload

  Reward reward = Reward::none;
  std::array<std::string_view, 2> counters = {};  // what a reward raises as well
  bool countsWorth = false;                       // there one counts as five of the quality below
  std::string_view dayOf = {};                    // the first one is of a day: the record that holds it,
  Period day = {};                                // and when that day is over

  std::string_view used = {};                   // what spending raises
  std::array<std::string_view, 2> reduce = {};  // its places in a record of what was spent
  bool tellAtOnce = false;                      // the server has to know before the next heartbeat

  // What is told of a change, from the threshold on. With a label of its own: of every change.
  std::string_view event = {}, eventLabel = {};
  Value threshold = 0;
};

namespace good {
extern const Good money, material, timeSand, civilizationRes, gem, honor, exp, arenaCoin, broCoin, stamina,
    vipPoints, chest, playerItem, scroll, compoundScroll, item, unit, policyItem, equipmentItem, pearl,
    obsidian, sceptre, broMoney, broMaterial, broTimeSand, broCivilizationRes, broScroll, broItem, broLevel,
    broWarChance, playerLevel, palaceLevel, buildingLevel, civilization, unitStar, population, spyRoom;
}  // namespace good

std::span<const Good* const> allGoods();
const Good* findGood(std::string_view name);  // none: there is no such good

// Some of a good: 500 money, 2 of "item12".
struct Lot {
  const Good* good = nullptr;
  std::string id = {};
  Value amount = 0;

  bool operator==(const Lot&) const = default;
};

// Lots in a record, as in [{"good":"item","id":"item12","amount":2}]. What is not known is left out.
BSONObject written(const std::vector<Lot>& lots);
std::vector<Lot> readLots(FieldView records);

// What a record of what was spent holds: {"usedGem":5,"units":{"cavalry":{"own":10}}}.
std::vector<Lot> spentLots(FieldView reduceData);
BSONObject spentRecord(const std::vector<Lot>& lots);  // without what the server need not know

// How much a player has got of it today by rewards.
Value countedToday(FieldView player, const Good& good, std::string_view id, Value now);

// From the least to the most valuable.
inline constexpr std::array<std::string_view, 5> kQualities{"White", "Green", "Blue", "Purple", "Orange"};
int getQuality(const Lot& lot);  // 1 to 5; 0: it has none
