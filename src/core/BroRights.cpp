/*
 * Derives a member's rank from the flags in the record, then holds it against one row of the table
 * of rights; an empty Refusal means that he may.
 */
#include "core/BroRights.h"

#include "core/BroWar.h"

namespace {

constexpr Refusal kNotAllowed() { return {.reason = Refusal::locked, .key = "BroNotAllowed"}; }

}  // namespace

BroRank broRank(FieldView brotherhood, std::string_view uuid) {
  // An empty uuid is nobody, and so a stranger; whyNot relies on this when it gets no target.
  FieldView member = uuid.empty() ? FieldView() : brotherhood["members"][uuid];
  if (!member) return BroRank::stranger;
  if (member["president"] == 1) return BroRank::president;
  return member["officer"] == 1 ? BroRank::officer : BroRank::member;
}

Refusal whyNot(const BroRight& right, FieldView brotherhood, std::string_view uuid, std::string_view target) {
  BroRank own = broRank(brotherhood, uuid), its = broRank(brotherhood, target);
  if (own < right.from) return kNotAllowed();
  // broRank hides the officer flag of a president, so the flag itself is read here.
  if (right.needsOfficer && brotherhood["members"][uuid]["officer"] != 1) return kNotAllowed();
  if (right.whom == BroRight::himself && target != uuid) return kNotAllowed();
  if (right.whom == BroRight::others) {
    // An officer can do something only to those below him.
    bool isAbove = own == BroRank::president || its < own;
    // An officer may kick a member, but not another officer, himself or a stranger.
    if (target == uuid || its == BroRank::stranger || !right.concerns(its) || !isAbove) return kNotAllowed();
  }
  // Comes last, so only somebody who has the right is told to wait. Matching doesn't block, only
  // the war itself.
  if (!right.inWar && broWar::status(brotherhood) == broWar::atWar)
    return {.reason = Refusal::locked, .key = "BroManageWait"};
  return {};
}
