/*
 * Adds what was looted to the counts of the day and, when that begins a new day, reports the
 * finished one to analytics.
 */
#include "battle/LootDay.h"

#include "combat/LootLimits.h"
#include "core/Analytics.h"
#include "storage/Database.h"

namespace {

// What was looted in it, of what can be.
void tellDay(const DataEngine& i, FieldView day) {
  // Builds the member names from both parts: moneyLoot, moneyMax, materialLoot and materialMax.
  // Time sand is not reported.
  for (auto [event, good] :
       {std::pair("dailyResourceControlMoney", "money"), {"dailyResourceControlMaterial", "material"}})
    for (const char* what : {"Loot", "Max"})
      i.analytics.event(event, "", what, day[std::string(good) + what].GetNumber());
}

}  // namespace

void countLoot(DataEngine& i, const Looted& looted) {
  Field playerInfo = i.d.db["playerInfo"];
  FieldView settings = FieldView(i.d.db)["gameSettings"];
  // Taken before the counts change, to notice a new nextRefresh below. Without an earlier day
  // nothing is reported.
  const BSONObject day = playerInfo["dailyResourceControl"];
  addLootMoneyStat(playerInfo, settings, i.d.serverTime, looted.money);
  addLootMaterialStat(playerInfo, settings, i.d.serverTime, looted.material);
  addLootTimeSandStat(playerInfo, settings, i.d.serverTime, looted.timeSand);
  if (day && playerInfo["dailyResourceControl"]["nextRefresh"] != day["nextRefresh"].GetNumber())
    tellDay(i, day);
}
