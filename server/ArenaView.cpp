#include "server/ArenaView.h"

#include <ranges>

#include "core/ArmyBuffs.h"

namespace {

// What all may know of a player.
BSONObject nameCard(const RTSArena& arena, const std::string& player) {
  FieldView info = FieldView(arena.player(player))["playerInfo"];
  BSONObject card = BSONObject::obj();
  for (const char* field : {"username", "nation", "vipPoints", "brotherhoodName", "brotherhoodIcon"})
    if (FieldView known = info[field]) card[field] = known;
  return card;
}

// By the names of the units, as the player has them now.
BSONObject troopsRecord(const RTSArena& arena, const std::string& player, const Troops& troops) {
  BSONObject units = BSONObject::obj();
  for (FieldView unit : unitsOf(arena.player(player), troops)) {
    const Unit* kind = findUnit(unit.key(), unit["unitPhase"].GetNumber());
    BSONObject record{{"own", unit["own"]}, {"unitType", unit.key()}, {"unitPhase", unit["unitPhase"]}};
    for (const UnitAttribute& attribute : kUnitAttributes)
      record[attribute.name] = unit[attribute.name].GetNumber();
    units[kind ? kind->name : unit.key()] = record;
  }
  return units;
}

BSONObject forceRecord(const RTSArena& arena, const RTSArena::Force& force) {
  BSONObject record = nameCard(arena, force.player);
  record["units"] = troopsRecord(arena, force.player, force.troops);
  return record;
}

BSONObject ownerInfo(const RTSArena& arena, const RTSArena::Place& place) {
  if (place.holder.empty()) return BSONObject::obj();
  FieldView info = FieldView(arena.player(place.holder))["playerInfo"];
  BSONObject owner = nameCard(arena, place.holder);
  owner["uuid"] = place.holder;
  owner["ubid"] = arena.ubidOf(place.holder);
  owner["occupiedSince"] = place.since;
  owner["brotherhood"] = BSONObject{{"brotherhoodIcon", info["brotherhoodIcon"].text()},
                                    {"brotherhoodName", info["brotherhoodName"].text()}};
  return owner;
}

// 1 for each doubling of what the troops are worth.
Value deployTotal(const RTSArena& arena, const RTSArena::Place& place) {
  constexpr Value kNothing = 2'500;
  Value worth = 0, total = 0;
  for (const RTSArena::Force& force : place.standing) worth = safeAdd(worth, arena.worth(force));
  for (; worth >= 2 * kNothing; worth /= 2) ++total;
  return total;
}

BSONObject placeRecord(const RTSArena& arena, const ArenaRules& rules, const std::string& id) {
  const RTSArena::Place& place = arena.places.at(id);
  BSONObject record{{"battleKeys", BSONObject::obj()},
                    {"ownerInfo", ownerInfo(arena, place)},
                    {"buffType", rules.places()[id]["buffType"].text()},
                    {"resLeft", place.resLeft},
                    {"points", rules.pointsOf(id)},
                    {"deployTotal", deployTotal(arena, place)},
                    {"memo", ""},
                    {"marchData", BSONObject::obj()}};
  if (isRally(id) || id == kThrone) record["cityType"] = isRally(id) ? "rally" : id;
  if (Value buff = rules.buffOf(id); buff > 0) record["buffNr"] = buff;
  if (!place.holder.empty())
    record["memo"] = FieldView(arena.player(place.holder))["playerInfo"]["memo"].text();
  if (place.fightEnd != 0) {
    const std::string &one = place.attackers.front().player, &other = place.standing.front().player;
    record["battleKeys"][one + ":" + other] =
        BSONObject{{"p1", nameCard(arena, one)}, {"p2", nameCard(arena, other)}};
  }
  return record;
}

BSONObject thrones(const RTSArena& arena, const ArenaRules& rules) {
  constexpr size_t kShown = 10;
  BSONObject thrones = BSONObject::obj();
  auto add = [&](const std::string& key, std::string_view nation) {
    thrones[key] = BSONObject::arr();
    for (const Standing& one : standings(arena, rules, nation) | std::views::take(kShown)) {
      BSONObject entry = nameCard(arena, one.player);
      entry["uuid"] = one.player;
      entry["points"] = one.points;
      thrones[key].Add(entry);
    }
  };
  add("World", "");
  for (const std::string& nation : rules.nations()) add(nation, nation);
  return thrones;
}

void addForces(const RTSArena& arena, const std::string& viewer, const std::string& ubid, BSONObject& view) {
  for (const auto& [id, place] : arena.places) {
    std::map<std::string, Troops> there;
    for (const auto* forces : {&place.standing, &place.attackers})
      for (const RTSArena::Force& force : *forces) add(there[force.player], force.troops);
    for (const auto& [player, troops] : there) {
      if (player == viewer)
        view["player"]["cities"][id]["deployData"]["units"] = troopsRecord(arena, viewer, troops);
      else if (!ubid.empty() && arena.ubidOf(player) == ubid)
        view["brotherhood"]["cities"][id]["deployData"][player] = forceRecord(arena, {player, troops});
    }
  }
}

// Each in one list: his own, those of his brotherhood, all others.
void addMarches(const RTSArena& arena, const std::string& viewer, const std::string& ubid, BSONObject& view) {
  for (const auto& [umid, march] : arena.marches) {
    bool isBrother = !ubid.empty() && arena.ubidOf(march.player) == ubid;
    Field cities = march.player == viewer ? view["player"]["cities"]
                   : isBrother            ? view["brotherhood"]["cities"]
                                          : view["cities"];
    cities[march.to]["marchData"][umid] = marchRecord(arena, umid, march);
  }
}

void addChannel(const RTSArena& arena, const std::string& viewer, const std::string& ubid, BSONObject& view) {
  if (!arena.places.contains(std::string(kThrone))) return;
  int64_t end = RTSArena::channelEnd(arena.time);
  view["brotherhood"]["cities"][kThrone]["marchChannels"] = BSONObject::obj();
  view["brotherhood"]["cities"][kThrone]["marchChannels"][RTSArena::channelAt(arena.time)] =
      BSONObject{{"startTime", end - RTSArena::kChannelTime},
                 {"duration", RTSArena::kChannelTime},
                 {"ownerName", nameCard(arena, viewer)["brotherhoodName"].text()},
                 {"slotLeft", arena.slotsLeft(ubid)},
                 {"slotTotal", RTSArena::kChannelSlots}};
}

// --- Changes

// A text that looks like a record would be read as one.
bool canTravel(FieldView value) {
  std::string text = value.IsString() ? value.str() : "";
  return !text.starts_with('{') && !text.starts_with('[');
}

// A tree takes what looks like an escape for one, so those of the record are escaped once more.
std::string recordText(FieldView record) {
  std::string text = record.Print();
  for (size_t at = 0; (at = text.find('\\', at)) != std::string::npos; at += 2) text.insert(at, 1, '\\');
  return text;
}

BSONObject command(std::string_view cmd, const std::string& key, FieldView value) {
  BSONObject update{{"cmd", cmd}, {"key", key}, {"value", value}};
  if (value.isContainer()) update["value"] = recordText(value);
  return update;
}

// False: the record has to be sent whole.
bool compare(FieldView before, FieldView now, const std::string& path, BSONObject& updates) {
  for (auto [name, member] : before) {
    if (now.HasField(name)) continue;
    if (path.empty()) return false;
    updates.Add(BSONObject{{"cmd", "remove"}, {"key", path}, {"value", name}});
  }
  for (auto [name, member] : now) {
    FieldView known = before[name];
    if (known && known == member) continue;
    if (name.empty() || name.find('.') != std::string::npos || !canTravel(member)) return false;
    std::string key = path.empty() ? name : path + "." + name;
    if (known.IsObject() && member.IsObject()) {
      BSONObject inside = BSONObject::arr();
      if (compare(known, member, key, inside)) {
        for (FieldView update : inside) updates.Add(update);
        continue;
      }
    }
    if (path.empty()) return false;  // what lies at the top can't be replaced
    updates.Add(command("set", key, member));
  }
  return true;
}

}  // namespace

