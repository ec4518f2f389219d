/*
 * Fills a list row from one report. bind keeps a Report of its own in report_ and has to come
 * before a press, because the buttons work on it later. When the row is shown, the report is
 * marked as seen.
 */
#include "battle/CtlReportItem.h"

#include "battle/CtlReportUI.h"
#include "battle/ReportText.h"
#include "core/Format.h"
#include "engine/ShowEach.h"
#include "storage/Database.h"

CtlReportItem::CtlReportItem(Parent parent, std::function<void()> removed)
    : ListRow(parent, 104), removed_(std::move(removed)) {
  remove_.picture = "close";
}

void CtlReportItem::bind(const Report& report) {
  report_.emplace(report);
  showEnding(report);
  showLoot(report);
  FieldView nation = report.opponentInfo()["nation"];
  nation_.set(nation.str());
  nation_.show(!nation.str().empty());
  sentence_.set(getReportMsg(i.lng, report));
  revenge_.show(report.canRevenge());
  info_.show(report.mode());
  way_.name = report.side() == Report::attacker ? "AttackReport" : "DefenseReport";
}

void CtlReportItem::showEnding(const Report& report) {
  std::optional<Value> honor = report.honor();
  honor_.show(honor.has_value());
  honor_.set(getSignedNumberText(honor.value_or(0), i.lng));
  age_.since(i.d.serverTime - report.age());

  // Honor decides where the report has it: a defender with 0 or more has held, whatever isWon
  // says.
  bool isAttack = report.side() == Report::attacker, isHeld = honor ? *honor >= 0 : report.isWon();
  stars_.show(isAttack);
  result_.show(!isAttack);
  stars_.set(report.stars(), 3);
  // A revenge has a title of its own in place of win or loss.
  if (report.mode() && report.mode()->isRevenge)
    result_.set(getRedText(text("RevengedTitle")));
  else
    result_.set(isHeld ? getGreenText(text("WIN")) : getRedText(text("LOST")));
}

void CtlReportItem::showLoot(const Report& report) {
  auto show = [&](IconAmount& shown, const Report::Loot& lot) {
    std::string amount = getNumberText(lot.amount, i.lng);
    if (report.side() == Report::defender) amount = '-' + amount;
    if (lot.bonus > 0) amount += '+' + getGreenNumberText(lot.bonus, i.lng);
    if (lot.lost > 0) {
      // With 100 looted, 20 bonus and 30 lost, PartOf gets 90 and 120, and its red text replaces
      // what was built so far, the sign included.
      Value all = lot.amount + lot.bonus;
      amount = getRedText(
          i.lng.getText("PartOf", {getNumberText(all - lot.lost, i.lng), getNumberText(all, i.lng)}));
    }
    shown.icon.set(lot.good->picture);
    shown.set(std::move(amount));
  };
  showEach(loot_, lots_, report.loot(), show, "", Place(), look::small);
}

void CtlReportItem::onShown() {
  if (report_) report_->seen();
}

void CtlReportItem::revenge() { u.refused(report_->revenge()); }

void CtlReportItem::open() { u.openOver<CtlReportUI>(report_); }

void CtlReportItem::remove() {
  // removed_ comes last, so that whoever listens is told after the report was removed.
  report_->remove();
  removed_();
}
