#include "combat/PublicPlayer.h"

#include "core/Units.h"

namespace {

void copy(FieldView from, std::initializer_list<std::string_view> names, Field to) {
  for (std::string_view name : names)
    if (FieldView member = from[name]) to[name] = member;
}

}  // namespace

Value palaceLvOf(FieldView player) {
  return player["buildings"]["palaceLv"].GetNumber(player["playerInfo"]["palaceLv"].GetNumber());
}

BSONObject publicPlayerInfo(FieldView player) {
  BSONObject info = BSONObject::obj();
  copy(player["playerInfo"], {"uuid", "username", "nation", "prestige", "battleID"}, info);
  info["palaceLv"] = palaceLvOf(player);
  if (!player["interact"]["ubid"].str().empty())
    copy(player["brotherhood"], {"brotherhoodName", "brotherhoodIcon", "brotherhoodNation"}, info);
  return info;
}

BSONObject publicUnits(FieldView units) {
  BSONObject all = BSONObject::obj();
  for (std::string_view type : kUnitTypes) {
    all[type] = BSONObject::obj();
    copy(units[type], {"own", "unitPhase", "star"}, all[type]);
  }
  if (FieldView borrowed = units["broArmy"]; borrowed["own"]) {
    all["broArmy"] = BSONObject::obj();
    copy(borrowed, {"unitType", "own", "unitPhase", "star"}, all["broArmy"]);
  }
  return all;
}
