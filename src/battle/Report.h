// A report of a battle, as it is seen by the player: of one that he began, or of an attack on him. A small handle
// that looks its record up each time; once the record is gone, it is `false`.
//
//   for (const Report& report : i.battle.reports(Report::attacker)) ...  // the newest first
#pragma once

#include "battle/AttackMode.h"
#include "core/DataEngine.h"
#include "core/Units.h"

class Report {
 public:
  enum Side { attacker, defender };

  Report(DataEngine& i, Side side, std::string urid) : i_(&i), side_(side), urid_(std::move(urid)) {}

  const std::string& urid() const { return urid_; }
  Side side() const { return side_; }  // on which the player was
  FieldView record() const;
  explicit operator bool() const { return static_cast<bool>(record()); }
  friend bool operator==(const Report& a, const Report& b) {
    return a.urid_ == b.urid_ && a.side_ == b.side_;
  }

  // --- How it ended
  const AttackMode* mode() const;      // none: it was no battle, but a march of spies
  int stars() const;                   // of the attacker
  bool isWon() const;                  // by the player
  std::optional<Value> honor() const;  // his; some battles are not about it
  Value age() const;                   // milliseconds

  // --- Who the other one is
  std::string sentence() const;       // the key of what is told; "[1]" in it is his name
  std::string name(Side side) const;  // of who fought there
  std::string opponent() const { return name(side_ == attacker ? defender : attacker); }
  FieldView opponentInfo() const;  // "nation", "brotherhoodName" and what else others may know

  // --- What it brought, or took
  struct Loot : Lot {
    Value bonus = 0;  // on top of `amount`
    Value lost = 0;   // of both: his store was full
  };
  std::vector<Loot> loot() const;  // resources
  std::vector<Lot> finds() const;  // scrolls and items
  std::vector<Lot> lost() const;   // what found no room

  // --- The armies, with the six types in their order, and borrowed units at the end
  struct Troops {
    std::string type;
    bool isBorrowed = false;
    Value unitPhase = 1, star = 0, own = 0, lost = 0;
    Value atkBuff = 0, healthBuff = 0;  // in percent
  };
  std::vector<Troops> army(Side side) const;  // the attacker's, or the defender's
  Value councilBuff() const;                  // the attacker's, in percent; 0 where it isn't told

  // --- What can be done about it
  bool canRevenge() const;
  Refusal revenge() const;  // looks for the attacker
  void seen() const;        // its row is
  void remove() const;      // thrown away

 private:
  std::string_view list() const { return side_ == attacker ? "attackReports" : "defenseReports"; }

  DataEngine* i_;
  Side side_;
  std::string urid_;
};
