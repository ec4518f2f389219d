// The player's part in the missions of his council. What he does earns points, the points fill three phases, and each
// phase pays him. The server adds up who has most.
#pragma once

#include "core/DataEngine.h"
#include "core/MissionKind.h"
#include "engine/Routine.h"
#include "quests/Worth.h"

class Missions {
 public:
  explicit Missions(DataEngine& i) : i_(i) {}

  void start();  // the server hears of the points that it doesn't know
  void frame();
  void count(const Worth& worth, const Done& done);

  bool isActive(const MissionKind& kind) const;  // points count
  Value getMissionPoints(const MissionKind& kind) const { return record(kind)["curPoints"].GetNumber(); }
  double getMissionProcess(const MissionKind& kind) const;  // 0 to 1: a third for each phase

  struct Phase {
    Lot reward;
    bool isReached = false, isClaimed = false;
  };
  std::array<Phase, 3> phases(const MissionKind& kind) const;
  // Also after the end of a mission, until the next one begins.
  bool isMissionClaimable(const MissionKind& kind) const;
  void claimMissionRewards(const MissionKind& kind);

 private:
  FieldView record(const MissionKind& kind) const;
  FieldView settings() const;
  void checkMissionFuncNum();
  void checkNationMissionReward();
  void addMissionPoints(Value points);
  Routine tellServer();

  DataEngine& i_;
  std::optional<Value> added_;  // in this frame
  int telling_ = 0;
};
