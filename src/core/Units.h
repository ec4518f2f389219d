// The army: six types, and for each type a line of ever better units, its phases.
//
//   for (std::string_view type : kUnitTypes) sent += i.d.db["units"][type]["own"].GetNumber();
#pragma once

#include "datatree/XSONObject.h"

class Log;

inline constexpr std::array<std::string_view, 6> kUnitTypes{"lightInfantry", "heavyInfantry", "cavalry",
                                                            "longRange",     "airForce",      "navy"};

// One thing for each type, by the type's name or its place among the types.
template <class T>
struct PerUnit : std::array<T, kUnitTypes.size()> {
  using std::array<T, kUnitTypes.size()>::operator[];
  T& operator[](std::string_view type) {
    auto found = std::ranges::find(kUnitTypes, type);
    if (found == kUnitTypes.end()) throw std::out_of_range("no unit type: " + std::string(type));
    return (*this)[static_cast<size_t>(found - kUnitTypes.begin())];
  }
};

// The name is also the unit's key in the table "Units", its text and its picture.
struct Unit {
  std::string_view type;
  int phase;  // 0 is that of a type that is still locked
  std::string_view name;
};

inline constexpr std::array<Unit, 22> kUnits{{
    {"lightInfantry", 1, "Archer"},
    {"lightInfantry", 2, "Crossbowman"},
    {"lightInfantry", 3, "Longbowman"},
    {"lightInfantry", 4, "Arquebusier"},
    {"lightInfantry", 5, "Musketman"},
    {"lightInfantry", 6, "Rifleman"},
    {"lightInfantry", 7, "ModernLight"},
    {"heavyInfantry", 1, "Swordsman"},
    {"heavyInfantry", 2, "Spearman"},
    {"heavyInfantry", 3, "Pikeman"},
    {"heavyInfantry", 4, "Grenadier"},
    {"heavyInfantry", 5, "MachineGunner"},
    {"heavyInfantry", 6, "ModernHeavy"},
    {"cavalry", 1, "Chariot"},
    {"cavalry", 2, "Horseman"},
    {"cavalry", 3, "Tank"},
    {"longRange", 1, "Catapult"},
    {"longRange", 2, "Artillery"},
    {"airForce", 1, "AirForce"},
    {"navy", 1, "Galley"},
    {"navy", 2, "Warship"},
    {"navy", 3, "Battleship"},
}};

const Unit* findUnit(std::string_view type, Value phase);  // none: the type has no such phase
const Unit* findUnit(std::string_view name);               // also with blanks in it, as people write it

// How much room one takes, by the table "Units". 0: there is no such unit.
Value unitPopulation(FieldView tables, std::string_view type, Value phase);

// The level of a barrack that brings the first unit of a type, by the table of its levels. 0: none does.
Value unlockLevel(FieldView barracks, std::string_view type);

// Units that a brotherhood lends to a player come on top of his own, and take a part of his city's room. Below 0:
// he has more of them than he may.
Value borrowedPopulation(FieldView player, FieldView tables);
Value borrowRoom(FieldView player, FieldView tables);

class Units {
 public:
  Units(XSONObject& db, Log& log) : db_(db), log_(log) {}

  // Whether its type has got as far as to that unit, or further.
  bool isUnitUnlocked(std::string_view unit) const;

  // Empty where the type has no such phase; but the heavy infantry is there from the start.
  std::string_view getUnitNameByTypePhase(std::string_view type, Value phase) const;
  std::string_view getCurrentUnitNameByType(std::string_view type) const;

  Value getUnlockLevel(std::string_view type) const;  // of the player's barrack

  // How much of the city's room one unit takes.
  Value getUnitPopulationByTypePhase(std::string_view type, Value phase) const;
  Value getCurrentUnitPopulationByType(std::string_view type) const;

  Value populationOf(FieldView army) const;  // of what it owns of the player's types

  Value getBroBorrowedPopulation() const { return borrowedPopulation(db_, db_); }
  Value getMaxBorrowPopulation() const { return borrowRoom(db_, db_); }

  // The unit that stands for an army on the map: the one that takes most room. None: it has no units.
  const Unit* getLargestUnit(FieldView army) const;

  Value updateCurrentPopulation();  // counts the player's units anew
  // Each type has the power, and the stars, that scrolls have given to its unit of now.
  void updatePower();
  // What the largest army is worth that the city has room for, with equally many of each type.
  Value calcMilitaryPower() const;

 private:
  XSONObject& db_;
  Log& log_;
};
