/*
 * Gathers what the city is worth into one flat record and stores it in "intel". The figures are
 * worked out afresh at each call from units, battles, buildings, strategies and spells. They are
 * then compared with what is stored, and the sync is marked only if something differs, so frequent
 * calls cost little.
 */
#include "city/Intelligence.h"

#include "city/City.h"
#include "combat/Strength.h"
#include "core/Daylight.h"
#include "core/Spells.h"
#include "core/Sync.h"
#include "storage/Database.h"

namespace {

// Each name serves twice: as the key of the strategy and, with "is" before it, as the key in the
// record. The same holds for kBuffs.
constexpr std::string_view kKnown[] = {"WaterBait",    "WaterFlank",     "FireHumanwave", "FireStorm",
                                       "AirDeception", "AirDistraction", "EarthAmbush",   "EarthCover"};
constexpr std::string_view kBuffs[] = {"AgileRage", "WinterComing", "BattleTrance",  "FogofWar",
                                       "WarofGod",  "PrimalRoar",   "FanaticsArmor", "ShadowofFear"};

// Rounds down to a whole number.
Value part(Value amount, float factor) { return floorWhole(static_cast<float>(amount) * factor); }

}  // namespace

void updateLocalInfo(DataEngine& i) {
  if (i.city.find(kind::intelligence).lv() < 1) return;
  FieldView db = i.d.db, buildings = db["buildings"], location = db["playerInfo"]["location"],
            battles = db["battles"];
  Strength real = strengthOf(db["units"]);
  Value money = battles["lootMoney"].GetNumber(), material = battles["lootMaterial"].GetNumber();
  // Strength is overstated and loot understated: a true attack of 1005 is stored beside a false
  // 1306, and 1005 of money beside 703.
  BSONObject info{{"time", dayOrNight(i)},
                  {"intelligenceLv", buildings["intelligenceLv"].GetNumber()},
                  {"blackSuiteLv", buildings["blackSuiteLv"].GetNumber()},
                  {"latitude", location["latitude"].GetNumber()},
                  {"longitude", location["longitude"].GetNumber()},
                  {"maxAtkTimes", battles["maxAtkTimes"].GetNumber()},
                  {"realAtk", real.atk},
                  {"realDef", real.def},
                  {"realMoneyLoot", money},
                  {"realMaterialLoot", material},
                  {"fakeAtk", part(real.atk, 1.3f)},
                  {"fakeDef", part(real.def, 1.3f)},
                  {"fakeMoneyLoot", part(money, 0.7f)},
                  {"fakeMaterialLoot", part(material, 0.7f)}};
  for (std::string_view strategy : kKnown)
    info["is" + std::string(strategy)] = db["strategies"][strategy]["valid"].GetNumber();
  for (std::string_view buff : kBuffs)
    info["is" + std::string(buff)] = Value{isSpellActive(db, buff, i.d.serverTime)};

  Field intel = i.d.db["intel"];
  bool isNew = false;
  for (auto [name, value] : FieldView(info)) {
    // An entry that isn't there yet counts as changed, so the first call writes them all. Entries
    // that info doesn't name are left alone.
    if (intel[name] && intel[name] == value) continue;
    intel[name] = value;
    isNew = true;
  }
  if (isNew) i.sync.setIntel();
}
