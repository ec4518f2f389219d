/*
 * Picks from a player's data the fields that others may see. The fields are named in lists, and a
 * listed one that is absent is left out instead of being written empty.
 */
#include "combat/PublicPlayer.h"

#include "core/Units.h"

namespace {

void copy(FieldView from, std::initializer_list<std::string_view> names, Field to) {
  for (std::string_view name : names)
    if (FieldView member = from[name]) to[name] = member;
}

// Like copy, but each value goes through GetNumber, so that nothing but a number gets into the
// result.
void copyNumbers(FieldView from, std::initializer_list<std::string_view> names, Field to) {
  for (std::string_view name : names)
    if (FieldView member = from[name]) to[name] = member.GetNumber();
}

}  // namespace

Value palaceLvOf(FieldView player) {
  return player["buildings"]["palaceLv"].GetNumber(player["playerInfo"]["palaceLv"].GetNumber());
}

BSONObject publicPlayerInfo(FieldView player) {
  BSONObject info = BSONObject::obj();
  copy(player["playerInfo"], {"uuid", "username", "nation"}, info);
  copyNumbers(player["playerInfo"], {"prestige"}, info);
  copy(player["playerInfo"], {"battleID"}, info);
  info["palaceLv"] = palaceLvOf(player);
  // Without a ubid he is in no brotherhood, and what his data may still hold of one is not shown.
  if (!player["interact"]["ubid"].str().empty())
    copy(player["brotherhood"], {"brotherhoodName", "brotherhoodIcon", "brotherhoodNation"}, info);
  return info;
}

BSONObject publicUnits(FieldView units) {
  BSONObject all = BSONObject::obj();
  for (std::string_view type : kUnitTypes) {
    all[type] = BSONObject::obj();
    copyNumbers(units[type], {"own", "unitPhase", "star"}, all[type]);
  }
  FieldView borrowed = units["broArmy"];
  // The type is a text from the data: one that is not in kUnitTypes leaves out the whole borrowed
  // army.
  if (borrowed["own"] && std::ranges::find(kUnitTypes, borrowed["unitType"].str()) != kUnitTypes.end()) {
    all["broArmy"] = BSONObject{{"unitType", borrowed["unitType"]}};
    copyNumbers(borrowed, {"own", "unitPhase", "star"}, all["broArmy"]);
  }
  return all;
}
