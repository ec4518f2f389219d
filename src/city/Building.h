// One building of the player's city: what it is, and what can be done with it. A small handle that looks its
// record up each time, so it may be kept; once the record is gone, it is `false`.
//
//   Building bank = i.city["3"];
//   if (Refusal why = bank.upgrade()) show(why);
#pragma once

#include "core/BuildingKind.h"
#include "core/Cost.h"
#include "core/DataEngine.h"
#include "core/Refusal.h"
#include "core/TimedWork.h"

class Building {
 public:
  Building(DataEngine& i, std::string id) : i_(i), id_(std::move(id)) {}

  static constexpr TimedWork kUpgrade{.changed = &SyncMarks::setBuilding};

  const std::string& id() const { return id_; }
  explicit operator bool() const { return !kind().name.empty(); }
  friend bool operator==(const Building& a, const Building& b) { return a.id_ == b.id_; }

  const BuildingKind& kind() const;  // one without a name if there is no such building
  FieldView record() const;
  Value lv() const;                 // 0: it is being built for the first time
  FieldView level(Value lv) const;  // a row of the server's table; nothing: there is no such level
  int lastLevel() const;
  bool isUpgrading() const;  // or being built

  // --- What is seen of it
  Point at() const;              // its middle, on the ground
  std::string title() const;     // "Bank Lv. 6"
  std::string picture() const;   // while it is being upgraded, that of the next level
  Value upgradeLeft() const;     // milliseconds
  float upgradeProcess() const;  // 0..1

  // The strip over it: a text and, if something runs, the time that is left behind it.
  struct Strip {
    std::string text;
    Value left = 0;     // milliseconds; 0: nothing runs
    float process = 0;  // 0..1
  };
  std::optional<Strip> strip() const;  // most kinds have none

  // --- What its level gives
  Value hourly() const;      // what it makes in an hour by itself,
  Value production() const;  // and with a running boost
  Value storage() const;     // how much more the player can keep
  // 0..1, of what the highest level has in that field of the table.
  float share(std::string_view field) const;

  // --- Changing it
  Refusal whyNotUpgrade() const;
  Refusal upgrade();
  bool isDue() const;    // what is being built is ready
  void complete();       // it reaches the next level
  void reach(Value lv);  // it reaches this one at once; what was under way is dropped
  bool move(Point to);   // false: it can't stand there
  void remove();

 protected:
  Field change();  // its record

  DataEngine& i_;

 private:
  std::string id_;
};
