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
struct Purchase {
  Value material = 0;
  Refusal why;  // not
};
Purchase missingMaterial(const DataEngine& i, const Building& building) {
  Purchase purchase{.why = i.goods.lacking(i.city.requirements(building.kind(), building.lv() + 1))};
  std::vector<Lot>& lacks = purchase.why.lacks;
  std::erase_if(lacks, [&](const Lot& lot) {
    bool isMaterial = lot.good == &good::material && lot.amount != Cost::unknown;
    if (isMaterial) purchase.material = lot.amount;
    return isMaterial;
  });
  if (!lacks.empty()) return purchase;
  bool fits = purchase.material <= i.goods.resourceVacancy(good::material);
  purchase.why = fits ? Refusal() : Refusal{.reason = Refusal::locked, .key = "StoreTooSmall"};
  return purchase;
}

}  // namespace

void CtlBuildingPopupUpgrade::update() {
  Building building = i.city[u.activeBuildingID];
  if (!building) return;
  Value next = building.lv() + 1;
  picture_.set(building.kind().picture(building.lv()));
  name_.set(text(building.kind().name));
  way_.name = "Upgrade " + std::string(building.kind().name);
  lv_.set(level(building.lv()));
  FieldView row = building.level(next);
  for (Node* node : std::initializer_list<Node*>{&arrow_, &nextLv_, &notice_, &cost_}) node->show(bool(row));
  time_.set(time(building));
  if (row) {
    nextLv_.set(level(next));
    notice_.set(notice(building));
    cost_.set(i.city.requirements(building.kind(), next), {{good::material, row["buildMaterial"]}});
  }
  bool canBegin = row && !building.isUpgrading();
  upgrade_.show(canBegin && cost_.met());
  shop_.show(canBegin && !cost_.met());
  setUsable(shop_, missingMaterial(i, building).why);
}

std::string CtlBuildingPopupUpgrade::notice(const Building& building) const {
  std::string unit = building.level(building.lv() + 1)["unlockUnit"].str();
  if (unit.empty()) return text(std::string(building.kind().name) + "Upgrade");
  return text("UnlockUnitNotice", text(i.d.db["Units"][unit]["unitType"].str()), text(unit));
}

std::string CtlBuildingPopupUpgrade::time(const Building& building) const {
  Value span = safeMultiply(building.level(building.lv() + 1)["buildTime"].GetNumber(), kSecond);
  Value less = roundEven((1 - i.bm.getKingBuildingTimeBuff(building.kind())) * 100);
  return (span ? getReadableCountdownText(span, i.lng) : "-:-:-") +
         getGreenText(" - " + std::to_string(less) + '%');
}

void CtlBuildingPopupUpgrade::upgrade() {
  u.refused(i.city[u.activeBuildingID].upgrade());
  u.unsetPopupUI();
}

void CtlBuildingPopupUpgrade::buyMaterial() {
  const Purchase missing = missingMaterial(i, i.city[u.activeBuildingID]);
  if (!missing.why)
    i.gemUsage.gemRequest("refillResource", "RefillConfirm",
                          {{"resType", good::material.name}, {"resCount", missing.material}});
}
