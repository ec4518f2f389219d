/*
 * Answers what the map shows of one place, from the arena's records and the game's settings. Each
 * answer looks its record up anew by the id, so nothing here has to be refreshed when the arena
 * changes. Holder and fighting turn owners and battles into a side, and the dome's colour follows
 * from these two. Bonus, picture and stars are derived from the city's own record, troops and
 * marches from those of the player and his brotherhood.
 */
#include "worldmap/MapPlace.h"

#include "core/Cities.h"
#include "core/Format.h"
#include "core/Good.h"
#include "core/Membership.h"
#include "storage/Database.h"
#include "storage/LngManager.h"
#include "worldmap/CtlRTSZoom.h"
#include "worldmap/MapPoint.h"
#include "worldmap/WorldMapRules.h"

FieldView MapPlace::arena() const { return i_.worldMap.arena(); }
FieldView MapPlace::settings() const { return FieldView(i_.d.db)["gameSettings"]["RTSLocations"][id_]; }
FieldView MapPlace::city() const { return arena()["cities"][id_]; }
FieldView MapPlace::player() const { return arena()["player"]["cities"][id_]; }
// Empty for a player without a brotherhood, whatever the arena has under that key.
FieldView MapPlace::bro() const {
  return isPlayerInBrotherhood(i_) ? arena()["brotherhood"]["cities"][id_] : FieldView();
}

bool MapPlace::isRally() const {
  return id_.find("rally") != std::string::npos || id_.find("Rally") != std::string::npos;
}

std::string MapPlace::getLocationName() const {
  if (isRally()) return i_.lng.getText("rally");
  if (id_ == WorldMapRules::kCamp) return i_.lng.getText("Camp");
  // Empty as long as neither the cities are loaded nor the language has a text for the id, so
  // callers must expect no name.
  return i_.cities.loaded() || i_.lng.hasText(id_) ? i_.cities.getCityName(i_.lng, id_) : "";
}

std::string MapPlace::typeKey() const {
  std::string type = city()["cityType"].text();
  if (type.empty() || type == "normal") return "NormalCity";
  return type == "base" ? "PlayerBase" : type;
}

// Moves the origin from the upper left corner to the middle and turns y round: (0, 0) becomes
// (-2048, 1024).
Point MapPlace::onMap() const {
  const Point at = mapPoint(i_, id_);
  return {at.x - CtlRTSZoom::map.w / 2, CtlRTSZoom::map.h / 2 - at.y};
}

// The player is tested before the brotherhood, so his own places never count as those of his
// brotherhood. An empty ubid matches no brotherhood, or two players without one would be allies.
MapPlace::Side MapPlace::sideOf(const std::string& uuid, const std::string& ubid) const {
  if (uuid.empty()) return Side::nobody;
  if (uuid == i_.d.uuid) return Side::player;
  return !ubid.empty() && ubid == getUBID(i_) ? Side::bro : Side::other;
}

MapPlace::Side MapPlace::holder() const {
  return sideOf(ownerInfo()["uuid"].text(), ownerInfo()["ubid"].text());
}

// Each key names the fighters as "a:b"; without a colon the whole key is one fighter. The player
// ends the search at once. A member of his brotherhood is only noted, as the player may still
// follow in a later battle, and a stranger counts only while nobody nearer was found.
MapPlace::Side MapPlace::fighting() const {
  FieldView members = isPlayerInBrotherhood(i_) ? FieldView(i_.d.db)["brotherhood"]["members"] : FieldView();
  Side nearest = Side::nobody;
  for (auto [fighters, battle] : city()["battleKeys"]) {
    size_t colon = fighters.find(':');
    for (const std::string& uuid :
         {fighters.substr(0, colon), colon == std::string::npos ? "" : fighters.substr(colon + 1)}) {
      if (uuid == i_.d.uuid) return Side::player;
      if (members.HasField(uuid)) nearest = Side::bro;
    }
    if (nearest == Side::nobody) nearest = Side::other;
  }
  return nearest;
}

