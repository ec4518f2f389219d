/*
 * Builds the record of a king who starts from nothing, and reads back what equipment gives to
 * units. newKing joins fixed JSON templates with fields whose names are put together from the rows
 * of KingKind and the qualities, so a new kind, material or advantage gets its fields without a
 * change here. The names must match those that the readers put together from the same words.
 */
#include "core/KingRecord.h"

#include "core/KingKind.h"

namespace {

constexpr std::string_view kWork = R"({
  "unlockedSlot":3, "gemBoughtSlot":0, "slotData":[],
  "upgradeUntil":0, "upgrading":false, "harvestID":"", "harvestLv":1,
  "attachUpgradeUntil":0, "attachUpgrading":false, "attachHarvestID":"", "attachHarvestLv":1,
  "dailyLoot":0, "nextLootReset":0
})";

// Whose a policy is: of a nation, or of a language.
constexpr std::string_view kOrigins = R"({
  "cnCiv":{"nation":"CN"}, "arabicCiv":{"lng":"AR"}, "usCiv":{"nation":"US"}, "greeceCiv":{"nation":"GR"},
  "romaCiv":{"nation":"IT"}, "ukCiv":{"nation":"UK"}, "byzantineCiv":{"nation":"TR"}, "franceCiv":{"nation":"FR"},
  "germanyCiv":{"nation":"DE"}, "japanCiv":{"nation":"JP"}, "russiaCiv":{"nation":"RU"}, "spainCiv":{"nation":"ES"},
  "indiaCiv":{"nation":"IN"}, "mongoliaCiv":{"nation":"MN"}
})";

constexpr std::string_view kChest = R"({
  "unlockedSlot":3, "slotData":[], "nextChestReset":0,
  "openingChest":false, "openingChestID":0, "openingChestUntil":0,
  "campaignChestGot":false, "matchChestGot":false, "worldWarChestGot":false, "specialChestGot":false,
  "shareChestGot":false,
  "campaignChestOpened":false, "matchChestOpened":false, "worldWarChestOpened":false, "specialChestOpened":false
})";

// The quality stands in the middle: with "dailySceptre" and "Loot" there is one field for each
// quality, such as the daily count of that sceptre, all starting at 0.
void addQualities(BSONObject& to, std::string_view before, std::string_view after = "") {
  for (std::string_view quality : kQualities) to[std::string(before).append(quality).append(after)] = 0;
}

BSONObject newRecord(const KingKind& kind) {
  BSONObject record(kWork), origins(kOrigins);
  std::string jewel(kind.jewelWord);
  // For policies these become dailyPearlLoot and nextPearlLootReset, beside the dailyLoot and
  // nextLootReset that the template has for materials.
  record["daily" + jewel + "Loot"] = 0;
  record["next" + jewel + "LootReset"] = 0;
  for (std::string_view id : kind.advantages) {
    BSONObject advantage;
    // cnCiv ends up with nation CN and both levels at 1. Pieces of equipment have no entry among
    // the origins, so they hold just what newAdvantage gives.
    advantage.Merge(origins[id]);
    advantage.Merge(newAdvantage());
    record[id] = advantage;
  }
  return record;
}

BSONObject newStock(const KingKind& kind) {
  BSONObject stock;
  for (std::string_view material : kind.materials) addQualities(stock, material);
  stock[kind.jewel.name] = 0;
  return stock;
}

}  // namespace

BSONObject newAdvantage() { return {{"mainLv", 1}, {"attachLv", 1}, {"attachBuffType", ""}}; }

BSONObject newKing() {
  BSONObject king{{"occupiedCitiesData", DataTree::obj()}};
  addQualities(king, "sceptre");
  king["nextSceptreReset"] = 0;
  addQualities(king, "dailySceptre", "Loot");
  addQualities(king, "totalSceptre", "Loot");
  for (const KingKind* kind : kingKinds()) {
    king[kind->name] = newRecord(*kind);
    king[kind->itemsKey()] = newStock(*kind);
  }
  king["chest"] = BSONObject(kChest);
  return king;
}

PerUnit<UnitBonus<Value>> kingUnitBuff(FieldView player) {
  // The same key as the buff of king::equipment; the two must change together.
  FieldView buff = player["playerInfo"]["equipmentBuff"];
  PerUnit<UnitBonus<Value>> all{};
  for (std::string_view type : kUnitTypes)
    all[type] = {.health = buff[std::string(type) + "HP"].GetNumber(),
                 .atk = buff[std::string(type) + "Atk"].GetNumber()};
  return all;
}
