// The nine languages of the game.
#pragma once

#include "std.h"

struct Language {
  std::string_view code;    // as the server and the player's data write it
  std::string_view name;    // what its speakers call it
  std::string_view device;  // what the device calls it
};

inline constexpr std::array<Language, 9> kLanguages{{
    {"CN", "简体中文", "zh-CN"},
    {"TW", "繁體中文", "zh-TW"},
    {"JP", "日本語", "ja"},
    {"EN", "English", "en"},
    {"DE", "Deutsch", "de"},
    {"FR", "Français", "fr"},
    {"ES", "Español", "es"},
    {"RU", "Русский", "ru"},
    {"AR", "العربية", "ar"},
}};

// The game's code for the device's language; English for all that the game does not speak.
constexpr std::string_view languageOfDevice(std::string_view device) {
  for (const Language& language : kLanguages)
    if (language.device == device) return language.code;
  return "EN";
}
