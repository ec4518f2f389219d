/*
 * Manages which advantages stand in the king's slots, how many slots are open, and the buffs that
 * follow from them. count() combines the slots opened by levels with those bought for gems and
 * lengthens the stored list to match. put() fills a slot and has updateKingBuff() add up the buffs
 * anew, which are stored beside the king's record in the player's data.
 */
#include "king/KingSlots.h"

#include "core/Cost.h"
#include "core/GemUsage.h"
#include "core/Sync.h"
#include "core/VIP.h"
#include "engine/Platform.h"
#include "king/Advantage.h"
#include "storage/Database.h"

namespace {

const KingKind& kindOf(FieldView info) {
  const KingKind* kind = findKingKind(info["type"].str());
  // A type that isn't found is treated as policy, so the callbacks below can rely on a kind.
  return kind ? *kind : king::policy;
}

}  // namespace

KingSlots::KingSlots(DataEngine& i) : i_(i) {
  i.gemUsage.add({.mode = "unlockKingSlot",
                  .valid = [this](FieldView info) { return price(kindOf(info)) != Cost::unknown; },
                  .price = [this](FieldView info) { return price(kindOf(info)); },
                  .effect =
                      [this](FieldView info) {
                        kindOf(info).record(Field(i_.d.db))["gemBoughtSlot"].IncNumber(1);
                        // The purchase only raises the number bought; this recount turns it into
                        // an open slot.
                        count();
                      },
                  .event =
                      [](FieldView info) {
                        return GemPurchase::Event{"GemUnlockKingSlot", std::string(kindOf(info).name), 1};
                      }});
}

void KingSlots::start() {
  // Opens the slots before the buffs are summed from them.
  count();
  updateKingBuff();
}

Slots KingSlots::slots(const KingKind& kind) const {
  return {kind.config(i_.d.db)["slotUnlockCondition"], i_.d.db["buildings"]["palaceLv"].GetNumber(),
          getVIPLevel(i_.d.db)};
}

void KingSlots::count() {
  for (const KingKind* kind : kingKinds()) {
    Field record = kind->record(Field(i_.d.db));
    if (!record) continue;
    // With 3 slots from levels and 1 bought, 4 are open, and the loop below adds empty entries
    // until the list has 4. It never shortens the list, so what stands in a slot isn't lost here.
    record["unlockedSlot"] = safeAdd(slots(*kind).open, record["gemBoughtSlot"].GetNumber());
    while (record["slotData"].Count() < record["unlockedSlot"]) record["slotData"].Add("");
  }
  i_.sync.setKingData();
}

Value KingSlots::open(const KingKind& kind) const {
  return kind.record(FieldView(i_.d.db))["unlockedSlot"].GetNumber();
}

std::vector<SlotLevel> KingSlots::next(const KingKind& kind) const { return slots(kind).next; }

Value KingSlots::price(const KingKind& kind) const {
  // With as many slots as advantages there is none left to sell, and the unknown price also makes
  // the purchase invalid.
  if (open(kind) >= std::ssize(kind.advantages)) return Cost::unknown;
  return Cost::Price(i_.d.db["gameSettings"][kind.slotPrice]).amount;
}

void KingSlots::gemRequestSlot(const KingKind& kind) {
  i_.gemUsage.gemRequest("unlockKingSlot", "GemRequestGeneral", {{"type", kind.name}});
}

std::string KingSlots::at(const KingKind& kind, Value slot) const {
  return kind.record(FieldView(i_.d.db))["slotData"][slot].str();
}

void KingSlots::put(const KingKind& kind, Value slot, const std::string& advantage) {
  Field slots = kind.record(Field(i_.d.db))["slotData"];
  // Leaves everything unchanged for a slot that isn't open or an advantage of another kind.
  if (slot < 0 || slot >= open(kind) || slot >= slots.Count() || !kind.has(advantage)) return;
  // Clears the advantage elsewhere first, so it can't count twice: moved from slot 0 to slot 2, it
  // leaves 0 empty. What stood in 2 is replaced.
  for (Value other = 0; other < slots.Count(); ++other)
    if (slots[other] == advantage) slots[other] = "";
  slots[slot] = advantage;
  i_.sync.setKingData();
  // Before the save, so that slots and buffs are stored together.
  updateKingBuff();
  i_.d.syncLocalDB();
}

// --- Buffs

BSONObject KingSlots::getKingAdvantageFullBuff(const KingKind& kind) {
  BSONObject buffs;
  // Starting from 0 puts the kind's buff names into the result even when no slot brings them, and
  // lets the loop below recognise them.
  for (std::string_view name : kind.buffs) buffs[name] = 0;
  for (FieldView slot : kind.record(FieldView(i_.d.db))["slotData"])
    for (const Attribute* attribute : attribute::all) {
      auto [name, percent] = Advantage(i_, kind, slot.str()).buff(*attribute);
      if (buffs[name]) {
        // Slots add up: 5 and 10 percent of the same buff make 15.
        buffs[name].IncNumber(percent);
      } else if (!name.empty()) {
        i_.platform.log.fail("the king has no buff " + name);
      }
    }
  return buffs;
}

void KingSlots::updateKingBuff() {
  for (const KingKind* kind : kingKinds()) {
    BSONObject buffs = getKingAdvantageFullBuff(*kind);
    Field kept = i_.d.db["playerInfo"];
    // Unchanged buffs are skipped, so they aren't marked for syncing. Saving is left to the
    // caller.
    if (kept[kind->buff] == buffs) continue;
    kept[kind->buff] = buffs;
    i_.sync.setKingshipBuff();
  }
}
