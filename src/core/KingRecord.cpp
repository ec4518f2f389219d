#include "core/KingRecord.h"

#include "core/Good.h"

namespace {

constexpr std::string_view kPolicy = R"({
  "unlockedSlot":3,
  "upgradeUntil":0, "upgrading":false, "harvestID":"", "harvestLv":1,
  "attachUpgradeUntil":0, "attachUpgrading":false, "attachHarvestID":"", "attachHarvestLv":1,
  "dailyLoot":0, "nextLootReset":0, "dailyPearlLoot":0, "nextPearlLootReset":0,
  "slotData":[],
  "cnCiv":{"nation":"CN"}, "egyptCiv":{}, "arabicCiv":{"lng":"AR"}, "usCiv":{"nation":"US"},
  "greeceCiv":{"nation":"GR"}, "romaCiv":{"nation":"IT"}, "ukCiv":{"nation":"UK"},
  "byzantineCiv":{"nation":"TR"}, "franceCiv":{"nation":"FR"}, "germanyCiv":{"nation":"DE"},
  "japanCiv":{"nation":"JP"}, "russiaCiv":{"nation":"RU"}, "spainCiv":{"nation":"ES"},
  "indiaCiv":{"nation":"IN"}, "mongoliaCiv":{"nation":"MN"}
})";

constexpr std::string_view kEquipment = R"({
  "unlockedSlot":3, "slotData":[],
  "upgradeUntil":0, "upgrading":false, "harvestID":"", "harvestLv":1,
  "attachUpgradeUntil":0, "attachUpgrading":false, "attachHarvestID":"", "attachHarvestLv":1,
  "dailyLoot":0, "nextLootReset":0, "dailyObsidianLoot":0, "nextObsidianLootReset":0,
  "ancientDagger":{}, "fireTotem":{}, "billowTomahawk":{}, "evilSickle":{}, "holySword":{}, "mithrilHammer":{},
  "knightCloak":{}, "fanaticsArmor":{}, "icyRing":{}, "elfShield":{}, "marsBelt":{}, "goddessNecklace":{}
})";

constexpr std::string_view kChest = R"({
  "unlockedSlot":3, "slotData":[], "nextChestReset":0,
  "openingChest":false, "openingChestID":0, "openingChestUntil":0,
  "campaignChestGot":false, "matchChestGot":false, "worldWarChestGot":false, "specialChestGot":false,
  "shareChestGot":false,
  "campaignChestOpened":false, "matchChestOpened":false, "worldWarChestOpened":false, "specialChestOpened":false
})";

// All the king's advantages begin alike.
BSONObject withAdvantages(std::string_view json) {
  BSONObject record(json);
  for (Field advantage : record) {
    if (!advantage.IsObject()) continue;
    advantage["mainLv"] = 1;
    advantage["attachLv"] = 1;
    advantage["attachBuffType"] = "";
  }
  return record;
}

void addQualities(BSONObject& to, std::string_view before, std::string_view after = "") {
  for (std::string_view quality : kQualities) to[std::string(before).append(quality).append(after)] = 0;
}

BSONObject stock(std::initializer_list<std::string_view> materials, std::string_view jewel) {
  BSONObject stock;
  for (std::string_view material : materials) addQualities(stock, material);
  stock[jewel] = 0;
  return stock;
}

}  // namespace

BSONObject newKing() {
  BSONObject king{{"occupiedCitiesData", DataTree::obj()}};
  addQualities(king, "sceptre");
  king["nextSceptreReset"] = 0;
  addQualities(king, "dailySceptre", "Loot");
  addQualities(king, "totalSceptre", "Loot");
  king["policy"] = withAdvantages(kPolicy);
  king["policyItems"] = stock({"wood", "cotton", "stone", "cereals", "leather", "spices"}, "pearl");
  king["equipment"] = withAdvantages(kEquipment);
  king["equipmentItems"] = stock({"iron", "copper", "silver", "sulfur", "niter", "meteorite"}, "obsidian");
  king["chest"] = BSONObject(kChest);
  return king;
}

PerUnit<UnitBonus<Value>> kingUnitBuff(FieldView player) {
  FieldView buff = player["playerInfo"]["equipmentBuff"];
  PerUnit<UnitBonus<Value>> all{};
  for (std::string_view type : kUnitTypes)
    all[type] = {.health = buff[std::string(type) + "HP"].GetNumber(),
                 .atk = buff[std::string(type) + "Atk"].GetNumber()};
  return all;
}
