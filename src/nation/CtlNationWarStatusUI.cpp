/*
 * Compares the nations at war with those already shown and rebuilds the list when they differ.
 */
#include "nation/CtlNationWarStatusUI.h"

#include "core/Opponents.h"
#include "storage/Database.h"

void CtlNationWarItem::set(const std::string& enemy) {
  own_.setNation(i.d.db["playerInfo"]["nation"].str());
  enemy_.setNation(enemy);
}

void CtlNationWarItem::draw(Canvas& canvas) {
  canvas.box({0, 0, box().w, box().h}, look::danger.towards(look::paper, 0.75f), look::round);
}

void CtlNationWarStatusUI::update() {
  std::vector<std::string> nations;
  for (auto [nation, one] : FieldView(i.opponents.nationWarStatus)) nations.push_back(nation);
  // An unchanged list ends here, before rows are rebuilt. The order counts too: the same nations
  // in another order are a change.
  if (atWar_ == nations) return;
  atWar_ = nations;
  statusList_.show(!nations.empty());
  statusList_.fill(nations, [](CtlNationWarItem& row, const std::string& nation) { row.set(nation); });
}
