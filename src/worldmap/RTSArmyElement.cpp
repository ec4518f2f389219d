/*
 * Shows an owner's line with a sheet for each of his units below it. The units of all three groups
 * are gathered into one list, and the height asked for follows from how many sheets there are.
 */
#include "worldmap/RTSArmyElement.h"

#include "core/BuffManager.h"
#include "core/VIP.h"
#include "engine/ShowEach.h"
#include "storage/Database.h"

namespace {
constexpr float kPlayer = 46;
}

// The record has only VIP points, so the level is worked out from the settings.
PlayerLine::Player ownerOf(const DataEngine& i, FieldView record) {
  PlayerLine::Player player = PlayerLine::read(record);
  player.vip = getVIPLevelByPoints(i.d.db["gameSettings"]["vip"], record["vipPoints"].GetNumber());
  return player;
}

void RTSArmyElement::set(const PlayerLine::Player& owner, FieldView army) {
  player_.set(owner);
  std::vector<FieldView> units;
  for (const char* group : {"units", "special", "general"})
    for (FieldView unit : army[group]) units.push_back(unit);
  // The king at hand is the player's, so the troops of others get no bonus from him.
  const bool isOwn = owner.name == i.d.username;
  showEach(units_, sheets_, units, [&](UnitSheet& sheet, FieldView unit) {
    const std::string type = unit["unitType"].str();
    // By his king alone: what his cities add doesn't count on the map.
    sheet.set(type.empty() ? unit.key() : type, unit, [&](std::string_view attribute, Value value) {
      return isOwn ? i.bm.getKingUnitBuff(type, attribute, value) : 0;
    });
  });
  // The number of sheets may have changed, and with it the height from wish.
  relayout();
}

Size RTSArmyElement::wish(float width) const { return {0, kPlayer + units_.wish(width).h + look::gap}; }

// Must divide the height as wish counts it: the owner's line first, then the units.
void RTSArmyElement::arrange() {
  float width = boxNow().w;
  giveBox(player_, {0, 0, width, kPlayer});
  giveBox(units_, {0, kPlayer, width, units_.wish(width).h});
}
