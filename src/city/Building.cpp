/*
 * Answers what a building is, gives and costs, and carries it through upgrade, move and removal.
 * It holds only the id and reads the record anew each time, so its answers follow the stored data.
 * An upgrade is paid and timed by upgrade(), isDue() tells when its time is over, and complete()
 * raises the level through reach(), which also updates all that depends on it.
 */
#include "city/Building.h"

#include "city/Barrack.h"
#include "city/City.h"
#include "city/Intelligence.h"
#include "city/Palace.h"
#include "core/BuffManager.h"
#include "core/Deeds.h"
#include "core/Goods.h"
#include "core/Path.h"
#include "core/Repair.h"
#include "core/Sync.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

FieldView Building::record() const { return FieldView(i_.d.db)["buildings"][id_]; }
Field Building::change() { return i_.d.db["buildings"].at(id_); }

const BuildingKind& Building::kind() const {
  // Stands in for a type that is not found, so callers always get a kind and need no null check.
  static const BuildingKind none;
  const BuildingKind* kind = findBuildingKind(record()["type"].str());
  return kind ? *kind : none;
}

Value Building::lv() const { return record()["lv"].GetNumber(); }
FieldView Building::level(Value lv) const { return kind().level(i_.d.db, lv); }
bool Building::isUpgrading() const { return kUpgrade.isRunning(record()); }

// Counts up to the first gap: levels 1 to 20 give 20, and a kind without level 1 gives 0.
int Building::lastLevel() const {
  int lv = 0;
  while (level(lv + 1)) ++lv;
  return lv;
}

// --- What is seen of it

Point Building::at() const {
  FieldView record = this->record();
  return {static_cast<float>(record["x"].GetNumber()), static_cast<float>(record["y"].GetNumber())};
}

std::string Building::title() const {
  return *this ? i_.lng.getText(kind().name) + " Lv. " + std::to_string(lv()) : "";
}
// A running upgrade counts as one more, so a level 3 building under work already has the picture
// for 4.
std::string Building::picture() const { return kind().picture(lv() + isUpgrading()); }

Value Building::upgradeLeft() const { return kUpgrade.left(i_, record()); }

// Measured against the whole time, so an upgrade that a bonus has made shorter begins part full.
float Building::upgradeProcess() const {
  return kUpgrade.process(i_, record(), level(lv() + 1)["buildTime"].GetNumber());
}

// --- What its level gives

Value Building::hourly() const {
  const auto& produces = kind().produces;
  if (!produces.good || lv() < 1) return 0;
  // The yield is per produces.unit seconds: 5 each 60 seconds make 300 an hour.
  return safeMultiply(level(lv())["auto"].GetNumber(), 3600 / produces.unit);
}

Value Building::production() const {
  const Good* good = kind().produces.good;
  return good ? scaled(hourly(), 1 + i_.bm.getDoubleBuff(*good)) : 0;
}

Value Building::storage() const { return level(lv())[kind().stores.field].GetNumber(); }

float Building::share(std::string_view field) const {
  // Compared with the last level: 300 of 1200 gives 0.25.
  return clamp01(safeDivide(static_cast<float>(level(lv())[field].GetNumber()),
                            static_cast<float>(level(lastLevel())[field].GetNumber())));
}

// --- Changing it

Refusal Building::whyNotUpgrade() const {
  // The order decides which reason the player hears. Missing goods come last, so they are named
  // only when a next level exists and a slot is free.
  if (!*this) return {Refusal::gone};
  if (isUpgrading()) return {Refusal::upgrading};
  if (!level(lv() + 1)) return {Refusal::lastLevel};
  if (i_.city.getBuildingUpgradeQuota() < 1)
    return {.reason = Refusal::noSlot,
            .key = "UpgradeBuildingLimit",
            .value = std::to_string(i_.city.getBuildingMaxUpgrade())};
  return i_.goods.lacking(i_.city.requirements(kind(), lv() + 1));
}

Refusal Building::upgrade() {
  if (Refusal why = whyNotUpgrade()) return why;
  i_.goods.spend(i_.city.requirements(kind(), lv() + 1), "upgrade", [this] {
    // The time is fixed here with the king's bonus of this moment; a later change of the bonus
    // does not alter a running upgrade.
    Value seconds = scaled(level(lv() + 1)["buildTime"].GetNumber(), i_.bm.getKingBuildingTimeBuff(kind()));
    kUpgrade.start(i_, change(), seconds);
  });
  i_.deeds.did(deed::upgrade, 1, kind().name);
  return {};
}

bool Building::isDue() const { return kUpgrade.isDue(i_, record()); }

// Does not look at the clock; whoever calls it has to ask isDue() first.
void Building::complete() { reach(lv() + 1); }

void Building::reach(Value lv) {
  const BuildingKind& kind = this->kind();
  FieldView level = this->level(lv);
  // Checked before anything is written, so an unknown level leaves the data as it was.
  if (!level)
    throw DataTreeError("there is no level " + std::to_string(lv) + " of " + std::string(kind.name));
  Field record = change(), highest = numberAt(i_.d.db, "buildings.#", kind.key("Lv"));
  record["lv"] = lv;
  kUpgrade.stop(i_, record);
  // The highest level the kind has reached, which never falls here: if it is 7, a second building
  // reaching 3 leaves it at 7.
  highest.SetNumber(std::max(lv, highest.GetNumber()));

  if (FieldView most = level[kind.stores.field];
      most && kind.stores.counts == BuildingKind::Storage::Counts::own)
    putAt(i_.d.db, kind.stores.path, most);
  // Runs after the new level is written, as do the steps for single kinds below.
  updateCaps(i_);
  if (kind == kind::palace) palaceReached(i_, lv, level);
  if (kind == kind::barrack) barrackReached(i_, record, level);
  if (kind == kind::intelligence) updateLocalInfo(i_);
  // title() reads the record, so it already names the new level.
  i_.shell.toast(i_.lng.getText("Finished", {title()}), "gold");
  i_.goods.incExp(level["expGained"].GetNumber());
  // Told last, when the level, the caps and the experience are all in place.
  i_.city.tell({id_, kind, BuildingChange::reached, lv});
}

bool Building::move(Point to) {
  // The own id goes along, so the check knows which building is being moved. A refusal leaves the
  // record untouched.
  if (!i_.city.isFree(kind(), to, id_)) return false;
  Field record = change();
  // Places are whole numbers, rounded down: 4.7 becomes 4.
  record["x"] = floorWhole(to.x);
  record["y"] = floorWhole(to.y);
  i_.sync.setBuilding();
  return true;
}

void Building::remove() {
  // Taken before the record goes, because afterwards kind() would find no type and answer with the
  // empty kind.
  const BuildingKind& kind = this->kind();
  if (!*this) return;
  Field buildings = i_.d.db["buildings"];
  buildings.RemoveField(id_);
  // Counted after the removal, so this building is no longer included.
  buildings[kind.key("Nr")] = i_.city.count(kind);
  // What these two have opened is closed without them.
  if (kind == kind::palace || kind == kind::evolutionLab) buildings[kind.key("Lv")] = 0;
  updateCaps(i_);
  i_.sync.setBuilding();
  i_.city.tell({id_, kind, BuildingChange::removed});
}
