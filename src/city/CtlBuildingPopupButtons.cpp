/*
 * Offers the actions that fit the chosen building as a row of buttons under its title. The buttons
 * are made once, one for each row of the action table, and share its order. `setPopupButtons`
 * picks the building, `update` shows the buttons that apply, and `press` carries an action out.
 */
#include "city/CtlBuildingPopupButtons.h"

#include "ui/Badge.h"
#include "ui/Usable.h"

CtlBuildingPopupButtons::CtlBuildingPopupButtons(UIEngine& engine) : BuildingBar(engine) {
  row_.widens = true;
  for (const BuildingAction& action : allBuildingActions()) {
    auto& made = row_.makeHidden<MenuButton>(
        std::string(action.caption), [this, &action] { press(action); }, Box{0, 0, button.w, button.h});
    made.picture = action.picture;
    if (action.hasNews) made.make<Badge>([this, &action] { return action.hasNews(i); });
    buttons_.push_back(&made);
    ways_.push_back(&made.make<Landmark>());
  }
}

void CtlBuildingPopupButtons::setPopupButtons(CtlBuildingAnimation& building) {
  // Panels about a building find it by this id, so it is set before a button can open one.
  u.activeBuildingID = building.id;
  for (size_t n = 0; n < ways_.size(); ++n)
    ways_[n]->name = std::string(allBuildingActions()[n].caption) + ' ' + std::string(building.kind.name);
  openAt(building);
}

void CtlBuildingPopupButtons::update() {
  BuildingBar::update();
  // A picture can be there without a record behind it; what follows needs both.
  if (!building() || !building()->building()) return;
  Building chosen = building()->building();
  for (size_t n = 0; n < buttons_.size(); ++n) {
    const BuildingAction& action = allBuildingActions()[n];
    bool isThere = (!action.kind || *action.kind == chosen.kind()) && (!action.panel || u.has(action.panel));
    BuildingAction::Look look = isThere && action.look ? action.look(i, chosen) : BuildingAction::Look();
    buttons_[n]->show(isThere && look.shown);
    buttons_[n]->label.setColour(look.alarm ? look::bad : look::inkOnDark);
    setUsable(*buttons_[n], look.why);
  }
}

void CtlBuildingPopupButtons::press(const BuildingAction& action) {
  CtlBuildingAnimation* chosen = building();
  if (!chosen) return;
  // A copy, because the action gets the animation itself and may end it, while the panel still
  // needs the id.
  std::string id = chosen->id;
  if (action.press) action.press(u, *chosen);
  if (action.panel) u.open(action.panel, id);
  if (!action.stays) close();
}

Size CtlBuildingPopupButtons::wish(float) const {
  // A row of 312 asks for 328, and one narrower than 184 still gets 200; the height is 34 + 84 + 8
  // = 126.
  return {std::max(200.f, row_.wish(0).w + 2 * edge), title + button.h + edge};
}

void CtlBuildingPopupButtons::arrange() {
  float width = boxNow().w, buttons = row_.wish(0).w;
  giveBox(title_, {edge, 2, width - 2 * edge, title});
  giveBox(row_, {(width - buttons) / 2, title, buttons, button.h});
}

bool CtlBuildingPopupButtons::onBack() {
  close();
  return true;
}
