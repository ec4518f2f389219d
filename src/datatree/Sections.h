// The sections of the player's data: the members of its root.
#pragma once

#include <array>
#include <string_view>

struct Section {
  std::string_view name;
  std::string_view file;  // the name of its files, without the ending
  bool playerData = true;
  bool markedByChanges = true;  // the server's tables and the lists of cities are marked by name only
};

inline constexpr std::array<Section, 28> kSections{{
    {"playerInfo", "pi"},
    {"interact", "in"},
    {"units", "un"},
    {"bet", "be"},
    {"scrolls", "sc"},
    {"brotherhood", "br"},
    {"campaigns", "ca"},
    {"tasks", "ta"},
    {"strategies", "st"},
    {"citiesCache", "ci", true, false},
    {"intel", "il"},
    {"compoundScrolls", "co"},
    {"missions", "mi"},
    {"gameSettings", "ga"},
    {"buildings", "bu"},
    {"councils", "cu"},
    {"battles", "ba"},
    {"items", "it"},
    {"buff", "bf"},
    {"civilizations", "cv"},
    {"Strategies", "Str", false, false},
    {"CompoundScrolls", "Com", false, false},
    {"Civilizations", "Civ", false, false},
    {"Tasks", "Tas", false, false},
    {"Units", "Uni", false, false},
    {"Campaigns", "Cam", false, false},
    {"Scrolls", "Scr", false, false},
    {"Buildings", "Bui", false, false},
}};
