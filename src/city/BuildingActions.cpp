/*
 * Lists the buttons that can be offered for a chosen building, as one constant table. The small
 * look functions read the data and the building and say if a button is shown, refused or red; they
 * change nothing. The press functions act, through the UI engine or on the building itself. A row
 * may open a panel, press, or do both, and one with no look function can be pressed at any time.
 */
#include "city/BuildingActions.h"

#include "city/Bank.h"
#include "city/BlackSuite.h"
#include "city/CtlBackLayer.h"
#include "city/CtlBuildingPopupInfo.h"
#include "city/CtlBuildingPopupUpgrade.h"
#include "core/Analytics.h"
#include "core/GemUsage.h"
#include "core/Membership.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

// Declaring these is enough, since the table only names them to panelKey.
class CtlBarrackTrain;
class CtlBroBarrackUI;
class CtlBroBuffUI;
class CtlBroInfoUI;
class CtlBroInitUI;
class CtlBroInventoryUI;
class CtlBroWarUI;
class CtlCivilizationUI;
class CtlInventoryUI;
class CtlResearchUI;
class CtlSpyAttack;
class CtlTrainSpyUI;

namespace {

using Look = BuildingAction::Look;

// The top level is the one with no row after it in the table, so a new row on the server moves it
// up.
bool isLastLevel(const Building& building) { return !building.level(building.lv() + 1); }

Look info(const DataEngine&, const Building& building) { return {building.kind() != kind::intelligence}; }

// The button goes away for every refusal but two. With goods missing it stays and can be pressed;
// with no free slot it stays but carries the refusal.
Look upgrade(const DataEngine&, const Building& building) {
  Refusal why = building.whyNotUpgrade();
  if (why.reason == Refusal::missing) return {};  // the panel shows what
  return {!why || why.reason == Refusal::noSlot, why};
}

// A building with no next level has nothing to finish, and the gem request registered by City
// hands out no record for it either.
Look finishNow(const DataEngine&, const Building& building) {
  return {!isLastLevel(building) && building.isUpgrading()};
}

// Hidden during the first construction, when the level is still 0.
Look print(const DataEngine&, const Building& building) {
  return {building.lv() > 0, Bank(building).whyNotPrint()};
}

Look marchSpy(const DataEngine&, const Building& building) {
  return {.why = BlackSuite(building).whyNotMarch()};
}

Look member(const DataEngine& i, const Building&) { return {isPlayerInBrotherhood(i)}; }
// It shows the way to the brotherhoods when it stands.
Refusal whyNotEnter(const Building& ministry) {
  if (ministry.lv() > 0) return {};
  return {.reason = Refusal::locked, .key = "BroBuffUnlockHint", .value = "1"};
}
// The opposite of entrance in what is shown: of the two rows with the same caption, one is there
// at a time.
Look hall(const DataEngine& i, const Building& building) {
  return {isPlayerInBrotherhood(i), whyNotEnter(building)};
}
Look entrance(const DataEngine& i, const Building& building) {
  return {!isPlayerInBrotherhood(i), whyNotEnter(building)};
}
// Its stores are closed while they are still in their older form.
Look stores(const DataEngine& i, const Building&) {
  // Only the presence of the field opens the stores; its value isn't looked at.
  if (!isPlayerInBrotherhood(i)) return {false};
  return {.why = {i.d.db["brotherhood"].HasField("inventoryV2") ? Refusal::none : Refusal::locked}};
}
// Without a brotherhood this button stays and tells what is needed, while those that use member
// vanish.
Look war(const DataEngine& i, const Building&) {
  if (!isPlayerInBrotherhood(i)) return {.why = {.reason = Refusal::locked, .key = "NeedsBrotherhood"}};
  return {.alarm = isBrotherhoodInWar(i)};
}

void doMove(UIEngine& u, CtlBuildingAnimation& building) { u.panel<CtlBackLayer>().move(building); }

// Both the mode and the key buildingID must match what City registers with gemUsage, which finds
// the building by them.
void doFinishNow(UIEngine& u, CtlBuildingAnimation& building) {
  u.i.gemUsage.gemRequest("finishBuilding", "GemRequestBuilding", {{"buildingID", building.id}});
}

void doPrint(UIEngine&, CtlBuildingAnimation& building) { Bank(building.building()).print(); }

void tellMarchSpy(UIEngine& u, CtlBuildingAnimation&) { u.i.analytics.event("SpyMarch", "", "", 1); }

// The initialisers go by position, so a new field in BuildingAction belongs at its end or every
// longer row here shifts.
const BuildingAction kActions[] = {
    {nullptr, "BtnInfo", "BtnInfo", panelKey<CtlBuildingPopupInfo>(), info},
    {nullptr, "BtnMove", "BtnMove", nullptr, nullptr, doMove},
    {nullptr, "BtnUpgrade", "upIcon", panelKey<CtlBuildingPopupUpgrade>(), upgrade},
    {nullptr, "BtnFinishNow", "iconGem", nullptr, finishNow, doFinishNow},

    {&kind::bank, "BtnAlchemy", "BtnAlchemy", nullptr, print, doPrint, true},
    {&kind::evolutionLab, "BtnEvolve", "iconCiv", panelKey<CtlCivilizationUI>()},
    {&kind::barrack, "BtnTrain", "unitAll", panelKey<CtlBarrackTrain>()},
    {&kind::blackSuite, "BtnTrainSpy", "unitAll", panelKey<CtlTrainSpyUI>()},
    {&kind::blackSuite, "BtnMarchSpy", "arrow", panelKey<CtlSpyAttack>(), marchSpy, tellMarchSpy},
    {&kind::intelligence, "BtnResearch", "BtnMission", panelKey<CtlResearchUI>()},
    {&kind::warehouse, "BtnInventory", "BtnInventory", panelKey<CtlInventoryUI>()},

    {&kind::foreignMinistry, "BtnBrotherhood", "broCoin", panelKey<CtlBroInfoUI>(), hall, nullptr, false,
     hasBrotherhoodNews},
    {&kind::foreignMinistry, "BtnBrotherhood", "broCoin", panelKey<CtlBroInitUI>(), entrance},
    {&kind::foreignMinistry, "BtnBroWar", "BtnBattle", panelKey<CtlBroWarUI>(), war},
    {&kind::foreignMinistry, "BtnBroBarrack", "barrack1", panelKey<CtlBroBarrackUI>(), member},
    {&kind::foreignMinistry, "BtnBroInventory", "BtnInventory", panelKey<CtlBroInventoryUI>(), stores},
    {&kind::foreignMinistry, "BtnBroBuff", "Lv", panelKey<CtlBroBuffUI>(), member},
};

}  // namespace

std::span<const BuildingAction> allBuildingActions() { return kActions; }
