/*
 * Runs a scroll's activation in two halves. The start checks what speaks against it, pays, and
 * notes in the scroll's record when it ends. Later checkActivations goes through these records
 * and, where the time is up, raises the scroll's power and strengthens the units of its type.
 * Price, duration and gain all follow from the power held before it rises.
 */
#include "inventory/Activation.h"

#include "core/Analytics.h"
#include "core/BuffManager.h"
#include "core/Deeds.h"
#include "core/Goods.h"
#include "core/ScrollKind.h"
#include "core/ScrollPower.h"
#include "core/ScrollPrices.h"
#include "core/Sync.h"
#include "core/Units.h"
#include "storage/Database.h"

namespace {

constexpr std::string_view kForEverybody = "scroll90";  // also before he has its unit

void tellEvents(const DataEngine& i, const std::string& scroll, FieldView row, const ScrollQuality& quality) {
  // For scroll18 and 2 copies the events are "scrollActscroll18scrollNeed2" for what was paid and
  // "scrollActscroll18" for the copies.
  std::string event = (isCompound(scroll) ? "compoundscrollAct" : "scrollAct") + scroll,
              copies = std::to_string(quality.copies);
  for (const char* paid : {"timeSand", "money"})
    i.analytics.event(event + "scrollNeed" + copies, "", paid,
                      safeMultiply(row[paid].GetNumber(), quality.factor));
  i.analytics.event(event, "", "scrollNeed", quality.copies);
}

void finish(DataEngine& i, const ScrollKind& kind, const std::string& id) {
  Field scroll = i.d.db[kind.section][id];
  FieldView row = i.d.db[kind.table][id];
  // The increase depends on the old power, so it is taken before the new one is written.
  Value power = scroll["power"].GetNumber(), more = getScrollPowerInc(power);
  scroll["power"] = power + more;
  if (Field units = i.d.db["units"][i.d.db["Units"][row["unlockUnit"].str()]["unitType"].str()]) {
    // Here power is still the value before the increase: the units gain by the quality that was
    // paid for.
    strengthen(units, row, scrollPowerToQuality(power));
    units["power"] = safeAdd(units["power"].GetNumber(), more);
  }
  i.units.updatePower();
  i.sync.setUnits();
  const Good& good = isCompound(id) ? good::compoundScroll : good::scroll;
  i.shell.toast(i.lng.getText("Finished", {i.goods.getShowName({&good, id})}), "gold");
}

}  // namespace

Refusal whyNotActivate(const DataEngine& i, const std::string& scroll) {
  const ScrollKind& kind = scrollKindOf(scroll);
  FieldView own = i.d.db[kind.section][scroll];
  std::string unit = i.d.db[kind.table][scroll]["unlockUnit"].str();
  if (!i.d.db["Units"][unit]) return {.reason = Refusal::gone, .key = "ScrollFailedDemand"};
  if (getScrollPowerInc(own["power"].GetNumber()) == 0)
    return {.reason = Refusal::lastLevel, .key = "MaxedLv"};
  if (kActivation.isRunning(own)) return {Refusal::upgrading};
  // The first reason found is the one told, so who lacks both goods and the unit hears of the
  // goods.
  if (Refusal why = i.goods.lacking(activationCost(i.d.db, scroll))) {
    why.key = "ScrollFailedDemand";
    return why;
  }
  if (!i.units.isUnitUnlocked(unit) && scroll != kForEverybody)
    return {.reason = Refusal::locked, .key = "ScrollFailedUnit", .value = i.lng.getText(unit)};
  return {};
}

// Each time sand is worth a second.
Value activationTime(const DataEngine& i, const std::string& scroll) {
  const ScrollKind& kind = scrollKindOf(scroll);
  const ScrollQuality& quality = qualityOf(i.d.db[kind.section][scroll]["power"].GetNumber());
  const Value sand = safeMultiply(i.d.db[kind.table][scroll]["timeSand"].GetNumber(), quality.factor);
  // 30 time sand at a factor of 2 make 60,000 milliseconds, before the buff scales them.
  return scaled(safeMultiply(sand, 1000), i.bm.getScrollActTimeBuff());
}

Refusal activate(DataEngine& i, const std::string& scroll) {
  if (Refusal why = whyNotActivate(i, scroll)) return why;
  const ScrollKind& kind = scrollKindOf(scroll);
  FieldView row = i.d.db[kind.table][scroll];
  const ScrollQuality& quality = qualityOf(i.d.db[kind.section][scroll]["power"].GetNumber());
  const Value time = activationTime(i, scroll);
  i.goods.spend(activationCost(i.d.db, scroll), "scrollAct", [&] {
    Field all = i.d.db[kind.section];
    all.AddField(scroll, BSONObject{{"scrollUpgraded", true}});  // a compound scroll that he never had
    // The record is fetched only after AddField, as it may not have been there before. The end is
    // counted from the server's time, not from the player's clock.
    kActivation.startUntil(i, all[scroll], safeAdd(i.d.serverTime, time));
  });
  tellEvents(i, scroll, row, quality);
  i.deeds.did(deed::activateScroll, 1, scroll);
  return {};
}

void checkActivations(DataEngine& i) {
  // The work's own finish tells whether the time was up; only then does the other one hand out the
  // gain.
  for (const ScrollKind& kind : kScrollKinds)
    for (auto [id, scroll] : Field(i.d.db[kind.section]))
      if (kActivation.finish(i, scroll)) finish(i, kind, id);
}
