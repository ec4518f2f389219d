/*
 * Adds up the item buffs that still run for one type of unit and one attribute. A buff's name is
 * put together from whom it helps, the attribute and the length, as in "allAtk7Day"; the player's
 * "buff" holds its end under that name, and "itemControl" its effect.
 */
#include "core/UnitItemBuff.h"

UnitItemBuff getUnitItemBuff(FieldView player, FieldView gameSettings, std::string_view type,
                             std::string_view attribute, Value now) {
  FieldView buff = player["buff"], items = gameSettings["itemControl"];
  auto nameOf = [&](std::string_view whom, std::string_view length) {
    return std::string(whom).append(attribute).append(length);
  };
  if (!buff[nameOf("all", "1Day")]) return {};  // nobody who plays, or a record from before there were items
  UnitItemBuff all;
  bool isAny = false;
  for (std::string_view length : {"7Day", "1Day"}) {
    for (std::string_view whom : {std::string_view("all"), type}) {
      std::string name = nameOf(whom, length);
      Value left = buff[name].GetNumber() - now;
      if (left < 0) continue;
      // The first running buff gives the time left, and those of a week are looked at first. A
      // flag is needed because 0 is a valid time left.
      if (!std::exchange(isAny, true)) all.left = left;
      // Effects add up: 10 from "allAtk7Day" and 5 from "cavalryAtk1Day" make 15.
      all.percent = safeAdd(all.percent, items[name]["buffEffect"].GetNumber());
    }
  }
  return all;
}

PerUnit<UnitBonus<Value>> getUnitItemBuffs(FieldView player, FieldView gameSettings, Value now) {
  PerUnit<UnitBonus<Value>> all;
  for (std::string_view type : kUnitTypes)
    all[type] = {.health = getUnitItemBuff(player, gameSettings, type, "Health", now).percent,
                 .atk = getUnitItemBuff(player, gameSettings, type, "Atk", now).percent};
  return all;
}