bool MapPlace::isToDefend() const { return holder() == Side::player || holder() == Side::bro; }

// A holder decides the colour alone; battles count only where nobody holds the place. So "red"
// means that the player fights for a place without a holder.
std::string MapPlace::domeColour() const {
  if (Side side = holder(); side != Side::nobody)
    return side == Side::player ? "green" : side == Side::bro ? "blue" : "white";
  Side side = fighting();
  return side == Side::player ? "red" : side == Side::bro ? "blue" : "white";
}

// What is left, divided by a base from the settings, gives the rate: 5000 left with a base of 50
// is "+100 /Min". The base is at least 1, so a missing or zero setting can't divide by zero. An
// unknown type gives an empty text.
std::string MapPlace::bonus() const {
  FieldView control = FieldView(i_.d.db)["gameSettings"]["RTSControl"];
  const std::string type = city()["buffType"].text();
  const Value left = city()["resLeft"].GetNumber();
  const std::string perMinute = " /" + i_.lng.getText("Min");
  if (type == "money" || type == "material" || type == "civilizationRes")
    return "+" + getNumberText(left / std::max<Value>(1, control["resBuffBase"].GetNumber()), i_.lng) +
           perMinute;
  if (type == "honor") {
    Value base = std::max<Value>(1, control["honorBuffBase"].GetNumber());
    // Divided as a fraction with up to three places, since small rates would otherwise be lost: 5
    // left with a base of 1000 is 0.005.
    return "+" + getDecimalText(static_cast<double>(left) / static_cast<double>(base), 3, i_.lng) + perMinute;
  }
  if (type == "weapon") {
    Value until = player()["weaponAvailableUntil"].GetNumber();
    // A time of 0 means that no countdown runs, and shows dashes instead of a time long past.
    return i_.lng.getText("RandomWeapon") + ' ' +
           (until == 0 ? "-:-:-" : "+1 " + getCountdownText(until - i_.d.serverTime));
  }
  std::string_view key = type == "atk"     ? "atk"
                         : type == "hp"    ? "health"
                         : type == "speed" ? "MarchSpeed"
                                           : "";
  if (key.empty()) return {};
  return i_.lng.getText(key) + ' ' + getSignedPercentText(city()["buffNr"].GetNumber(), i_.lng);
}

std::string_view MapPlace::getBuffImage() const {
  constexpr std::pair<std::string_view, std::string_view> kPictures[] = {
      {"atk", "atkBonus"}, {"hp", "hpBonus"}, {"speed", "accelerate"}, {"weapon", "bigBomb"}};
  const std::string type = city()["buffType"].text();
  for (auto [name, picture] : kPictures)
    if (type == name) return picture;
  // Types outside the table are looked up as goods; one that is no good either has no picture.
  const Good* good = findGood(type);
  return good ? good->picture : "";
}

int MapPlace::attackStars() const {
  constexpr Value kMost = 5;
  // A battle weighs as much as two of the deployTotal. A total of 3 with 2 battles is 7, and (7 +
  // 1) / 2 gives 4 stars; from 9 on it stays at 5.
  Value difficulty = city()["deployTotal"].GetNumber() + 2 * city()["battleKeys"].Count();
  return static_cast<int>(std::clamp<Value>((difficulty + 1) / 2, 0, kMost));
}

std::string MapPlace::ownTroops() const {
  std::string largest;
  Value most = 0;
  // Only a larger number replaces the one before, so of equals the first stays, and a unit with 0
  // is never named.
  for (auto [name, unit] : player()["deployData"]["units"])
    if (Value own = unit["own"].GetNumber(); own > most) {
      most = own;
      largest = name;
    }
  return largest;
}

std::vector<FieldView> MapPlace::marches() const {
  std::vector<FieldView> all;
  for (FieldView record : {player(), bro()})
    for (FieldView march : record["marchData"]) all.push_back(march);
  return all;
}
