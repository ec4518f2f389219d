// The slots of the king's policies, and those of his equipment. What stands in one gives its buffs. They open with the
// levels of the palace and of VIP, and for gems.
//
//   i.king.slots.put(king::policy, 0, "cnCiv");
#pragma once

#include "core/KingKind.h"
#include "core/Slots.h"

class KingSlots {
 public:
  explicit KingSlots(DataEngine& i);

  void start();  // a player has signed in
  void count();  // anew: a level was reached

  Value open(const KingKind& kind) const;
  std::vector<SlotLevel> next(const KingKind& kind) const;  // the levels that bring more

  // In gems; unknown: there is none to buy. More than there are advantages would never be filled.
  Value price(const KingKind& kind) const;
  void gemRequestSlot(const KingKind& kind);  // asks whether he buys one

  std::string at(const KingKind& kind, Value slot) const;  // empty: the slot is
  // An advantage leaves the slot in which it was.
  void put(const KingKind& kind, Value slot, const std::string& advantage);

  // What all slots bring together. It follows from them, and is kept where others look for it.
  void updateKingBuff();

 private:
  Slots slots(const KingKind& kind) const;
  BSONObject getKingAdvantageFullBuff(const KingKind& kind);

  DataEngine& i_;
};
