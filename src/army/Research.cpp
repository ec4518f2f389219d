/*
 * Moves strategies forward one step at a time. whyNotResearch holds all the conditions, and
 * research checks them again before it pays and starts the timer. The strength grows only in
 * checkResearch, once the timed work is finished, so that has to be called regularly.
 */
#include "army/Research.h"

#include "core/Analytics.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "core/Strategies.h"
#include "core/Sync.h"
#include "core/TimedWork.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

void addResearch(DataEngine& i) {
  i.gemUsage.add(
      {.mode = "finishStrategyUpgrading",
       .event = "gemFinishStrategyUpgrading",
       .id = "strategyID",
       .work = kResearch,
       .record = [&i](FieldView info) -> Field { return i.d.db["strategies"][info["strategyID"].str()]; }});
}

Value strategyOpensAt(const DataEngine& i, std::string_view name) {
  return i.d.db["gameSettings"]["strategyControl"][name].GetNumber();
}

Cost researchCost(const DataEngine& i, std::string_view name) {
  FieldView step = nextStrategyStep(i.d.db, name);
  // Material comes first and civilizationRes second; research relies on this order when it reports
  // the amounts.
  return {{good::material, step["upgradeMaterial"]}, {good::civilizationRes, step["upgradeCivRes"]}};
}

Refusal whyNotResearch(const DataEngine& i, std::string_view name) {
  constexpr std::string_view kCant = "StrategyCantUpgrade!";
  FieldView all = i.d.db["strategies"], strategy = all[name];
  // The limit comes before the other conditions, so a strategy at its maximum is reported as
  // lastLevel, by which its row hides the next step. Without a record for the strategy this check
  // is skipped.
  if (strategy && strategy["raw"] >= i.d.db["Strategies"][name]["maxStrength"].GetNumber())
    return {Refusal::lastLevel};
  if (!nextStrategyStep(i.d.db, name)["upgradeTime"].IsNumber()) return {Refusal::gone};
  if (i.d.db["buildings"]["intelligenceLv"] < strategyOpensAt(i, name)) return {Refusal::locked};
  // One running strategy blocks them all, and the loop includes the strategy that is asked for.
  for (FieldView other : all)
    if (kResearch.isRunning(other)) return {.reason = Refusal::upgrading, .key = kCant};
  Refusal why = i.goods.lacking(researchCost(i, name));
  if (why) why.key = kCant;
  return why;
}

Refusal research(DataEngine& i, std::string_view name) {
  if (Refusal why = whyNotResearch(i, name)) return why;
  Cost cost = researchCost(i, name);
  // The work starts inside the payment, so that it can't run without having been paid.
  i.goods.spend(cost, "research", [&] {
    kResearch.start(i, i.d.db["strategies"][name], nextStrategyStep(i.d.db, name)["upgradeTime"].GetNumber());
  });
  std::string category = "UpgradeStrategy" + std::string(name);
  i.analytics.event(category, "Upgrade", "Material", cost.lots()[0].amount);
  i.analytics.event(category, "Upgrade", "CivRes", cost.lots()[1].amount);
  return {};
}

void checkResearch(DataEngine& i) {
  for (Field strategy : i.d.db["strategies"]) {
    if (!kResearch.finish(i, strategy)) continue;
    // The step is added only after finish has returned true for this strategy. With a strength of
    // 40 and an upgradeStep of 5 it becomes 45.
    strategy["raw"].IncNumber(i.d.db["Strategies"][strategy.key()]["upgradeStep"].GetNumber());
    i.shell.toast(i.lng.getText("Finished", {i.lng.getText(strategy.key() + "Name")}), "gold");
    i.d.syncLocalDB();
  }
}
