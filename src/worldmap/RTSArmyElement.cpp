#include "worldmap/RTSArmyElement.h"

#include "core/VIP.h"
#include "engine/ShowEach.h"
#include "storage/Database.h"

namespace {
constexpr float kPlayer = 46;
}

PlayerLine::Player ownerOf(const DataEngine& i, FieldView record) {
  PlayerLine::Player player = PlayerLine::read(record);
  player.vip = getVIPLevelByPoints(i.d.db["gameSettings"]["vip"], record["vipPoints"].GetNumber());
  return player;
}

void RTSArmyElement::set(const PlayerLine::Player& owner, FieldView army) {
  player_.set(owner);
  std::vector<FieldView> units, others;
  for (FieldView unit : army["units"]) units.push_back(unit);
  for (const char* group : {"special", "general"})
    for (FieldView unit : army[group]) others.push_back(unit);
  showEach(units_, cards_, units, [](UnitCard& card, FieldView unit) {
    const std::string type = unit["unitType"].str();
    UnitCard::Shown shown = UnitCard::read(type, unit);
    shown.atk = unit["atk"].GetNumber();
    shown.health = unit["health"].GetNumber();
    card.set(shown);
  });
  showEach(others_, sheets_, others, [](UnitSheet& sheet, FieldView unit) { sheet.set(unit.key(), unit); });
  relayout();
}

Size RTSArmyElement::wish(float width) const {
  return {0, kPlayer + units_.wish(width).h + others_.wish(width).h + look::gap};
}

void RTSArmyElement::arrange() {
  float width = boxNow().w, units = units_.wish(width).h;
  giveBox(player_, {0, 0, width, kPlayer});
  giveBox(units_, {0, kPlayer, width, units});
  giveBox(others_, {0, kPlayer + units, width, others_.wish(width).h});
}
