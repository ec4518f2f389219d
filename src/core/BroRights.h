// Who may do what in a brotherhood, over its record. Panels, rules and the server ask this one table.
//
//   if (Refusal why = whyNot(bro::kick, i.d.db["brotherhood"], i.d.uuid, targetID)) ...
#pragma once

#include "core/Refusal.h"

enum class BroRank { stranger, member, officer, president };
BroRank broRank(FieldView brotherhood, std::string_view uuid);

struct BroRight {
  enum Whom { nobody, himself, others };  // whom it concerns

  std::string_view name;
  BroRank from;  // who has at least this rank
  Whom whom = nobody;
  std::array<bool, 3> on = {true, true, true};  // those who are members, officers, president
  bool needsOfficer = false;                    // a president has to be an officer as well
  bool inWar = true;
};

namespace bro {
using enum BroRank;
inline constexpr BroRight promote{
    .name = "promote", .from = president, .whom = BroRight::others, .inWar = false},
    demote{.name = "demote",
           .from = president,
           .whom = BroRight::others,
           .on = {false, true, false},
           .inWar = false},
    kick{.name = "kick", .from = officer, .whom = BroRight::others, .needsOfficer = true, .inWar = false},
    quit{.name = "quit", .from = member, .whom = BroRight::himself, .inWar = false},
    accept{.name = "accept", .from = officer, .needsOfficer = true},
    decline{.name = "decline", .from = officer, .needsOfficer = true},
    announce{.name = "announce", .from = president}, upgradeBuff{.name = "upgradeBuff", .from = president},
    sell{.name = "sell", .from = president}, donate{.name = "donate", .from = member},
    chat{.name = "chat", .from = member};
}  // namespace bro

// Why `uuid` may not do it, to `target` if it concerns somebody.
Refusal whyNot(const BroRight& right, FieldView brotherhood, std::string_view uuid,
               std::string_view target = {});
