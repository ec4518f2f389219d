// The twelve kinds of buildings, a row for each: what the game itself knows of a kind. How long, how much and
// how many is in the server's table "Buildings".
//
//   for (const BuildingKind* kind : allBuildingKinds())
//     left += i.city.allowance(*kind) - i.city.count(*kind);
#pragma once

#include "core/Good.h"
#include "engine/Geometry.h"

class BuffManager;

struct BuildingKind {
  enum class Category { civilization, resource, military };
  // What stands over a building besides its upgrade.
  enum class Strip { none, printing, spyMarch, strategy, civilization, brotherhood };

  // What a level needs the player to have reached: a field of the level's row, and a good that is a level.
  struct Gate {
    std::string_view field = "unlockPalaceLv";
    const Good* good = &good::palaceLevel;
  };

  struct Production {
    const Good* good = nullptr;  // none: it produces nothing
    int interval = 0;            // seconds between two payments
    int unit = 0;                // seconds in which a building makes the "auto" of its level
    float (BuffManager::*bonus)() const = nullptr;
    // How many units an absence pays.
    Value (BuffManager::*away)(Value offline, Value online) const = nullptr;
    std::string_view event = {};
  };

  // How much the player can keep of something.
  struct Storage {
    enum class Counts {
      nothing,
      summed,  // all buildings of the kind together, on top of what everybody has
      own,     // the level of the one building
    };
    std::string_view field = {};  // of the level's row; none: it stores nothing
    const Good* good = nullptr;
    Counts counts = Counts::nothing;
    std::string_view path = {};  // where it lies in the player's data,
    Value base = 0;
    std::string_view copy = {};  // and where else, if that is there
  };

  // As in records and tables; the key of its text, and with "Desc" and "Upgrade" of two more.
  std::string_view name = {};
  bool single = false;  // never more than one, whatever the palace allows
  Category category = Category::civilization;
  Gate gate = {};
  std::string_view record = {};  // JSON text of what a new record holds besides the fields that all have
  Production produces = {};
  Storage stores = {};
  std::array<int, 5> pictures = {};  // the levels at which the second picture, the third ... begins
  Size box = {190, 110};             // on the ground
  std::string_view sound = {};       // of a press
  Strip strip = Strip::none;

  std::string key(std::string_view ending = {}) const;  // "bank", "bankNr", "bankLv"
  std::string picture(Value lv) const;                  // "bank2"
  FieldView level(FieldView db, Value lv) const;  // its row of the server's table; nothing: there is none

  friend bool operator==(const BuildingKind& a, const BuildingKind& b) { return &a == &b; }
};

namespace kind {
extern const BuildingKind palace, evolutionLab, bank, treasury, factory, warehouse, barrack, camp, blackSuite,
    cemetery, foreignMinistry, intelligence;
}  // namespace kind

std::span<const BuildingKind* const> allBuildingKinds();
const BuildingKind* findBuildingKind(std::string_view name);  // none: there is no such kind
