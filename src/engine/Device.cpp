/*
 * Reduces a locale name to the short language code that `language()` gives, and lets SDL open web
 * addresses. Without a given language, the constructor asks the environment first and then SDL.
 */
#include "engine/Device.h"

#include <SDL_locale.h>
#include <SDL_misc.h>
#include <SDL_stdinc.h>

#include "engine/Owned.h"

namespace {

std::string systemLocale() {
  // By POSIX rules LC_ALL overrides the other two, so it comes first; an empty variable counts as
  // unset.
  for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    if (const char* value = std::getenv(name); value && *value) return value;
  }
  Owned<SDL_Locale, SDL_free> locales(SDL_GetPreferredLocales());
  if (!locales || !locales->language) return {};
  return std::string(locales->language) + '_' + (locales->country ? locales->country : "");
}

}  // namespace

Device::Device(std::string language)
    : browse([](const std::string& address) { SDL_OpenURL(address.c_str()); }),
      language_(languageOf(language.empty() ? systemLocale() : language)) {}

std::string Device::languageOf(std::string_view locale) {
  std::string name(locale.substr(0, locale.find_first_of(".@")));
  for (char& c : name) c = c == '_' ? '-' : static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
  std::string language = name.substr(0, name.find('-'));
  if (language == "zh") {
    // "zh_Hant_HK" is "zh-hant-hk" by now and matches "-hant"; "zh_SG" matches none of them and
    // gives "zh-CN".
    for (const char* traditional : {"hant", "tw", "hk", "mo"}) {
      if (name.find(std::string("-") + traditional) != std::string::npos) return "zh-TW";
    }
    return "zh-CN";
  }
  return language.size() == 2 || language.size() == 3 ? language : "en";  // "C" and "POSIX" too
}
