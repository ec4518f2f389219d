/*
 * Writes an arena down as the records that players' games read, and works out the commands that
 * turn one such view into a later one. A sheet writes the shared records once, when it is built; a
 * view then only sorts them for one player into his own, his brotherhood's and the others'. Views
 * carry version 0, so that two of them differ only where the arena does, and the true version is
 * added to an answer at the end. Comparing walks both views together and prefers small commands,
 * falling back to larger ones where a small one can't be told.
 */
#include "server/ArenaView.h"

#include <ranges>

#include "core/ArmyBuffs.h"

namespace {

// What all may know of a player.
BSONObject nameCard(const RTSArena& arena, const std::string& player) {
  // A field that he lacks is left out rather than written empty.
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
    // The units come by type, but the record is by the name of the type's phase. A phase that
    // isn't known leaves the type as the name, so the troops still show.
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
  // Worth 20,000 is halved to 10,000, 5,000 and 2,500 and gives 3; anything below 5,000 gives 0.
  // Only those who stand there count, not attackers.
  constexpr Value kNothing = 2'500;
  Value worth = 0, total = 0;
  for (const RTSArena::Force& force : place.standing) worth = safeAdd(worth, arena.worth(force));
  for (; worth >= 2 * kNothing; worth /= 2) ++total;
  return total;
}

// `marchData` stays empty here, since it depends on who looks; `viewOf` puts the marches of others
// in its place.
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
  // While a fight runs, its two sides are the first in each list, so neither list may be empty as
  // long as `fightEnd` is set.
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
  // An empty nation stands for all players. A throne for which nobody holds a place still gets its
  // key, with an empty list.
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

BSONObject channelRecord(const RTSArena& arena, const std::string& player) {
  // The start is counted back from the end, so both always belong to the channel that is open at
  // the arena's time. The player only serves to find his brotherhood's name and slots.
  int64_t end = RTSArena::channelEnd(arena.time);
  BSONObject channels = BSONObject::obj();
  channels[RTSArena::channelAt(arena.time)] =
      BSONObject{{"startTime", end - RTSArena::kChannelTime},
                 {"duration", RTSArena::kChannelTime},
                 {"ownerName", nameCard(arena, player)["brotherhoodName"].text()},
                 {"slotLeft", arena.slotsLeft(arena.ubidOf(player))},
                 {"slotTotal", RTSArena::kChannelSlots}};
  return channels;
}

// --- Changes

// A text that looks like a record would be read as one.
bool canTravel(const std::string& text) { return !text.starts_with("\"{") && !text.starts_with("\"["); }

// What is no plain value travels as its text. A tree takes what looks like an escape for one, so those of the record
// are escaped once more.
BSONObject command(const std::string& key, std::string value) {
  BSONObject update{{"cmd", "set"}, {"key", key}};
  if (value.starts_with('{') || value.starts_with('[')) {
    // Each backslash becomes two, and the step of 2 passes both; a step of 1 would find the second
    // again and never end.
    for (size_t at = 0; (at = value.find('\\', at)) != std::string::npos; at += 2) value.insert(at, 1, '\\');
    update["value"] = value;
  } else {
    update["value"] = BSONObject(value);
  }
  return update;
}

// False: the record has to be sent whole.
bool compare(const Written& before, const Written& now, const std::string& path, BSONObject& updates) {
  // What is gone is told first, as a name to remove from the record at `path`. At the top there is
  // no path to name, so a member missing there means sending all.
  for (size_t n = 0; n < before.members().size(); ++n) {
    const std::string& name = before.members()[n].first;
    if (now.find(name, n)) continue;
    if (path.empty()) return false;
    updates.Add(BSONObject{{"cmd", "remove"}, {"key", path}, {"value", name}});
  }
  for (size_t n = 0; n < now.members().size(); ++n) {
    const auto& [name, member] = now.members()[n];
    const Written* known = before.find(name, n);
    if (known && *known == member) continue;
    // Keys are paths joined by dots, such as cities, then a place, then a field. A name with a dot
    // of its own would point elsewhere, so the record around it has to be replaced instead.
    if (name.empty() || name.find('.') != std::string::npos) return false;
    std::string key = path.empty() ? name : path + "." + name;
    // `told` marks where this member's commands begin. If the deeper comparison gives up halfway,
    // the commands it has added are taken back, and the member is sent whole below.
    if (const int told = updates.Count(); known && known->isObject() && member.isObject()) {
      if (compare(*known, member, key, updates)) continue;
      while (updates.Count() > told) updates.RemoveAt(told);
    }
    const std::string text = member.text();
    // A failure climbs one level at a time: each record tries to replace the member that failed,
    // and only at the top does the whole comparison give up.
    if (path.empty() || !canTravel(text)) return false;  // what lies at the top can't be replaced
    updates.Add(command(key, text));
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
  // A march to a rally point has 0 here, while `channelMarchEnd` has its end in both cases.
  record["originalMarchEnd"] = isRally(march.to) ? 0 : march.end;
  record["startTime"] = march.start;
  record["channelMarchEnd"] = march.end;
  return record;
}

// Players are written before places, because each army and march takes its brotherhood from there.
// Whoever has troops in the arena must therefore be among its fighters, and each march must lead
// to a known place; otherwise `at` throws.
ArenaSheet::ArenaSheet(const RTSArena& arena, const ArenaRules& rules)
    : version_(arena.version),
      ctl_(BSONObject{{"uaid", arena.id},
                      {"arenaType", rules.row["arenaType"]},
                      {"version", 0},
                      {"roundEnd", arena.roundEnd}}),
      thrones_(thrones(arena, rules)) {
  for (const auto& [id, fighter] : arena.fighters) {
    Player& player = players_[id];
    player.ubid = arena.ubidOf(id);
    if (!player.ubid.empty()) player.channels = channelRecord(arena, id);
  }
  auto troop = [&](const std::string& name, const std::string& player, const BSONObject& record) {
    return Troop{player, players_.at(player).ubid, name, record};
  };
  for (const auto& [id, place] : arena.places) {
    Place& written = places_.emplace(id, Place{placeRecord(arena, rules, id)}).first->second;
    // A player can both stand and attack at a place with several forces. They are added up into
    // one army, as the lists name armies by player and a name may occur only once. Marches go by
    // their own ids and stay apart.
    std::map<std::string, Troops> there;
    for (const auto* forces : {&place.standing, &place.attackers})
      for (const RTSArena::Force& force : *forces) add(there[force.player], force.troops);
    for (const auto& [player, troops] : there)
      written.armies.push_back(troop(player, player, forceRecord(arena, {player, troops})));
  }
  for (const auto& [umid, march] : arena.marches)
    places_.at(march.to).marches.push_back(troop(umid, march.player, marchRecord(arena, umid, march)));
}

// Throws for a player who isn't among the fighters, so ask `knows` first if that isn't sure.
Written ArenaSheet::viewOf(const std::string& player) const {
  const Player& own = players_.at(player);
  // Each troop is in one list: his own, those of his brotherhood, all others.
  enum List { his, brothers, others };
  auto listed = [&](const std::vector<Troop>& troops) {
    std::array<Written::Members, 3> lists;
    for (const Troop& one : troops) {
      // Two players without a brotherhood both have an empty id, which must not make them
      // brothers.
      bool isBrother = !own.ubid.empty() && one.ubid == own.ubid;
      lists[one.player == player ? his : isBrother ? brothers : others].emplace_back(one.name, one.record);
    }
    return lists;
  };
  using Members = Written::Members;
  Members cities, ofPlayer, ofBrotherhood;
  for (const auto& [id, place] : places_) {
    auto armies = listed(place.armies), marches = listed(place.marches);
    // He has at most one army at a place, since the constructor has added them up. His own list
    // holds its units directly, without his name around them.
    if (!armies[his].empty()) armies[his] = {{"units", *armies[his].front().second.find("units")}};
    Members ofBrothers{{"deployData", armies[brothers]}, {"marchData", marches[brothers]}};
    if (id == kThrone && own.channels) ofBrothers.emplace_back("marchChannels", *own.channels);
    // Marches of others are shown to all, but their armies go into no list: of these a player sees
    // only `deployTotal` in the place's record.
    cities.emplace_back(id, place.record.with("marchData", marches[others]));
    ofPlayer.emplace_back(id, Members{{"deployData", armies[his]}, {"marchData", marches[his]}});
    ofBrotherhood.emplace_back(id, std::move(ofBrothers));
  }
  Members view{
      {"ctl", ctl_}, {"cities", cities}, {"player", Members{{"cities", ofPlayer}}}, {"thrones", thrones_}};
  if (!own.ubid.empty()) view.emplace_back("brotherhood", Members{{"cities", ofBrotherhood}});
  return view;
}

BSONObject ArenaSheet::answerFor(const std::string& player) const {
  BSONObject answer(viewOf(player).text());
  // Set only in the answer and not in the view, so that a stored view never differs from the next
  // by its version alone.
  answer["ctl"]["version"] = version_;
  return answer;
}

// Equal views give an empty list, which is not the same as none: there is nothing to tell then,
// and nothing to fetch.
std::optional<BSONObject> arenaUpdates(const Written& before, const Written& now) {
  BSONObject updates = BSONObject::arr();
  return compare(before, now, "", updates) ? std::optional(std::move(updates)) : std::nullopt;
}
