/*
 * Works out the length of the day from date and latitude, and places it evenly around noon.
 * sunInfo writes the hours into the player's location, and dayOrNight compares them with the local
 * clock. Until sunInfo has found a latitude and set "allowLocation", the day counts as 6 to 18.
 */
#include "core/Daylight.h"

#include "engine/Platform.h"
#include "storage/Database.h"

namespace {

constexpr double kWholeTurn = 6.283185307179586, kDegree = kWholeTurn / 360;

// The part of a year since the spring equinox.
double partOfYear(const Clock::Date& now) {
  using namespace std::chrono;
  auto dayOf = [](int year, int month, int day) {
    return sys_days(std::chrono::year(year) / month / day).time_since_epoch().count();
  };
  double days = static_cast<double>(dayOf(now.year, now.month, now.day) - dayOf(now.year, 3, 21)) +
                (now.hour + now.minute / 60.) / 24;
  // Days before 21 March are negative and belong to the turn begun last year: 1 January, 79 days
  // before it in a common year, gives about 0.78.
  return days / 365 + (days < 0 ? 1 : 0);
}

// In hours.
double dayLength(double latitude, const Clock::Date& now) {
  double declination = std::asin(std::sin(partOfYear(now) * kWholeTurn) * std::sin(23.5 * kDegree));
  double reach = std::tan(declination) * std::tan(latitude * kDegree);
  // On the equator `reach` is 0 and the day has 12 hours. atan accepts any reach, so the result
  // stays between 0 and 24 even near the poles.
  return 2 * std::atan(reach) / kWholeTurn * 24 + 12;
}

}  // namespace

void sunInfo(DataEngine& i) {
  Field location = i.d.db["playerInfo"]["location"];
  if (!location["latitude"].IsNumber()) return;
  double latitude = static_cast<double>(location["latitude"].GetNumber()) / 100;
  double half = dayLength(latitude, i.platform.clock.local()) / 2;
  // The casts drop the fraction: half a day of 7.4 hours gives sunrise 4 and sunset 19.
  location["sunRise"] = static_cast<Value>(12 - half);
  location["sunSet"] = static_cast<Value>(12 + half);
  location["allowLocation"] = true;
}

bool dayOrNight(const DataEngine& i) {
  FieldView location = i.d.db["playerInfo"]["location"];
  Clock::Date now = i.platform.clock.local();
  double time = now.hour + now.minute / 60.;
  bool isKnown = location["allowLocation"].b();
  double rise = isKnown ? static_cast<double>(location["sunRise"].GetNumber()) : 6;
  double set = isKnown ? static_cast<double>(location["sunSet"].GetNumber()) : 18;
  // Both ends count as day: with sunset 18 it is still day at 18:00, and night at 18:01.
  return time >= rise && time <= set;
}
