/*
 * Fills the panel about one place from the world data. `redraw` sets what changes with the data:
 * the heading, the holder and the three lists. `update` sets the amount of the bonus and the time
 * of occupation, which goes on without any new data. `about` must name the place first, since both
 * look it up by `locationID_`.
 */
#include "worldmap/RTSLocationInfo.h"

#include "core/Format.h"
#include "core/VIP.h"
#include "storage/Database.h"
#include "worldmap/WorldMapRules.h"

RTSLocationInfo::RTSLocationInfo(UIEngine& engine) : Panel(engine, "BtnInfo"_t) {
  memo_.setStyle({.size = 17, .colour = look::inkFaint, .tags = false});
  owner_.tellsNation = true;
  armyList_.whenEmpty.set("NoArmies"_t);
  marchList_.whenEmpty.set("NoMarches"_t);
  battlingList_.whenEmpty.set("NoBattles"_t);
  i.worldMap.placeChanged.connect([this](const std::string& changed) {
    // An empty id means that any place may have changed. While hidden, the panel ignores changes
    // and catches up in `onShown`.
    if (shown() && (changed.empty() || changed == locationID_)) redraw();
  });
}

void RTSLocationInfo::about(const std::string& locationID) {
  locationID_ = locationID;
  // Only choosing a place returns the memo to its start; a redraw for new data leaves the reader
  // where he was.
  memoRoom_.toStart();
  redraw();
}

void RTSLocationInfo::redraw() {
  MapPlace place(i, locationID_);
  title.set(plain(place.getLocationName()));
  const std::string nation = place.settings()["co"].text();
  cityIcon_.set(place.settings()["icon"].text());
  nationIcon_.set(nation.empty() ? "neutral" : nation);
  cityType_.set(text("CityType") + " : " + text(place.typeKey()));

  bonus_.icon.set(place.getBuffImage());
  // Only the picture is set here, and without one the whole line is hidden; the amount follows in
  // `update`.
  bonus_.show(!place.getBuffImage().empty());
  for (Node* part : std::initializer_list<Node*>{&points_, &difficulty_, &occupied_})
    part->show(!place.isRally());
  points_.set("+" + getNumberText(place.city()["points"].GetNumber(), i.lng) + ' ' + text("Medal"));
  diffStars_.set(place.attackStars(), 5);
  showHolder(place);

  fillArmies(place);
  marchList_.fill(place.marches(), [](RTSMarchElement& row, FieldView march) { row.bind(march); });
  battlingList_.fill(place.city()["battleKeys"],
                     [](RTSBattlingInfo& row, FieldView battle) { row.bind(battle); });
}

void RTSLocationInfo::showHolder(const MapPlace& place) {
  FieldView owner = place.ownerInfo();
  PlayerLine::Player player = ownerOf(i, owner);
  // Without a `ubid` the holder counts as having no brotherhood, whatever `ownerOf` has filled in.
  if (owner["ubid"].text().empty()) player.brotherhood.clear();
  owner_.set(player);
  // `update` reads this visibility to tell a held place from a free one, so it has to follow the
  // holder even if the line is moved elsewhere.
  owner_.show(place.holder() != MapPlace::Side::nobody);
  memo_.set(place.city()["memo"].text());
}

// His own troops first, then those of his brotherhood.
void RTSLocationInfo::fillArmies(const MapPlace& place) {
  auto hasTroops = [](FieldView army) {
    // One entry in any of the three groups is enough; an army with none gets no row.
    return army["units"].Count() + army["special"].Count() + army["general"].Count() > 0;
  };
  armyList_.fill([&](auto& rows) {
    FieldView own = place.player()["deployData"];
    if (hasTroops(own)) {
      PlayerLine::Player owner = PlayerLine::own(i);
      owner.vip = getVIPLevel(i.d.db);
      rows.add([&](ArmyRow& row) { row.army.set(owner, own); });
    }
    for (FieldView army : place.bro()["deployData"])
      if (hasTroops(army)) rows.add([&](ArmyRow& row) { row.army.set(ownerOf(i, army), army); });
  });
}

void RTSLocationInfo::update() {
  MapPlace place(i, locationID_);
  bonus_.set(place.bonus());
  // Counts only while somebody holds the place; otherwise the text below replaces it.
  const Value held = i.d.serverTime - place.ownerInfo()["occupiedSince"].GetNumber();
  occupied_.set(owner_.on() ? text("Occupied") + ' ' + getReadableTime(held / kSecond, i.lng)
                            : text("NotOccupied"));
}

void RTSLocationInfo::RTSBattlingInfo::bind(FieldView battle) {
  p1_.set(ownerOf(i, battle["p1"]));
  p2_.set(ownerOf(i, battle["p2"]));
}
