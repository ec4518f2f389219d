/*
 * Copies from a player's data what a battle needs to fight him, field by field, so that other data
 * stay behind. The public part comes from publicPlayerInfo; stores, loot reductions, units,
 * strategies, buffs and medals are added to it.
 */
#include "combat/Offer.h"

#include "combat/PublicPlayer.h"

namespace {

// The numbers and flags of a section: nobody has to read what a changed game has written between them.
BSONObject numbersOf(FieldView section) {
  BSONObject numbers = BSONObject::obj();
  for (auto [name, value] : section) {
    if (value.IsNumber() || value.IsBool()) numbers[name] = value;
    if (value.IsObject()) numbers[name] = numbersOf(value);
  }
  return numbers;
}

}  // namespace

BSONObject offeredPlayer(FieldView player) {
  BSONObject offered{{"playerInfo", publicPlayerInfo(player)}};
  FieldView playerInfo = player["playerInfo"], battles = player["battles"];
  for (const char* store : {"money", "material", "civilizationRes"})
    offered["playerInfo"][store] = BSONObject{{"curPoints", playerInfo[store]["curPoints"].GetNumber()}};
  for (const char* part : {"militaryReduce", "moneyLootReduce", "materialLootReduce", "civResLootReduce"})
    if (FieldView reduce = playerInfo[part]) offered["playerInfo"][part] = reduce.GetNumber();
  for (const char* section : {"units", "strategies", "buff"})
    if (FieldView his = player[section]) offered[section] = numbersOf(his);
  // numbersOf has dropped the text unitType, so it is put back here, but only as publicUnits lets
  // it through: for borrowed units of a known type.
  const BSONObject shown = publicUnits(player["units"]);
  if (FieldView type = shown["broArmy"]["unitType"]) offered["units"]["broArmy"]["unitType"] = type;
  offered["battles"] = BSONObject{{"gloryMedals", battles["gloryMedals"].GetNumber()}};
  return offered;
}
