// Finding opponents, attacking them, and what comes of it.
#pragma once

#include "battle/Arena.h"
#include "battle/Attacks.h"
#include "battle/BattleWay.h"
#include "battle/Expedition.h"
#include "battle/Matches.h"
#include "battle/ReportAct.h"
#include "battle/Search.h"
#include "combat/Encounter.h"
#include "combat/Estimates.h"
#include "core/Feature.h"

class BattleRules : public Feature {
 public:
  explicit BattleRules(DataEngine& i);

  void addPanels(UIEngine& u) override;
  void start() override;
  void frame(double) override;

  // The kinds of battles that the game knows. Who adds one keeps the row.
  void add(const AttackMode& mode) { modes_.push_back(&mode); }
  const AttackMode* mode(std::string_view name) const;  // none: there is no such kind

  // The ways into battle, likewise.
  void add(const BattleWay& way) { ways_.push_back(&way); }
  const BattleWay* way(std::string_view name) const;  // none: there is no such way yet

  // What can be done about a report, likewise.
  void add(const ReportAct& act) { reportActs_.push_back(&act); }
  const std::vector<const ReportAct*>& reportActs() const { return reportActs_; }

  Matches matches{i_};
  Search search{i_};
  Attacks attacks{i_, search};
  Arena arena{i_};
  Expedition expedition{i_};

  // What an attack with so many stars would bring. Nothing for an unknown opponent.
  BattleLoot loot(const BattleMode& mode, std::string_view id, int stars = 3) const;
  BattleHonor honor(const BattleMode& mode, std::string_view id, int stars = 3) const;
  Encounter meet(const BattleMode& mode, std::string_view id) const;
  Battle prepare(const Encounter& encounter) const;  // with --debug, the log tells what strengthens whom

  // The newest first. Battles under way are not among them.
  std::vector<Report> reports(Report::Side side) const;
  Notice<const Report&> reportSeen;  // its row was

 private:
  std::vector<const AttackMode*> modes_;
  std::vector<const BattleWay*> ways_;
  std::vector<const ReportAct*> reportActs_;
};
