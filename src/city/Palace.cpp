/*
 * Carries the palace's level over to the player's own data and reads the pace of his stamina.
 */
#include "city/Palace.h"

#include "city/City.h"
#include "core/Path.h"
#include "storage/Database.h"

void palaceReached(DataEngine& i, Value lv, FieldView level) {
  numberAt(i.d.db, "playerInfo.palaceLv").SetNumber(lv);
  // A level that names no such number keeps the earlier one.
  if (FieldView times = level["maxAtkTimes"]) putAt(i.d.db, "battles.maxAtkTimes", times);
}

double staminaMinutes(const DataEngine& i) {
  if (!i.city.find(kind::palace)) return 0;
  return static_cast<double>(i.d.db["gameSettings"]["pvpControl"]["staminaRecMin"].GetNumber());
}
