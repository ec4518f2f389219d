/*
 * Holds the table of building kinds and the few lookups over it. A row ties a kind to the good it
 * produces and to the BuffManager methods that give its bonus and the units paid for an absence,
 * so code that handles buildings can call through the row without asking which kind it has. The
 * rows are constants made at compile time, so other static objects may use them while they are
 * being set up. Two kinds are equal only if they are the same object, so rows have to be passed by
 * pointer or reference and not copied.
 */
#include "core/BuildingKind.h"

#include "core/BuffManager.h"
#include "core/ByLevel.h"

namespace kind {

using enum BuildingKind::Category;
using Counts = BuildingKind::Storage::Counts;
using Strip = BuildingKind::Strip;
using B = BuffManager;

// clang-format off
constinit const BuildingKind
    palace         {.name = "Palace", .single = true, .category = civilization, .gate = {"unlockPres", &good::playerLevel},
                    .produces = {&good::timeSand, 1, 1, &B::getTimesandProductBuff, &B::getTimeSandOfflineSeconds, "Timesand"},
                    .stores = {"maxTimeSand", &good::timeSand, Counts::own, "playerInfo.timeSand.maxPoints"},
                    .pictures = {3, 4, 5, 7, 9}, .sound = "sel_cheer"},
    evolutionLab   {.name = "EvolutionLab", .category = civilization,
                    .produces = {&good::civilizationRes, 60, 60, &B::getCivResProductBuff, &B::getCivResOfflineMinutes, "CivRes"},
                    .stores = {"maxCivRes", &good::civilizationRes, Counts::own, "playerInfo.civilizationRes.maxPoints"},
                    .pictures = {6, 10, 16}, .sound = "sel_cheer", .strip = Strip::civilization},
    bank           {.name = "Bank", .category = resource,
                    .record = R"({"printing":false,"harvestTime":0,"harvestMoney":0,"auto":100})",
                    .produces = {&good::money, 3, 60, &B::getMoneyProductBuff, &B::getMoneyOfflineMinutes, "Money"},
                    .pictures = {6, 12, 16}, .sound = "sel_gate", .strip = Strip::printing},
    treasury       {.name = "Treasury", .category = resource,
                    .stores = {"maxMoney", &good::money, Counts::summed, "playerInfo.money.maxPoints", 50'000},
                    .pictures = {5, 11, 15, 19}, .sound = "sel_gate"},
    factory        {.name = "Factory", .category = resource, .record = R"({"auto":100})",
                    .produces = {&good::material, 3, 60, &B::getMaterialProductBuff, &B::getMaterialOfflineMinutes, "Material"},
                    .pictures = {3, 6, 10, 14, 18}, .sound = "sel_gate"},
    warehouse      {.name = "Warehouse", .category = resource,
                    .stores = {"maxMaterial", &good::material, Counts::summed, "playerInfo.material.maxPoints", 50'000},
                    .pictures = {4, 7, 11, 15, 19}, .sound = "sel_gate"},
    barrack        {.name = "Barrack", .category = military,
                    .record = R"({"training":false,"trainingType":"","trainingAmount":0,"harvestTime":0,"maxUnitQuene":20})",
                    .pictures = {4, 7, 11, 15, 19}, .sound = "sel_barracks"},
    camp           {.name = "Camp", .category = military,
                    .stores = {"maxPopulation", &good::population, Counts::summed, "playerInfo.maxPopulation", 0, "playerInfo.rts.maxPopulation"},
                    .pictures = {5, 11, 15, 19}, .sound = "sel_barracks"},
    blackSuite     {.name = "BlackSuite", .category = military,
                    .record = R"({"training":false,"trainingAmount":0,"harvestTime":0,"currentAmount":0,"marching":false,)"
                              R"("marchUntil":0,"marchValue":0,"marchSpy":0,"maxUnitQuene":20})",
                    .stores = {"maxSpies", &good::population},
                    .pictures = {4, 7, 9}, .sound = "sel_fortress", .strip = Strip::spyMarch},
    cemetery       {.name = "Cemetery", .single = true, .category = military,
                    .record = R"({"summoning":false,"harvestTime":0,"summonUntil":0,"totalLoot":0})",
                    .pictures = {5, 10, 14, 18}, .sound = "sel_fortress"},
    foreignMinistry{.name = "ForeignMinistry", .single = true, .category = civilization,
                    .pictures = {7, 15}, .sound = "sel_cheer", .strip = Strip::brotherhood},
    intelligence   {.name = "Intelligence", .single = true, .category = military,
                    .pictures = {2, 4, 6, 8, 10}, .sound = "sel_drum", .strip = Strip::strategy};
// clang-format on

constexpr const BuildingKind* kAll[] = {&palace,          &evolutionLab, &bank, &treasury,   &factory,
                                        &warehouse,       &barrack,      &camp, &blackSuite, &cemetery,
                                        &foreignMinistry, &intelligence};

}  // namespace kind

// The list is kept by hand beside the rows: a new kind that is missing from kAll is found neither
// here nor by findBuildingKind.
std::span<const BuildingKind* const> allBuildingKinds() { return kind::kAll; }

// The name has to match exactly, capital included: "Bank" is found, "bank" is not. The caller has
// to be ready for nullptr.
const BuildingKind* findBuildingKind(std::string_view name) {
  auto found = std::ranges::find(kind::kAll, name, &BuildingKind::name);
  return found == std::end(kind::kAll) ? nullptr : *found;
}

std::string BuildingKind::key(std::string_view ending) const {
  std::string key(name);
  // Shifts a capital to its small letter, so a name must not be empty and has to begin with A to
  // Z. "ForeignMinistry" with "Lv" becomes "foreignMinistryLv", the field that BuffManager reads
  // among the player's buildings.
  key[0] = static_cast<char>(key[0] - 'A' + 'a');
  return key.append(ending);
}

FieldView BuildingKind::level(FieldView db, Value lv) const {
  // The server's table goes by the name with its capital, not by key().
  return byLevel(db["Buildings"][name], "lv", lv);
}

std::string BuildingKind::picture(Value lv) const {
  // Unused places in the array are 0 and must not count, or every level would seem to have passed
  // them. For the bank, with 6, 12 and 16, level 12 has passed two.
  auto later = std::ranges::count_if(pictures, [&](int first) { return first > 0 && lv >= first; });
  // The first picture has no entry of its own, hence the 1: a bank of level 5 shows "bank1", one
  // of level 12 "bank3". A kind needs one picture more than it has levels listed.
  return key(std::to_string(later + 1));
}
