/*
 * Points the panel at one city: about() hands its id to the row, the ranking and the history, and
 * fills the garrison.
 */
#include "nation/CtlWWBattlePreUI.h"

#include "core/Cities.h"
#include "nation/Deployment.h"

CtlWWBattlePreUI::CtlWWBattlePreUI(UIEngine& engine) : Panel(engine, "WorldWar"_t) {
  // The row takes its strip first; tabs_ then gets what is left.
  city_.place(page.top(CtlWorldWarCityItem::height));
  tabs_.place(page.rest());
  garrison_.whenEmpty.set("NoGarrison"_t);
}

void CtlWWBattlePreUI::about(const std::string& ucid) {
  title.set(i.cities.getCityName(i.lng, ucid));
  city_.set(ucid);
  ranking_.set(ucid);
  history_.set(ucid);
  showGarrison(ucid);
}

void CtlWWBattlePreUI::showGarrison(const std::string& ucid) {
  FieldView units = getCityDefense(i, ucid)["units"];
  garrison_.fill(kUnitTypes, [&](UnitCard& card, std::string_view type) {
    UnitCard::Shown unit = readSoldiers(type, units[type]);
    card.set(unit);
    // An unknown count in own compares as below 0, so such a type is left out.
    return unit.own > 0 && unit.phase > 0;
  });
}
