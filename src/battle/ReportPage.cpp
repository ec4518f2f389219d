/*
 * Shows one side's reports as rows, each bound to its report by the callback in fill(). Every row
 * is handed fill() too, so that it can have the list filled again without waiting for the timer.
 */
#include "battle/ReportPage.h"

#include "battle/BattleRules.h"

ReportPage::ReportPage(Parent parent, Report::Side side) : Piece(parent, Place::inside()), side_(side) {
  reports_.make = [this](Node& list) -> CtlReportItem& {
    return list.makeHidden<CtlReportItem>([this] { fill(); });
  };
  make<Landmark>(side == Report::attacker ? "AttackReports" : "DefenseReports");
  reports_.keepsPlace = true;  // the page of a report leads back to it
  reports_.whenEmpty.set(side == Report::attacker ? "NoAttackReports"_t : "NoDefenseReports"_t);
}

void ReportPage::fill() {
  reports_.fill(i.battle.reports(side_), [](CtlReportItem& row, const Report& report) { row.bind(report); });
}
