/*
 * Shows one report in full: how it ended, loot and losses, both armies and what can be done about
 * it. about gives it the report, onShown fills the pieces from it, and onFrame checks that the
 * report is still there and refreshes which acts are offered. The act buttons are made in the
 * constructor, one for each row known by then, and share their index with reportActs().
 */
#include "battle/CtlReportUI.h"

#include "battle/BattleRules.h"
#include "battle/ReportText.h"
#include "core/Format.h"
#include "core/Goods.h"
#include "engine/ShowEach.h"
#include "storage/Database.h"

class CtlInventoryUI;

namespace {

constexpr Value kUnlimitedHonor = 22;  // the level of the barrack from which on it limits no honour

}  // namespace

CtlReportUI::CtlReportUI(UIEngine& engine) : Panel(engine, "AttackReport"_t) {
  hint_.down = Align::start;
  // Hidden until showActs finds the act on offer. Rows added after this panel is built get no
  // button, so they have to be there before.
  for (const ReportAct* act : i.battle.reportActs())
    acts_.push_back(&lootHead_.makeHidden<Button>(
        Words::key(act->caption), [this, act] { this->act(*act); }, Box{0, 0, 260, 0}, look::danger));
}

void CtlReportUI::about(const std::optional<Report>& report) {
  report_.reset();
  if (report) report_.emplace(*report);
}

void CtlReportUI::onShown() {
  // Without a report nothing is filled in, and onFrame closes the panel.
  if (!report_ || !*report_) return;
  title.set(report_->side() == Report::attacker ? "AttackReport"_t : "DefenseReport"_t);
  showEnding(*report_);
  showLoot(*report_);
  showArmies(*report_);
  showActs();
  all_.toStart();
}

void CtlReportUI::onFrame(float) {
  if (!report_ || !*report_) return u.unsetPopupUI();  // thrown away, or pushed out by newer ones
  showActs();
}

void CtlReportUI::showEnding(const Report& report) {
  FieldView record = report.record();
  attacker_.set(record["attackerPlayerInfo"], report.name(Report::attacker),
                record["attackerLostPercentage"].GetNumber());
  defender_.set(record["defenderPlayerInfo"], report.name(Report::defender),
                record["defenderLostPercentage"].GetNumber());
  // Counts for the defender only: the attack on him was a revenge, which replaces win and loss in
  // the title and keeps the danger colour even if he won.
  bool isRevenge = report.side() == Report::defender && report.mode() && report.mode()->isRevenge;
  bool isForBrotherhood = record["isBroRevenge"].b();
  result_.set(isRevenge        ? (isForBrotherhood ? "BroWanted"_t : "RevengedTitle"_t)
              : report.isWon() ? "WIN"_t
                               : "LOST"_t);
  result_.setColour(report.isWon() && !isRevenge ? look::yes : look::danger);
  stars_.set(report.stars(), 3);
  sentence_.set(getReportMsg(i.lng, report));
}

void CtlReportUI::Party::set(FieldView player, std::string_view name, Value lostPercent) {
  PlayerLine::Player shown = PlayerLine::read(player);
  shown.name = name;
  player_.set(shown);
  // With 30 percent lost the bar stands at 70 of 100 and is labelled with minus 30; with none lost
  // the label is empty.
  left_.set(100 - lostPercent, 100);
  left_.label.setColour(look::inkOnDark);
  left_.label.set(lostPercent > 0 ? getPercentText(-lostPercent, i.lng) : "");
}

void CtlReportUI::showLoot(const Report& report) {
  bool isAttack = report.side() == Report::attacker;
  std::vector<Lot> lots;
  // What remains in the end: 100 looted plus 20 bonus less 30 lost gives a tile of 90, and a lot
  // that comes to 0 gets none.
  for (const Report::Loot& lot : report.loot())
    if (Value come = lot.amount + lot.bonus - lot.lost; come != 0) lots.push_back({lot.good, lot.id, come});
  for (const Lot& find : report.finds()) lots.push_back(find);
  showEach(loot_, tiles_, lots, [](GoodTile& tile, const Lot& lot) { tile.set(lot); });
  loot_.show(!lots.empty());
  lootTitle_.set(isAttack ? "LootItemTitle"_t : "TakenFromYou"_t);
  lootTitle_.show(isAttack || !lots.empty());  // who has withstood an attack has lost nothing
  inventory_.show(isAttack && u.has(panelKey<CtlInventoryUI>()));
  std::optional<Value> honor = report.honor();
  honor_.show(honor.has_value());
  honor_.set(getSignedNumberText(honor.value_or(0), i.lng));
  // After an attack the hint shows up to level 21; a defender sees his own hint at any level.
  bool isLimited = i.d.db["buildings"]["barrackLv"] < kUnlimitedHonor;
  hint_.set(isAttack ? "HonorLimitBy"_t : "MaxDefenseNotice"_t);
  hint_.show(!isAttack || isLimited);
  const std::vector<Lot> lost = report.lost();
  lost_.show(!lost.empty());
  if (!lost.empty()) lost_.set(i.goods.getLostText(lost));
}

// Those of one type face each other. Types that neither has are left out.
void CtlReportUI::showArmies(const Report& report) {
  // The armies are paired by index, so both need their types in the same order.
  std::vector<Report::Troops> attacker = report.army(Report::attacker),
                              defender = report.army(Report::defender), pairs;
  for (size_t n = 0; n < std::max(attacker.size(), defender.size()); ++n) {
    auto at = [n](const std::vector<Report::Troops>& army) {
      return n < army.size() ? army[n] : Report::Troops{};
    };
    if (at(attacker).own == 0 && at(defender).own == 0) continue;
    for (auto* army : {&attacker, &defender}) {
      Report::Troops troops = at(*army);
      // Past the end of the shorter army there is no entry and so no type: it is taken from the
      // other side, which has one, so that both cards show the same type.
      if (troops.type.empty()) troops.type = (army == &attacker ? defender : attacker)[n].type;
      pairs.push_back(troops);
    }
  }
  showEach(armies_, cards_, pairs, [](UnitCard& card, const Report::Troops& troops) {
    card.set({.type = troops.type,
              .phase = troops.unitPhase,
              .lent = troops.isBorrowed,
              .own = troops.own,
              .star = troops.star,
              .lost = troops.lost,
              .atkBuff = troops.atkBuff,
              .healthBuff = troops.healthBuff});
  });
  Value council = report.councilBuff();
  council_.show(council > 0);
  council_.set([this, council] { return text("CouncilWWBuff", getPercentText(council, i.lng)); });
}

void CtlReportUI::showActs() {
  for (size_t n = 0; n < acts_.size(); ++n) acts_[n]->show(i.battle.reportActs()[n]->isOffered(i, *report_));
}

void CtlReportUI::act(const ReportAct& act) { u.refused(act.act(i, *report_)); }

void CtlReportUI::openInventory() { u.open<CtlInventoryUI>(); }
