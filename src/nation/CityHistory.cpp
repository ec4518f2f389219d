/*
 * Shows what happens at one city: first the armies that wait for an opponent, then past battles,
 * both newest first. The list is filled when the piece is shown, and again when news of cities
 * comes while it is visible. A row hands the records to its army lines, which read the owner and
 * the units and lay out the tiles.
 */
#include "nation/CityHistory.h"

#include "core/Cities.h"
#include "core/Format.h"
#include "core/Units.h"
#include "engine/ShowEach.h"

UnitCard::Shown readSoldiers(std::string_view type, FieldView record) {
  constexpr Value kBest = 5;
  UnitCard::Shown unit = UnitCard::read(type, record);
  unit.star = record["star"].GetNumber(kBest);
  return unit;
}

CityHistory::CityHistory(Parent parent) : Piece(parent, Place::inside()) {
  rows_.whenEmpty.set("NoCityBattles"_t);
  // News that comes while the piece is hidden is passed over, since onShown fills the list anyway.
  i.cities.told.connect([this] {
    if (shown()) fill();
  });
}

void CityHistory::fill() {
  FieldView city = i.cities.cityXSON()[ucid_];
  rows_.fill([&](auto& rows) {
    rows.each(newestFirst(city["battling"]), [](Row& row, FieldView army) { row.setWaiting(army); });
    rows.each(newestFirst(city["battleHistory"]), [](Row& row, FieldView battle) { row.setBattle(battle); });
  });
}

// A record without a player's name is shown as the city's own defence. Unit types of which there
// are none, or whose phase is 0, get no tile.
void CityHistory::ArmyLine::set(FieldView player, FieldView units, Words fate) {
  fate_.set(std::move(fate));
  PlayerLine::Player owner = PlayerLine::read(player);
  if (owner.name.empty()) owner.name = text("CityDefense");
  player_.set(owner);
  std::vector<UnitCard::Shown> army;
  for (std::string_view type : kUnitTypes) {
    UnitCard::Shown unit = readSoldiers(type, units[type]);
    if (unit.own > 0 && unit.phase > 0) army.push_back(unit);
  }
  showEach(units_, tiles_, army, [](UnitTile& tile, const UnitCard::Shown& unit) { tile.set(unit); });
}

void CityHistory::Row::setWaiting(FieldView army) {
  // One tile with 6 above and 6 below it.
  place(0, 0, 0, 2 * 6 + UnitTile::size.h);
  attacker_.set(army["data"], army["units"], "WaitingOpponent"_t);
  defender_.hide();
  time_.hide();
}

void CityHistory::Row::setBattle(FieldView battle) {
  place(0, 0, 0, 6 + 2 * line);
  // Stars are counted for the attacker: with 1 or more he has won and the defender has lost, with
  // 0 it is the other way round.
  bool isWon = battle["stars"] >= 1;
  attacker_.set(battle["attackerPlayerInfo"], battle["attackerUnits"], fate(isWon));
  defender_.set(battle["defenderPlayerInfo"], battle["defenderUnits"], fate(!isWon));
  // Undoes the hiding in setWaiting, should the same row have shown a waiting army before.
  defender_.show();
  time_.since(battle["validTimestamp"].GetNumber());
  time_.show();
}

Words CityHistory::Row::fate(bool isWon) const {
  return isWon ? getGreenText(text("WIN")) : getRedText(text("LOST"));
}
