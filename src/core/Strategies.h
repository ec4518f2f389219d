// The ten strategies. Research makes them stronger, and the player's brotherhood does; in a battle each helps
// his army or harms the enemy's.
#pragma once

#include "core/ArmyBuffs.h"
#include "datatree/Field.h"

// One factor of an army. It grows for who has the bonus, or shrinks for his enemy.
struct BuffChange {
  float ArmyBuffs::*buff = nullptr;
  enum Whose { own, enemy } whose = own;
};

// The name is also the strategy's key in records and tables, its picture, and, with "Name" and "Desc", its texts.
struct Strategy {
  std::string_view name;
  std::string_view brotherhoodBuff;  // the number of the one that makes it stronger
  BuffChange changes;
};

inline constexpr std::array<Strategy, 10> kStrategies{{
    {"WaterBait", "2", {&ArmyBuffs::morale}},
    {"WaterFlank", "4", {&ArmyBuffs::morale, BuffChange::enemy}},
    {"FireHumanwave", "6", {&ArmyBuffs::united}},
    {"FireStorm", "7", {&ArmyBuffs::united, BuffChange::enemy}},
    {"WindBlitz", "8", {&ArmyBuffs::atkSpeed}},
    {"WindMiss", "9", {&ArmyBuffs::miss}},
    {"AirDeception", "10", {&ArmyBuffs::atk}},
    {"AirDistraction", "11", {&ArmyBuffs::atk, BuffChange::enemy}},
    {"EarthAmbush", "12", {&ArmyBuffs::armor, BuffChange::enemy}},
    {"EarthCover", "13", {&ArmyBuffs::armor}},
}};

const Strategy* findStrategy(std::string_view name);  // none: there is no such strategy

// What the next step of its research costs, and how long it takes. Nothing: there is none.
FieldView nextStrategyStep(FieldView db, std::string_view name);

// The percentage by which a strategy changes its factor. A battle counts whole ones.
float strategyEffect(Value strength);
