// What players do, for the people who run the game. Events wait in a queue, and one leaves each frame.
#pragma once

#include "core/DataEngine.h"
#include "datatree/BSONObject.h"

// Where events go.
class AnalyticsSink {
 public:
  virtual ~AnalyticsSink() = default;
  virtual void identify(std::string_view uuid, FieldView properties) = 0;
  virtual void send(std::string_view name, FieldView properties) = 0;
};

// Writes a line for each event to a file.
class AnalyticsFile : public AnalyticsSink {
 public:
  explicit AnalyticsFile(const std::filesystem::path& file) : out_(file, std::ios::app) {}
  void identify(std::string_view uuid, FieldView properties) override;
  void send(std::string_view name, FieldView properties) override;

 private:
  std::ofstream out_;
};

class Analytics {
 public:
  // Without a sink events are dropped.
  Analytics(DataEngine& i, std::unique_ptr<AnalyticsSink> sink) : i_(i), sink_(std::move(sink)) {}

  void event(std::string_view category, std::string_view action, std::string_view label, Value value);
  void exception(std::string_view description, bool isFatal) { event("EXCEPTION", description, "", isFatal); }
  void setProperty(std::string_view name, Value value);

  void initAnalysis();                          // tells once who plays
  bool knowsPlayer() const { return inited_; }  // never without a sink
  void frame();
  void applicationState(std::string_view name);  // "OnApplicationFocus", "OnApplicationPause"

 private:
  void send(FieldView record);

  DataEngine& i_;
  std::unique_ptr<AnalyticsSink> sink_;
  std::deque<BSONObject> queue_;
  bool inited_ = false;
};

// The day of a moment, as in "20261231"; no time zone.
std::string getDateKey(Value milliseconds);
