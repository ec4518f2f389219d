/*
 * Shows each strategy with its strength, its effect and one of three states: locked, running or
 * ready for the next step. Nothing is decided here, as costs and refusals come from the research
 * functions.
 */
#include "army/CtlResearchUI.h"

#include "army/Research.h"
#include "city/City.h"
#include "city/CtlBuildingPopupInfo.h"
#include "core/BuffManager.h"
#include "core/Format.h"
#include "core/GemUsage.h"
#include "core/Strategies.h"
#include "core/TimedWork.h"
#include "storage/Database.h"
#include "ui/Usable.h"

CtlResearchUI::CtlResearchUI(UIEngine& engine) : Panel(engine, "BtnResearch"_t) {
  tabs.action("BtnInfo"_t, [this] { u.open<CtlBuildingPopupInfo>(i.city.find(kind::intelligence).id()); });
}

void CtlResearchUI::onShown() {
  strategies_.fill(kStrategies,
                   [](CtlStrategyItem& row, const Strategy& strategy) { row.bind(strategy.name); });
}

void CtlStrategyItem::bind(std::string_view strategy) {
  name_ = strategy;
  icon_.set(name_);
  title_.set(Words::key(name_ + "Name"));
  desc_.down = Align::start;
}

void CtlStrategyItem::update() {
  FieldView strategy = i.d.db["strategies"][name_], table = i.d.db["Strategies"][name_];
  Value raw = strategy["raw"].GetNumber(), bonus = scaled(raw, i.bm.getStrategyBroBuff(name_));
  // A negative bonus doesn't lower the effect: with raw 200 and a bonus of -20, strategyEffect
  // gets 200, and the line of the strength shows no bonus either.
  auto effect = static_cast<double>(strategyEffect(safeAdd(raw, std::max<Value>(0, bonus))));
  desc_.set(text(name_ + "Desc") + " (" + getPercentText(effect, 1, i.lng) + ')');
  strength_.set(text("StrategyPower") + " : " + getNumberText(raw, i.lng) +
                (bonus > 0 ? '+' + getNumberText(bonus, i.lng) : ""));
  bar_.set(raw, table["maxStrength"].GetNumber());

  Value opensAt = strategyOpensAt(i, name_);
  if (i.d.db["buildings"]["intelligenceLv"] < opensAt)
    lock_.opensAt(text("Intelligence"), opensAt);
  else
    lock_.open();

  Refusal why = whyNotResearch(i, name_);
  bool isRunning = kResearch.isRunning(strategy);
  running_.show(isRunning && !lock_.on());
  // The lock, the running work and the next step exclude each other. At the last level with
  // nothing running, an unlocked row shows neither of the latter two.
  next_.show(!isRunning && !lock_.on() && why.reason != Refusal::lastLevel);
  running_.until(strategy[kResearch.until].GetNumber());
  cost_.set(researchCost(i, name_));
  setUsable(upgrade_, why);
}

void CtlStrategyItem::upgrade() {
  Refusal why = research(i, name_);
  u.toast(text(why ? "StrategyCantUpgrade!" : "StrategyUpgrading"), why ? "red" : "green");
}

void CtlStrategyItem::finishNow() {
  // The mode and the key strategyID must match the entry made in addResearch, whose record
  // function finds the strategy by that id.
  i.gemUsage.gemRequest("finishStrategyUpgrading", "GemRequestStrategy", {{"strategyID", name_}});
}
