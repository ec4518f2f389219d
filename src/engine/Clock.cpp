/*
 * Tells a game's time: advance() adds up the frames, while utc() asks the system's clock unless a
 * held time stands in for it. local() builds on utc(), so a held clock moves the date as well.
 */
#include "engine/Clock.h"

#include <ctime>

int64_t Clock::utc() const {
  if (double held = held_; held >= 0) return std::llround(held);
  auto now = std::chrono::system_clock::now().time_since_epoch();
  return std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
}

Clock::Date Clock::local() const {
  using namespace std::chrono;
  // Rounds down, not towards zero, so that moments before 1970 fall into the right second too.
  sys_seconds now{floor<std::chrono::seconds>(milliseconds(utc()))};
  if (zone_) {
    now += minutes(*zone_);
  } else {
    std::time_t time = now.time_since_epoch().count();
    std::tm parts{};
    localtime_r(&time, &parts);
    // From here `now` counts local time, so days break at local midnight: 23:30 UTC with a zone of
    // 120 is 01:30 on the next day.
    now += std::chrono::seconds(parts.tm_gmtoff);
  }
  auto day = floor<days>(now);
  year_month_day date(day);
  hh_mm_ss time(now - day);
  auto number = [](auto part) { return static_cast<int>(part.count()); };
  return {int(date.year()),
          static_cast<int>(unsigned(date.month())),
          static_cast<int>(unsigned(date.day())),
          number(time.hours()),
          number(time.minutes()),
          number(time.seconds())};
}

void Clock::advance(double dt) {
  // Put this way round, the test also turns away NaN, which would otherwise stay in the sum.
  if (!(dt > 0)) return;
  seconds_ = seconds_ + dt;
  if (double held = held_; held >= 0) held_ = held + dt * 1000;
}
