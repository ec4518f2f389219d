/*
 * Derives the server's time from the machine's clock plus a lead that never shrinks. The lead and
 * the last time told are kept in the store, at most about once a minute unless the time is moved,
 * and are read back at the start.
 */
#include "server/GameTime.h"

#include <ctime>
#include <iomanip>

#include "server/Store.h"

namespace {
constexpr std::string_view kTime = "time";
constexpr Value kKeepEvery = kMinute;
}  // namespace

GameTime::GameTime(Store& store, Machine machine) : store_(store), machine_(std::move(machine)) {
  FieldView record = store_.read(kTime);
  ahead_ = record["ahead"].GetNumber();
  last_ = kept_ = record["last"].GetNumber();
}

int64_t GameTime::now() {
  int64_t machine = machine_();
  // If 1000 was told last and the machine now says 400, the lead grows to 600 and the answer is
  // 1000 again; at 500 it is 1100.
  ahead_ = std::max(ahead_, last_ - machine);
  last_ = machine + ahead_;
  if (last_ - kept_ >= kKeepEvery) keep();
  return last_;
}

void GameTime::move(int64_t forwards) {
  // A negative step counts as 0, as time must not go back.
  ahead_ += std::max<int64_t>(0, forwards);
  now();
  keep();
}

void GameTime::keep() {
  Field record = store_.change(kTime);
  record["ahead"] = ahead_;
  record["last"] = kept_ = last_;
}

std::string GameTime::text() {
  auto seconds = static_cast<std::time_t>(now() / kSecond);
  std::tm parts{};
  localtime_r(&seconds, &parts);
  std::ostringstream text;
  text << std::put_time(&parts, "%F %T");
  return text.str();
}