BSONObject marchRecord(const RTSArena& arena, const std::string& umid, const RTSArena::March& march) {
  BSONObject record = forceRecord(arena, {march.player, march.troops});
  record["uaid"] = arena.id;
  record["umid"] = umid;
  record["sourceCity"] = march.from;
  record["targetCity"] = march.to;
  record["ucid"] = march.channel;
  record["originalMarchEnd"] = isRally(march.to) ? 0 : march.end;
  record["startTime"] = march.start;
  record["channelMarchEnd"] = march.end;
  return record;
}

BSONObject arenaView(const RTSArena& arena, const ArenaRules& rules, const std::string& viewer) {
  const std::string ubid = arena.ubidOf(viewer);
  BSONObject view{{"ctl", BSONObject{{"uaid", arena.id},
                                     {"arenaType", rules.row["arenaType"]},
                                     {"version", arena.version},
                                     {"roundEnd", arena.roundEnd}}},
                  {"cities", BSONObject::obj()},
                  {"player", BSONObject{{"cities", BSONObject::obj()}}},
                  {"thrones", thrones(arena, rules)}};
  if (!ubid.empty()) view["brotherhood"] = BSONObject{{"cities", BSONObject::obj()}};
  for (const auto& [id, place] : arena.places) {
    view["cities"][id] = placeRecord(arena, rules, id);
    const BSONObject empty{{"deployData", BSONObject::obj()}, {"marchData", BSONObject::obj()}};
    view["player"]["cities"][id] = empty;
    if (!ubid.empty()) view["brotherhood"]["cities"][id] = empty;
  }
  addForces(arena, viewer, ubid, view);
  addMarches(arena, viewer, ubid, view);
  if (!ubid.empty()) addChannel(arena, viewer, ubid, view);
  return view;
}

std::optional<BSONObject> arenaUpdates(FieldView before, FieldView now) {
  BSONObject updates = BSONObject::arr();
  return compare(before, now, "", updates) ? std::optional(std::move(updates)) : std::nullopt;
}
