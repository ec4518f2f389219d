#include "core/Repair.h"

#include "core/Path.h"
#include "core/Sync.h"
#include "engine/Platform.h"
#include "storage/Database.h"

namespace {

constexpr std::string_view kBuildingTypes[] = {
    "Palace",  "EvolutionLab", "Bank",       "Treasury", "Factory",         "Warehouse",
    "Barrack", "Camp",         "BlackSuite", "Cemetery", "ForeignMinistry", "Intelligence"};

// What all buildings of a type give together, on top of what everybody has.
struct Cap {
  std::string_view building, field;
  Value base;
  std::string_view in, name, log;
};

constexpr std::array<Cap, 3> kCaps{{
    {"Camp", "maxPopulation", 0, "playerInfo", "maxPopulation", "DBEngine 修复最大人口数量 "},
    {"Treasury", "maxMoney", 50'000, "playerInfo.money", "maxPoints", "DBEngine 修复最大金币数量 "},
    {"Warehouse", "maxMaterial", 50'000, "playerInfo.material", "maxPoints", "DBEngine 修复最大材料数量 "},
}};

// The table's row for a building of that type; nothing for another one, or one that is still being built.
FieldView levelOf(const DataEngine& i, FieldView building, std::string_view type) {
  Value lv = building["lv"].GetNumber();
  if (building["type"] != type || lv < 1) return {};
  return i.d.db["Buildings"].at(type).at("lv" + std::to_string(lv));
}

void updateUnits(DataEngine& i) {
  std::vector<std::pair<Value, std::string>> unlocked;
  for (FieldView building : i.d.db["buildings"]) {
    std::string unit = levelOf(i, building, "Barrack")["unlockUnit"].str();
    if (!unit.empty()) unlocked.emplace_back(i.d.db["Units"][unit]["unitPhase"].GetNumber(), unit);
  }
  // The highest phase first: the others then change nothing.
  std::ranges::sort(unlocked, std::greater());
  for (const auto& [phase, unit] : unlocked) unlockUnit(i, unit);
}

}  // namespace

void dbFix(DataEngine& i) {
  for (FieldView building : i.d.db["buildings"]) {
    if (!building.IsObject() ||
        std::ranges::find(kBuildingTypes, building["type"].str()) != std::end(kBuildingTypes))
      continue;
    return i.platform.log.fail("DBEngine fix unknown building type");
  }
  updateUnits(i);
  updateCaps(i);
}

void updateCaps(DataEngine& i) {
  std::array<Value, kCaps.size()> sums{};
  for (size_t n = 0; n < kCaps.size(); ++n) {
    sums[n] = kCaps[n].base;
    for (FieldView building : i.d.db["buildings"])
      sums[n] = safeAdd(sums[n], levelOf(i, building, kCaps[n].building)[kCaps[n].field].GetNumber());
  }
  for (size_t n = 0; n < kCaps.size(); ++n) {
    Field in = fieldAt(Field(i.d.db), kCaps[n].in);
    if (in[kCaps[n].name] == sums[n]) continue;
    i.platform.log.info(kCaps[n].log, sums[n]);
    in[kCaps[n].name] = sums[n];
  }
}

void unlockUnit(DataEngine& i, std::string_view name) {
  Field unit = i.d.db["Units"].at(name);
  unit["unlock"] = true;
  Field own = i.d.db["units"].at(unit["unitType"].str());
  if (unit["unitPhase"].GetNumber() <= own["unitPhase"].GetNumber()) return;
  own["unitPhase"] = unit["unitPhase"];
  own["currentPower"] = 0;
  own["currentPowerPercent"] = 0;
  own["star"] = 1;
  for (const char* what : {"atk", "health"})
    own[what] = std::max<Value>(0, safeAdd(own[what].GetNumber(), unit[what].GetNumber()));
  auto atk = static_cast<float>(own["atk"].GetNumber()),
       health = static_cast<float>(own["health"].GetNumber());
  Value price = roundEven(atk + health / 2.76f);
  own["price"] = price;
  own["trainTime"] = std::pow(static_cast<float>(price), 0.556f) * 2.3f;
  i.sync.setUnits();
}
