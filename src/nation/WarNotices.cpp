/*
 * Broadcasts the wars that are just beginning, first for the capital of the player's nation, then
 * for the special cities of the settings. WarNews calls it after the first successful answer of a
 * start, when the city records are there.
 */
#include "nation/WarNotices.h"

#include "core/Cities.h"
#include "core/Format.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

namespace {

bool beginsNow(const DataEngine& i, std::string_view city) {
  FieldView record = i.cities.cityXSON()[city];
  // Holds up to a minute before the begin as well as a minute after it.
  return record && std::abs(record["pu2"].GetNumber() - i.d.serverTime) <= kMinute;
}

// On the dark strip.
std::string getLightRedText(const std::string& text) { return "<color=#FF8672>" + text + "</color>"; }

void announce(DataEngine& i, const std::string& city, std::string_view key, bool isMine, bool isGlobal) {
  if (!beginsNow(i, city)) return;
  std::string name = i.cities.getCityName(i.lng, city);
  std::string text = i.lng.getText(key, {isMine ? getLightGreenText(name) : getLightRedText(name)});
  i.shell.broadcast((isGlobal ? i.lng.getText("GlobalBroadcast") : "") + text, city + "Start");
}

}  // namespace

void announceWars(DataEngine& i) {
  constexpr std::array<std::string_view, 3> kToldToAll{"CN", "JP", "TW"};
  std::string nation = i.d.db["playerInfo"]["nation"].str(),
              capital = FieldView(i.cities.countryCapitalMap)[nation].str();
  // For these nations the war for the capital carries the prefix of a global broadcast, as special
  // cities do.
  announce(i, capital, "CityDefendNotification", true, std::ranges::count(kToldToAll, nation) > 0);
  for (auto [city, one] : i.d.db["gameSettings"]["worldWarSettings"]["specialCityList"])
    if (city != capital) announce(i, city, "CityInvadeNotification", false, true);
}
