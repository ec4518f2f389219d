/*
 * Keeps a timed work in two fields of a record, a switch and an end in server time. Starts and
 * stops both go through set(), so a change of the record and its mark for the upload stay
 * together.
 */
#include "core/TimedWork.h"

#include "core/Sync.h"
#include "storage/Database.h"

Value TimedWork::left(const DataEngine& i, FieldView record) const {
  return isRunning(record) ? std::max<Value>(0, record[until].GetNumber() - i.d.serverTime) : 0;
}

// With 30 of 120 seconds left it gives 0.75. Where nothing runs, nothing is left, and it gives 1.
float TimedWork::process(const DataEngine& i, FieldView record, Value seconds) const {
  auto whole = static_cast<float>(safeMultiply(seconds, kSecond));
  return clamp01(1 - safeDivide(static_cast<float>(left(i, record)), whole));
}

void TimedWork::start(DataEngine& i, Field record, Value seconds) const {
  startUntil(i, record, safeAdd(i.d.serverTime, safeMultiply(seconds, kSecond)));
}

void TimedWork::startUntil(DataEngine& i, Field record, Value time) const { set(i, record, true, time); }

bool TimedWork::finish(DataEngine& i, Field record) const {
  // stop() clears both fields, so a second call returns false and the gain isn't given twice.
  if (!isDue(i, record)) return false;
  stop(i, record);
  return true;
}

void TimedWork::stop(DataEngine& i, Field record) const { set(i, record, false, 0); }

void TimedWork::set(DataEngine& i, Field record, bool isOn, Value time) const {
  record[running] = isOn;
  record[until] = time;
  changed ? (i.sync.*changed)() : i.sync.setPath(record.path());
}
