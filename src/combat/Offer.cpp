#include "combat/Offer.h"

#include "combat/PublicPlayer.h"

BSONObject offeredPlayer(FieldView player) {
  BSONObject offered{{"playerInfo", publicPlayerInfo(player)}};
  FieldView playerInfo = player["playerInfo"], battles = player["battles"];
  for (const char* store : {"money", "material", "civilizationRes"})
    offered["playerInfo"][store] = BSONObject{{"curPoints", playerInfo[store]["curPoints"].GetNumber()}};
  for (const char* part : {"militaryReduce", "moneyLootReduce", "materialLootReduce", "civResLootReduce"})
    if (FieldView reduce = playerInfo[part]) offered["playerInfo"][part] = reduce;
  for (const char* section : {"units", "strategies", "buff"}) offered[section] = player[section];
  offered["battles"] = BSONObject{{"gloryMedals", battles["gloryMedals"].GetNumber()}};
  return offered;
}
