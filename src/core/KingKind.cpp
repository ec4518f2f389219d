/*
 * Holds the two rows, policy and equipment, that let other code treat both kinds alike, and hands
 * them out as a list or by name. The rows are constant: they point to the lists of ids above them
 * and to goods, and their strings are keys in the player's data and settings. A string or id that
 * is changed here no longer finds what was stored under the old one.
 */
#include "core/KingKind.h"

namespace king {
namespace {

constexpr std::string_view kPolicies[] = {
    "cnCiv",    "egyptCiv",  "arabicCiv",    "usCiv",     "greeceCiv",
    "romaCiv",  "ukCiv",     "byzantineCiv", "franceCiv", "germanyCiv",
    "japanCiv", "russiaCiv", "spainCiv",     "indiaCiv",  "mongoliaCiv",
};
// newStock makes one count for each pair of material and quality, so a material added here widens
// the stock of a new king.
constexpr std::string_view kPolicyMaterials[] = {"wood", "cotton", "stone", "cereals", "leather", "spices"};
constexpr std::string_view kPolicyBuffs[] = {
    "moneyBuff",
    "materialBuff",
    "civResBuff",
    "trainTSBuff",
    "trainSpyTSBuff",
    "trainMoneyBuff",
    "trainSpyMaterialBuff",
    "evolveTimeBuff",
    "civBuildingTimeBuff",
    "militaryBuildingTimeBuff",
    "resourceBuildingTimeBuff",
    "alchemyTimeBuff",
    "spyMarchTimeBuff",
    "civBuildingResBuff",
    "militaryBuildingResBuff",
    "resourceBuildingResBuff",
};

constexpr std::string_view kPieces[] = {
    "ancientDagger", "fireTotem",     "billowTomahawk", "evilSickle", "holySword", "mithrilHammer",
    "knightCloak",   "fanaticsArmor", "icyRing",        "elfShield",  "marsBelt",  "goddessNecklace",
};
constexpr std::string_view kPieceMaterials[] = {"iron", "copper", "silver", "sulfur", "niter", "meteorite"};
// kingUnitBuff looks these up as a unit type followed by Atk or HP. A name of another form would
// not reach the units.
constexpr std::string_view kPieceBuffs[] = {
    "lightInfantryAtk", "heavyInfantryAtk", "cavalryAtk", "longRangeAtk", "airForceAtk", "navyAtk",
    "lightInfantryHP",  "heavyInfantryHP",  "cavalryHP",  "longRangeHP",  "airForceHP",  "navyHP",
};

}  // namespace

// With constinit the compiler refuses a row that would need code at start-up, so static
// initialisers elsewhere find it ready.
constinit const KingKind policy{
    .name = "policy",
    .text = "KingPolicy",
    .material = good::policyItem,
    .jewel = good::pearl,
    .jewelWord = "Pearl",
    .settings = "policyConfig",
    .advantageRows = "policies",
    .slotPrice = "policySlotPrice",
    .buff = "policyBuff",
    .advantages = kPolicies,
    .materials = kPolicyMaterials,
    .buffs = kPolicyBuffs,
};
constinit const KingKind equipment{
    .name = "equipment",
    .text = "Equipment",
    .material = good::equipmentItem,
    .jewel = good::obsidian,
    .jewelWord = "Obsidian",
    .settings = "equipmentConfig",
    .advantageRows = "equipments",
    .slotPrice = "equipmentSlotPrice",
    .buff = "equipmentBuff",
    .advantages = kPieces,
    .materials = kPieceMaterials,
    .buffs = kPieceBuffs,
};

// The order shows in the loot: getKingAdvantageItem adds materials for policies first, then those
// for equipment.
constexpr const KingKind* kAll[] = {&policy, &equipment};

}  // namespace king

std::span<const KingKind* const> kingKinds() { return king::kAll; }

const KingKind* findKingKind(std::string_view name) {
  auto found = std::ranges::find(king::kAll, name, &KingKind::name);
  return found == std::end(king::kAll) ? nullptr : *found;
}
