/*
 * Joins the list of positions in the settings with the standing under a throne of the arena. The
 * two are matched by order alone: the first entries of the standing hold the positions, the rest
 * are candidates. The player's own positions and their total are built on this, and the texts are
 * made from the same settings.
 */
#include "worldmap/Positions.h"

#include "core/Accounts.h"
#include "core/Format.h"
#include "core/PositionBonus.h"
#include "storage/Database.h"
#include "storage/LngManager.h"
#include "worldmap/WorldMapRules.h"

FieldView Positions::settings() const { return FieldView(i_.d.db)["gameSettings"]["RTSPositions"]; }

FieldView Positions::standing(const std::string& throneKey) const {
  return i_.worldMap.arena()["thrones"][throneKey];
}

std::vector<Positions::Position> Positions::under(const std::string& throneKey) const {
  std::vector<Position> all;
  for (auto [positionKey, bonuses] : settings())
    all.push_back({throneKey, positionKey, standing(throneKey)[std::ssize(all)]});
  return all;
}

std::vector<FieldView> Positions::candidates(const std::string& throneKey) const {
  FieldView standing = this->standing(throneKey);
  std::vector<FieldView> all;
  // With 4 positions and 6 entries these are entries 4 and 5; a standing that is no longer than
  // the positions has no candidates.
  for (Value n = settings().Count(); n < standing.Count(); ++n) all.push_back(standing[n]);
  return all;
}

// The world's throne comes first, then that of his nation, so he can hold a position under both.
std::vector<Positions::Position> Positions::own() const {
  std::vector<Position> own;
  for (const std::string& throneKey : {std::string("World"), i_.accounts.getPlayerNation()})
    for (const Position& position : under(throneKey))
      if (position.holder["uuid"] == i_.d.uuid) own.push_back(position);
  return own;
}

Value Positions::total(std::string_view bonus) const {
  Value sum = 0;
  // Positions under both thrones add up: 10 and 5 make 15.
  for (const Position& position : own())
    sum = safeAdd(sum, positionBonus(settings()[position.positionKey], bonus));
  return sum;
}

std::string Positions::getRTSPositionTitle(const std::string& positionKey) const {
  return i_.lng.getText(positionKey + "Title");
}

std::string Positions::getRTSPositionDesc(std::string_view positionKey) const {
  constexpr std::pair<std::string_view, std::string_view> kLabels[] = {
      {"money", "MoneyBonus"}, {"material", "MaterialBonus"}, {"atk", "AtkBonus"}, {"hp", "HpBonus"}};
  std::string all;
  for (auto [bonus, label] : kLabels) {
    // A bonus that the position's settings don't name is left out, not shown as zero.
    if (!settings()[positionKey][bonus]) continue;
    Value added = positionBonus(settings()[positionKey], bonus);
    if (!all.empty()) all += ' ';
    all += i_.lng.getText(label) + ' ' + getSignedPercentText(added, i_.lng);
  }
  return all;
}
