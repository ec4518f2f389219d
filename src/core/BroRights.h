// Who may do what in a brotherhood, over its record. Panels, rules and the server ask this one table.
//
//   if (Refusal why = whyNot(bro::kick, i.d.db["brotherhood"], i.d.uuid, targetID)) ...
#pragma once

#include "core/Refusal.h"

enum class BroRank { stranger, member, officer, president };
BroRank broRank(FieldView brotherhood, std::string_view uuid);

struct BroRight {
  enum Whom { nobody, himself, others };  // whom it concerns

  BroRank from;  // who has at least this rank
  Whom whom = nobody;
  std::optional<BroRank> only = {};  // concerns those of this rank; none: all over whom he stands
  bool needsOfficer = false;         // a president has to be an officer as well
  bool inWar = true;

  bool concerns(BroRank rank) const { return !only || *only == rank; }
};

namespace bro {
// clang-format off
inline constexpr BroRight
    promote    {.from = BroRank::president, .whom = BroRight::others, .inWar = false},
    demote     {.from = BroRank::president, .whom = BroRight::others, .only = BroRank::officer, .inWar = false},
    kick       {.from = BroRank::officer, .whom = BroRight::others, .needsOfficer = true, .inWar = false},
    quit       {.from = BroRank::member, .whom = BroRight::himself, .inWar = false},
    accept     {.from = BroRank::officer, .needsOfficer = true},
    decline    {.from = BroRank::officer, .needsOfficer = true},
    announce   {.from = BroRank::president},
    upgradeBuff{.from = BroRank::president},
    train      {.from = BroRank::president},
    raise      {.from = BroRank::president},  // the barrack
    activate   {.from = BroRank::president},
    borrow     {.from = BroRank::member},
    sell       {.from = BroRank::president},
    donate     {.from = BroRank::member},
    startWar   {.from = BroRank::president, .inWar = false},
    fight      {.from = BroRank::member},  // in a war
    post       {.from = BroRank::member},  // who has robbed him
    avenge     {.from = BroRank::member},
    donateToCouncil{.from = BroRank::president},  // if the brotherhood has a seat there,
    enact      {.from = BroRank::president};      // and if it has the first one
// clang-format on
}  // namespace bro

// Why `uuid` may not do it, to `target` if it concerns somebody.
Refusal whyNot(const BroRight& right, FieldView brotherhood, std::string_view uuid,
               std::string_view target = {});
