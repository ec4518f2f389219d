/*
 * Turns rows of the campaign table into opponents. campaignBattles() picks the keys on offer for a
 * barrack level, and campaignArmy() builds from one such row an object laid out like a player's
 * data, with fixed speed and accuracy and no bonuses.
 */
#include "combat/CampaignArmy.h"

#include "combat/Army.h"
#include "core/Units.h"

std::vector<std::string> campaignBattles(FieldView campaigns, Value barrackLv) {
  // A barrack above 20 gets what one of 20 gets.
  constexpr Value kHighest = 20;
  std::vector<std::string> battles;
  Value level = 0;
  for (auto [key, row] : campaigns) {
    Value from = row["unlockBarrackLv"].GetNumber();
    // One pass keeps the highest level within reach, in whatever order the rows come. For
    // barrackLv 5 and rows at 3, 3, 5 and 7, both 3s are taken, then dropped for the 5, and the 7
    // is skipped.
    if (!row.IsObject() || from < level || from > std::min(barrackLv, kHighest)) continue;
    if (from > level) battles.clear();
    level = from;
    battles.push_back(key);
  }
  return battles;
}

BSONObject campaignArmy(FieldView campaigns, std::string_view battleID) {
  FieldView row = campaigns[battleID];
  if (!row.IsObject()) return {};
  BSONObject army{{"battleID", battleID}};
  for (const char* words : {"battleName", "battleTime", "battleDes"}) army[words] = row[words].text();
  army["battles"] = BSONObject{{"gloryMedals", 0}};
  army["playerInfo"] = BSONObject{{"username", row["battleName"].text()}, {"battleID", battleID}};
  army["units"] = BSONObject::obj();
  for (std::string_view name : kUnitTypes) {
    std::string type(name);
    BSONObject unit{{"unitPhase", row[type + "Phase"].GetNumber()},
                    {"own", row[type + "Own"].GetNumber()},
                    {"trained", 0},
                    {"atk", row[type + "Atk"].GetNumber()},
                    {"atkSpeed", 100},
                    {"atkAccuracy", 50},
                    {"health", row[type + "Health"].GetNumber()},
                    {"armor", row[type + "Armor"].GetNumber()}};
    // Not read from the row: these are 0 for every campaign army.
    for (const char* none : {"atkSpeedMulti",
                             "atkAccuracyMulti",
                             "atkSplash",
                             "atkSplashMulti",
                             "atkCriticalOdd",
                             "atkCriticalOddMulti",
                             "atkCriticalTimes",
                             "atkCriticalTimesMulti",
                             "def",
                             "armorMulti",
                             "miss",
                             "missMulti",
                             "morale",
                             "moraleMulti",
                             "rage",
                             "rageMulti",
                             "united",
                             "unitedMulti",
                             "price",
                             "trainTime"})
      unit[none] = 0;
    army["units"][type] = unit;
  }
  // Comes last, since it is worked out from the units filled in above.
  army["aiArmyValue"] = calcArmyValue(army["units"]);
  return army;
}
