/*
 * Registers the city's panels with the engine by their types, which is how calls such as
 * u.open<CtlSpyAttack>() name them. A new city panel needs its line here.
 */
#include "city/City.h"
#include "city/CtlBackLayer.h"
#include "city/CtlBuildingPopupInfo.h"
#include "city/CtlBuildingPopupUpgrade.h"
#include "city/CtlCivilizationUI.h"
#include "city/CtlShopBuilding.h"
#include "city/CtlSpyAttack.h"
#include "city/CtlTrainSpyUI.h"

void City::addPanels(UIEngine& u) {
  u.add<CtlBackLayer>();
  u.add<CtlShopBuilding>();
  u.add<CtlBuildingPopupInfo>();
  u.add<CtlBuildingPopupUpgrade>();
  u.add<CtlCivilizationUI>();
  u.add<CtlTrainSpyUI>();
  u.add<CtlSpyAttack>();
}
