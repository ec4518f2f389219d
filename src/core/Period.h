// What is counted by the day, or another while: a record of the player's data that counts for nothing when its
// time is over. The next entry begins it anew: reading writes nothing.
//
//   constexpr Period kBattles{.until = "nextReset", .fresh = R"({"usedStamina":0,"s1Rewarded":false})"};
//
//   Value used = kBattles.read(pvpData, now)["usedStamina"].GetNumber();
//   kBattles.enter(pvpData, now)["usedStamina"].IncNumber(10);
#pragma once

#include "datatree/BSONObject.h"

struct Period {
  static constexpr Value day = 23 * 3'600'000;  // shorter than a real one: who plays each evening begins anew

  std::string_view until;  // the field that tells when it is over
  std::string_view fresh;  // JSON text: what it begins with
  Value length = day;      // milliseconds

  // Nothing once it is over.
  FieldView read(FieldView record, Value now) const {
    return now < record[until].GetNumber() ? record : FieldView();
  }
  Field enter(Field record, Value now) const {
    if (read(record, now)) return record;
    record.Merge(BSONObject(fresh));
    record[until] = now + length;
    return record;
  }
};
