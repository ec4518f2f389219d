// Work that takes time, such as an upgrade: the fields of a record that say whether it is under way and until
// when, and what is marked when that changes. A start and a finish do all of it.
//
//   constexpr TimedWork kResearch{.changed = &SyncMarks::setStrategy};
//
//   i.goods.spend(cost, "research", [&] { kResearch.start(i, i.d.db["strategies"][name], seconds); });
//   if (kResearch.finish(i, strategy)) strategy["raw"].IncNumber(step);
#pragma once

#include "core/DataEngine.h"
#include "core/SyncMarks.h"

struct TimedWork {
  std::string_view running = "upgrading", until = "upgradeUntil";
  void (SyncMarks::*changed)() = nullptr;  // none: the record is marked by itself

  bool isRunning(FieldView record) const { return record[running].b() && record[until] != 0; }
  Value left(const DataEngine& i, FieldView record) const;  // milliseconds; 0: none runs, or it is due
  float process(const DataEngine& i, FieldView record, Value seconds) const;  // 0..1, of so long a work

  void start(DataEngine& i, Field record, Value seconds) const;
  void startUntil(DataEngine& i, Field record, Value time) const;
  // It has come to its end: it runs no more, and who asked gives what it brings.
  bool finish(DataEngine& i, Field record) const;
  bool isDue(const DataEngine& i, FieldView record) const {
    return isRunning(record) && left(i, record) == 0;
  }
  void stop(DataEngine& i, Field record) const;

 private:
  void set(DataEngine& i, Field record, bool isOn, Value time) const;
};

// What more than one folder looks at: a bank's print, and the research of a strategy.
inline constexpr TimedWork kMoneyPrint{"printing", "harvestTime", &SyncMarks::setBuilding};
inline constexpr TimedWork kResearch{.changed = &SyncMarks::setStrategy};
