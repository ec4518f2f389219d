/*
 * Lets the holder of a city loot it, a limited number of times with a pause between. The entry of
 * the city in the king's record keeps how often he still can and when the next time comes.
 * whyNotLoot reads both, and occupiedCityLoot asks it before it changes them.
 */
#include "nation/CityLoot.h"

#include "core/Cities.h"
#include "core/Goods.h"
#include "core/Loot.h"
#include "core/NotYet.h"
#include "core/Sync.h"
#include "storage/Database.h"

namespace {

// There is one for each city that is his, from `updateHeldCities`.
FieldView entryOf(const DataEngine& i, std::string_view city) {
  return FieldView(i.d.db)["playerInfo"]["king"]["occupiedCitiesData"][city];
}

}  // namespace

Value getOccupiedCityLootLeft(const DataEngine& i, std::string_view city) {
  return entryOf(i, city)["lootLeft"].GetNumber();
}

// The entry holds a moment, not a length of time. With "countdown" at 5000 and the server's time
// at 4000, 1000 are left; at 6000 the result is -1000, which whyNotLoot takes as no pause.
Value getOccupiedCityLootCountdown(const DataEngine& i, std::string_view city) {
  FieldView entry = entryOf(i, city);
  return entry ? entry["countdown"].GetNumber() - i.d.serverTime : 0;
}

Refusal whyNotLoot(const DataEngine& i, std::string_view city) {
  if (getOccupiedCityLootLeft(i, city) < 1) return {Refusal::gone};
  if (Value pause = getOccupiedCityLootCountdown(i, city); pause > 0)
    return notYet(i, i.d.serverTime + pause);
  return {};
}

Refusal occupiedCityLoot(DataEngine& i, std::string_view city) {
  constexpr Value kPause = 10 * kSecond;
  if (Refusal why = whyNotLoot(i, city)) return why;
  // Looked up before the entry is touched, so a city that has no rewards costs neither a turn nor
  // a pause.
  BSONObject rewards = i.loot().getKingAdvantageItem(toInt(i.cities.cityData[city]["st"].GetNumber()));
  if (rewards.Count() == 0) return {Refusal::gone};
  Field entry = i.d.db["playerInfo"]["king"]["occupiedCitiesData"][city];
  entry["lootLeft"].IncNumber(-1);
  entry["countdown"] = i.d.serverTime + kPause;
  i.sync.setKingData();
  i.goods.grant(rewards, "WorldWar", Goods::Telling::popup);
  return {};
}
