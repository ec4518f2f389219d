// The time of one game. Frames move it, so that everything
// in a frame sees the same moment. Any thread may ask.
#pragma once

#include "std.h"

class Clock {
 public:
  double seconds() const { return seconds_; }  // since the start
  int64_t utc() const;                         // milliseconds since 1970

  struct Date {
    int year, month, day, hour, minute, second;
    friend bool operator==(const Date&, const Date&) = default;
  };
  Date local() const;  // where the player is

  void advance(double dt);  // once a frame, with the seconds since the last one

  // For tests. A held clock goes on by `advance` only, and can be set again at any time.
  void hold(int64_t utc) { held_ = static_cast<double>(utc); }
  bool held() const { return held_ >= 0; }
  void setZone(int minutesEast) { zone_ = minutesEast; }  // in place of the device's

  float scale = 1;  // how fast animations run; nothing else heeds it

 private:
  std::atomic<double> seconds_ = 0;
  std::atomic<double> held_ = -1;  // milliseconds since 1970; below 0 the system's clock holds
  std::optional<int> zone_;
};
