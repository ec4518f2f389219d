/*
 * Reads the state of a war from a brotherhood's record and decides whether a member may attack at
 * a given moment.
 */
#include "core/BroWar.h"

#include "core/BroRights.h"

namespace broWar {

Value status(FieldView brotherhood) { return brotherhood["warStatus"].GetNumber(); }
// With warUntil at minute 60, attacks end at minute 50; that moment itself is already too late.
Value attacksUntil(FieldView brotherhood) { return brotherhood["warUntil"].GetNumber() - kLastMinutes; }

Value chanceLeft(FieldView brotherhood, std::string_view uuid) {
  return brotherhood["members"][uuid]["chanceLeft"].GetNumber();
}

Refusal whyNotAttack(FieldView brotherhood, std::string_view uuid, Value now) {
  if (status(brotherhood) != atWar || now >= attacksUntil(brotherhood))
    return {.reason = Refusal::locked, .key = "BroWarClosed"};
  // Strangers stop here, before their chances are looked up.
  if (Refusal why = whyNot(bro::fight, brotherhood, uuid)) return why;
  if (chanceLeft(brotherhood, uuid) < 1) return {.reason = Refusal::locked, .key = "BroWarNoChance"};
  return {};
}

}  // namespace broWar
