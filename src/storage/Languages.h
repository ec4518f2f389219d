// The nine languages of the game. Another one needs texts, too: scripts/texts.mjs begins with their order.
#pragma once

#include "std.h"

// How a language writes 1,234.5, 10%, and one thing after another.
struct Signs {
  std::string_view thousands = ",", decimals = ".", percent = "%", comma = ", ";
};

struct Language {
  std::string_view code;         // as the server and the player's data write it
  std::string_view name;         // what its speakers call it
  std::string_view device;       // what the device calls it
  std::string_view translation;  // what the translation service calls it
  std::string_view version;      // in "lngVersions": which texts the player has
  std::string_view data;         // in an answer of the server: new texts
  Signs signs = {};
  bool fromRight = false;  // it is read from there
};

inline constexpr std::array<Language, 9> kLanguages{{
    {"CN", "简体中文", "zh-CN", "zh-CHS", "CNVersion", "CNData", {.comma = "，"}},
    {"TW", "繁體中文", "zh-TW", "zh-CHT", "TWVersion", "TWData", {.comma = "，"}},
    {"JP", "日本語", "ja", "ja", "JPVersion", "JPData", {.comma = "、"}},
    {"EN", "English", "en", "en", "ENVersion", "ENData"},
    {"DE", "Deutsch", "de", "de", "DEVersion", "DEData", {".", ",", "\u00a0%"}},
    {"FR", "Français", "fr", "fr", "FRVersion", "FRData", {"\u00a0", ",", "\u00a0%"}},
    {"ES", "Español", "es", "es", "ESVersion", "ESData", {".", ",", "\u00a0%"}},
    {"RU", "Русский", "ru", "ru", "RUVersion", "RUData", {"\u00a0", ",", "%"}},
    {"AR", "العربية", "ar", "ar", "ARVersion", "ARData", {.comma = "، "}, true},
}};

// The language of a code; nothing for a code that the game does not know.
constexpr const Language* findLanguage(std::string_view code) {
  for (const Language& language : kLanguages)
    if (language.code == code) return &language;
  return nullptr;
}

// The game's code for the device's language; English for all that the game does not speak.
constexpr std::string_view languageOfDevice(std::string_view device) {
  for (const Language& language : kLanguages)
    if (language.device == device) return language.code;
  return "EN";
}
