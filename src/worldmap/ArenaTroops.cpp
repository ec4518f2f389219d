/*
 * Keeps the player's troops in the arena's tree up to date as marches are booked, and reads back
 * where he has some. A march from the camp is added to the target's deployData at once. Another is
 * taken out of its source city and stored whole under the target's marchData, by its umid. The
 * readers below walk the same tree and change nothing.
 */
#include "worldmap/ArenaTroops.h"

#include "core/Path.h"

namespace {

constexpr std::string_view kGroups[] = {"units", "special", "general"};

bool isGroup(std::string_view name) { return std::ranges::find(kGroups, name) != std::end(kGroups); }

// Members outside the groups replace what the place had. Units in a group are added up by "own":
// 30 there and 20 in the data make 50, and the other fields of a unit already there stay as they
// were.
void addDeployDataToCity(Field deployPointer, FieldView deployData) {
  for (auto [name, member] : deployData) {
    if (!isGroup(name)) {
      deployPointer[name] = member;
      continue;
    }
    if (member.Count() == 0) continue;
    deployPointer.AddField(name, DataTree::obj());
    Field group = deployPointer[name];
    for (auto [unit, record] : member) {
      if (group.HasField(unit))
        group[unit]["own"].IncNumber(record["own"].GetNumber());
      else
        group[unit] = record;
    }
  }
}

// A unit with less than 1 left is removed, not kept at zero: 50 less 20 leaves 30, 50 less 50
// leaves no record. Units that the place doesn't have are passed over.
void subDeployDataFromCity(Field deployPointer, FieldView deployData) {
  for (std::string_view name : kGroups) {
    Field group = deployPointer[name];
    for (auto [unit, record] : deployData[name]) {
      if (!group.HasField(unit)) continue;
      Value left = group[unit]["own"].GetNumber() - record["own"].GetNumber();
      if (left < 1)
        group.RemoveField(unit);
      else
        group[unit]["own"] = left;
    }
  }
}

// The object at the path for this city, made empty first if there is none, so that callers can
// write to a city without a record.
Field made(Field arena, std::string_view path, const std::string& cityID) {
  if (!fieldAt(FieldView(arena), path, cityID)) putAt(arena, path, DataTree::obj(), cityID);
  return fieldAt(arena, path, cityID);
}

}  // namespace

std::string addRTSMarchData(Field arena, FieldView marchData) {
  constexpr std::string_view kTroops = "player.cities.#.deployData";
  std::string source = marchData["sourceCity"].text(), target = marchData["targetCity"].text();
  if (source == "camp") {
    addDeployDataToCity(made(arena, kTroops, target), marchData);
    return target;
  }
  Field marches = made(arena, "player.cities.#.marchData", target);
  // A march whose umid is already booked is left alone, or its troops would be taken from the
  // source a second time.
  if (std::string umid = marchData["umid"].text(); !marches.HasField(umid)) {
    subDeployDataFromCity(made(arena, kTroops, source), marchData);
    marches[umid] = marchData;
  }
  return target;
}

Value firstArrival(FieldView arena) {
  // Without marches this largest value is the result, so a caller must not take it for a real
  // time.
  Value first = std::numeric_limits<Value>::max();
  for (FieldView whose : {arena, arena["player"], arena["brotherhood"]})
    for (FieldView city : whose["cities"])
      for (FieldView march : city["marchData"]) first = std::min(first, march["channelMarchEnd"].GetNumber());
  return first;
}

FieldView getPlayerCityTroops(FieldView arena, std::string_view cityID) {
  return arena["player"]["cities"][cityID]["deployData"];
}

std::vector<std::string> getPlayerDeployableCities(FieldView arena) {
  std::vector<std::string> cities;
  for (auto [cityID, record] : arena["player"]["cities"]) {
    FieldView units = record["deployData"]["units"];
    // Only "units" count here: a city with nothing but "special" or "general" is not a source.
    if (std::ranges::any_of(units, [](FieldView unit) { return unit["own"] > 0; })) cities.push_back(cityID);
  }
  return cities;
}
