#include "city/City.h"
#include "city/CtlBackLayer.h"
#include "city/CtlBuildingPopupInfo.h"
#include "city/CtlBuildingPopupUpgrade.h"
#include "city/CtlShopBuilding.h"

void City::addPanels(UIEngine& u) {
  u.add<CtlBackLayer>();
  u.add<CtlShopBuilding>();
  u.add<CtlBuildingPopupInfo>();
  u.add<CtlBuildingPopupUpgrade>();
}
