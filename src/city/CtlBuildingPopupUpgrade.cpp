/*
 * Sets a building's present level beside the next, and lets the player begin the upgrade or buy
 * the material for it. `update` sets the cost first and then asks whether it is met, which chooses
 * between the two buttons. `missingMaterial` decides both whether the shop button can be used and
 * how much it asks for.
 */
#include "city/CtlBuildingPopupUpgrade.h"

#include "core/BuffManager.h"
#include "core/Format.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "storage/Database.h"
#include "ui/Usable.h"

namespace {

std::string level(Value lv) { return "Lv. " + std::to_string(lv); }

// How much material is missing. Nothing: that is not all, or the stores have no room for it.
std::optional<Value> missingMaterial(const DataEngine& i, const Building& building) {
  auto lacks = i.goods.missing(i.city.requirements(building.kind(), building.lv() + 1));
  bool isAll = lacks.size() == 1 && lacks[0].good == &good::material && lacks[0].amount != Cost::unknown;
  if (!isAll || lacks[0].amount > i.goods.resourceVacancy(good::material)) return {};
  return lacks[0].amount;
}

// Nobody sells levels: there he has to know what brings them.
Refusal whyNotBuy(const DataEngine& i, const Building& building) {
  if (missingMaterial(i, building)) return {};
  Refusal why = i.goods.lacking(i.city.requirements(building.kind(), building.lv() + 1));
  // With 500 of material missing and room for 300, nothing is left after this, and the stores are
  // named as the reason.
  std::erase_if(why.lacks, [](const Lot& lot) { return lot.good == &good::material; });
  if (why.lacks.empty()) return {.reason = Refusal::locked, .key = "StoreTooSmall"};
  if (why.lacks.size() == 1 && why.lacks[0].good == &good::playerLevel) why.key = "PlayerLvHint";
  return why;
}

}  // namespace

void CtlBuildingPopupUpgrade::update() {
  Building building = i.city[u.activeBuildingID];
  if (!building) return;
  Value next = building.lv() + 1;
  picture_.set(building.kind().picture(building.lv()));
  way_.name = "Upgrade " + std::string(building.kind().name);
  lv_.set(level(building.lv()));
  FieldView row = building.level(next);
  // No row means that there is no next level, and what speaks of it goes.
  for (Node* node : std::initializer_list<Node*>{&arrow_, &nextLv_, &notice_, &cost_}) node->show(bool(row));
  time_.set(time(building));
  if (row) {
    nextLv_.set(level(next));
    notice_.set(notice(building));
    cost_.set(i.city.requirements(building.kind(), next), {{good::material, row["buildMaterial"]}});
  }
  // Without a next level or during an upgrade both buttons stay away. Without a row `cost_` was
  // not set anew, and this keeps its old answer from counting.
  bool canBegin = row && !building.isUpgrading();
  upgrade_.show(canBegin && cost_.met());
  shop_.show(canBegin && !cost_.met());
  setUsable(shop_, whyNotBuy(i, building));
}

std::string CtlBuildingPopupUpgrade::notice(const Building& building) const {
  std::string unit = building.level(building.lv() + 1)["unlockUnit"].str();
  if (unit.empty()) return text(std::string(building.kind().name) + "Upgrade");
  return text("UnlockUnitNotice", text(i.d.db["Units"][unit]["unitType"].str()), text(unit));
}

std::string CtlBuildingPopupUpgrade::time(const Building& building) const {
  Value span = safeMultiply(building.level(building.lv() + 1)["buildTime"].GetNumber(), kSecond);
  // A factor of 0.9 gives 9.999999999999998 in floating point, which rounding makes 10. The time
  // is shown without this reduction, which stands behind it.
  Value less = roundEven((1 - i.bm.getKingBuildingTimeBuff(building.kind())) * 100);
  return (span ? getReadableCountdownText(span, i.lng) : "-:-:-") +
         getGreenText(" -" + getPercentText(less, i.lng));
}

void CtlBuildingPopupUpgrade::upgrade() {
  u.refused(i.city[u.activeBuildingID].upgrade());
  u.unsetPopupUI();
}

void CtlBuildingPopupUpgrade::buyMaterial() {
  // Counted again at the press, as the goods may have changed since `update`; if material is no
  // longer the one thing missing, nothing is asked.
  if (auto missing = missingMaterial(i, i.city[u.activeBuildingID]))
    i.gemUsage.gemRequest("refillResource", "RefillConfirm",
                          {{"resType", good::material.name}, {"resCount", *missing}});
}
