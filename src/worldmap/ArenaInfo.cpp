/*
 * Describes an arena from its record. The type decides which fields are read; each known type sets
 * a name and pictures and then shares the lookup of the description at the end. An arena that
 * isn't open yet takes the same way, with a small record made for it.
 */
#include "worldmap/ArenaInfo.h"

#include "core/Accounts.h"
#include "storage/LngManager.h"

namespace {

constexpr const char *kWorld = "ArenaList", *kNobody = "neutral";

std::string brackets(const std::string& words) { return " (" + words + ")"; }

}  // namespace

std::pair<std::string, std::string> sidesOf(FieldView arena) {
  const std::string both = arena["unionKey"].text();
  // Both limits keep substr() inside the text: "a:b" gives "a" and "b", and "a" without a colon
  // gives "a" and an empty second side.
  const size_t colon = std::min(both.find(':'), both.size());
  return {both.substr(0, colon), both.substr(std::min(colon + 1, both.size()))};
}

ArenaInfo describeArena(const DataEngine& i, FieldView arena) {
  auto text = [&](std::string_view key) { return i.lng.getText(key); };
  const std::string type = arena["arenaType"].text();
  ArenaInfo info{.players = std::to_string(arena["playerCount"].GetNumber())};
  if (type == "World") {
    info.name = text("WorldArena");
    info.pictures = {kWorld};
  } else if (type == "Nation") {
    std::string nation = arena["nationAB"].text();
    info.name = text("NationArena") + brackets(text(nation));
    info.pictures = {nation};
  } else if (type == "NationWar") {
    const auto [home, enemy] = sidesOf(arena);
    info.name = text("NationWarArena") + brackets(i.lng.getText("Versus", {text(home), text(enemy)}));
    info.pictures = {home, enemy};
  } else if (type == "Match") {
    info.name = text("MatchArena");
    info.pictures = {kNobody};
    // Only this type has a limit to show, as in "12/50".
    info.players += '/' + std::to_string(arena["maxCount"].GetNumber());
  } else if (type == "BroWar") {
    FieldView one = arena["bro1Info"], other = arena["bro2Info"];
    info.name =
        text("BroWarArena") +
        brackets(i.lng.getText("Versus", {one["brotherhoodName"].text(), other["brotherhoodName"].text()}));
    info.pictures = {one["brotherhoodIcon"].text(), other["brotherhoodIcon"].text()};
  } else {
    // An unknown type gets just its number of players, and no text is looked up under a key made
    // from it.
    return info;
  }
  info.description = text(type + "ArenaDesc");
  return info;
}

// Any key other than "World" is described as the arena of the player's own nation. The nation is
// in the record either way, but the world's arena doesn't read it.
ArenaInfo describeClosedArena(const DataEngine& i, const std::string& arenaKey) {
  const bool isWorld = arenaKey == "World";
  return describeArena(
      i, BSONObject{{"arenaType", isWorld ? "World" : "Nation"}, {"nationAB", i.accounts.getPlayerNation()}});
}
