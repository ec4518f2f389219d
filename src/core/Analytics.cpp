/*
 * Turns what happens in the game into records for a sink, which may be absent. event() only queues
 * its record and frame() passes one on per call, while initAnalysis() and applicationState() go to
 * the sink at once, past the queue. setProperty() and applicationState() do nothing until
 * initAnalysis() has told the sink who plays.
 */
#include "core/Analytics.h"

#include "engine/Platform.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

void AnalyticsFile::identify(std::string_view uuid, FieldView properties) {
  // std::endl flushes, so the line has left the program's buffer even if the game ends right after
  // it.
  out_ << "player " << uuid << ' ' << properties.Print() << std::endl;
}

void AnalyticsFile::send(std::string_view name, FieldView properties) {
  out_ << name << ' ' << properties.Print() << std::endl;
}

void Analytics::event(std::string_view category, std::string_view action, std::string_view label,
                      Value value) {
  // Keeps queue_ empty without a sink, so frame() never gets as far as the null pointer.
  if (!sink_) return;
  auto filled = [](std::string_view text) { return text.empty() ? "0" : text; };
  queue_.push_back({{"eventCategory", filled(category)},
                    {"eventAction", filled(action)},
                    {"eventLabel", filled(label)},
                    {"value", value}});
}

void Analytics::setProperty(std::string_view name, Value value) {
  if (sink_ && inited_) sink_->identify(i_.d.uuid, BSONObject{{name, value}});
}

void Analytics::initAnalysis() {
  if (inited_ || !sink_) return;
  FieldView playerInfo = i_.d.db["playerInfo"];
  BSONObject properties{{"sysLng", languageOfDevice(i_.platform.device.language())},
                        {"createDate", getDateKey(playerInfo["createTime"].GetNumber())}};
  // A language that was never chosen is left out, not sent as an empty text.
  if (FieldView preferLng = playerInfo["preferLng"]; !preferLng.str().empty())
    properties["preferLng"] = preferLng;
  sink_->identify(i_.d.uuid, properties);
  inited_ = true;
  send(BSONObject{{"eventCategory", "INIT2"}, {"eventAction", "0"}, {"eventLabel", "0"}, {"value", 0}});
}

void Analytics::applicationState(std::string_view name) {
  if (inited_)
    send(BSONObject{{"eventCategory", name}, {"eventAction", "0"}, {"eventLabel", "0"}, {"value", 0}});
}

void Analytics::frame() {
  if (queue_.empty()) return;
  BSONObject record = std::move(queue_.front());
  queue_.pop_front();  // first: one that can't be sent holds up nothing
  send(record);
}

void Analytics::send(FieldView record) { sink_->send(record["eventCategory"].text(), record); }

std::string getDateKey(Value milliseconds) {
  using namespace std::chrono;
  // floor goes to the earlier day before 1970 too: 86400000 gives "19700102", and -1 gives
  // "19691231".
  year_month_day day{
      floor<days>(sys_time<std::chrono::milliseconds>(std::chrono::milliseconds(milliseconds)))};
  std::array<char, 16> text{};
  std::snprintf(text.data(), text.size(), "%04d%02u%02u", static_cast<int>(day.year()),
                static_cast<unsigned>(day.month()), static_cast<unsigned>(day.day()));
  return text.data();
}
