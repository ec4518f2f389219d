/*
 * Checks how the name of a locale becomes a language code, with Chinese split by script or region,
 * and that changes of focus and pause are told once.
 */
#include "engine/Device.h"

#include <gtest/gtest.h>

namespace {

TEST(Device, KnowsTheLanguageOfALocale) {
  for (auto [locale, language] : std::map<std::string, std::string>{
           {"de_AT.UTF-8", "de"},
           {"de", "de"},
           {"sr_RS@latin", "sr"},
           {"zh_CN.UTF-8", "zh-CN"},
           {"zh", "zh-CN"},
           {"zh_TW", "zh-TW"},
           {"zh-Hant-HK", "zh-TW"},
           {"zh_Hans_SG", "zh-CN"},
           {"zh_HK.UTF-8", "zh-TW"},
           {"C", "en"},
           {"C.UTF-8", "en"},
           {"POSIX", "en"},
           {"", "en"},
           {"AR", "ar"},
       }) {
    EXPECT_EQ(Device::languageOf(locale), language) << locale;
  }
  // The variable holds for the whole process, so it is taken away again below. A language given to
  // the constructor wins over it.
  setenv("LC_ALL", "ru_RU.UTF-8", 1);
  EXPECT_EQ(Device().language(), "ru");
  EXPECT_EQ(Device("zh-TW").language(), "zh-TW");
  unsetenv("LC_ALL");
}

TEST(Device, TellsOfChangesOnly) {
  Device device;
  std::string heard;
  device.onFocus = [&](bool on) { heard += on ? "F" : "f"; };
  device.onPause = [&](bool on) { heard += on ? "P" : "p"; };
  // The first true is silent because a device starts with the focus.
  for (bool on : {true, false, false}) device.setFocused(on);
  for (bool on : {true, true, false}) device.setPaused(on);
  device.setFocused(true);
  EXPECT_EQ(heard, "fPpF");
}

}  // namespace
