// The reports that a player keeps: "attackReports" of his own attacks, "defenseReports" of those on him. In both
// the newest stands last.
#pragma once

#include "core/Good.h"
#include "datatree/Field.h"

inline constexpr Value kMostAttackReports = 5, kMostDefenseReports = 20;

// Nothing: there is none with that `urid`.
template <class F>
F findReport(F reports, std::string_view urid) {
  for (F report : reports)
    if (report["urid"] == urid) return report;
  return {};
}

// Puts an attack on the player behind the others, in place of one with the same `urid`. Of too many the oldest go.
void fileDefenseReport(Field battles, FieldView report);

// Puts a report of his own attack there, unless it has been there before. What another device has paid for and counted
// is not counted again.
void fileAttackReport(Field player, FieldView report);
// Is among the "handledMessages" of whoever has paid for this battle.
std::string paidKey(FieldView report);

// Of what it brought this found no room in his stores.
void noteLost(Field report, const std::vector<Lot>& lost);

// Whether a server brings it until it is settled. Others in a server's data are its own copies, and count no more.
inline bool isBrought(FieldView report) { return report.HasField("syncKey"); }

// Those that are on his device alone go over into the data that the server sends of the same player: the settled ones,
// and those that nobody would bring him again.
void keepAttackReports(FieldView from, Field player);
