// Keeps the player's data in step with the server: the heartbeat, and the server's clock between two of them.
#pragma once

#include "core/DataEngine.h"
#include "core/Reporter.h"
#include "core/SyncMarks.h"
#include "datatree/BSONObject.h"
#include "engine/Routine.h"

struct Service;

class Sync : public SyncMarks, public Reporter {
 public:
  explicit Sync(DataEngine& i);

  enum class Outcome {
    answered,
    refused,
    resync,   // the player has played elsewhere: his data must be fetched by a new login
    stopped,  // there is no answer to come
  };
  RoutineOf<Outcome> heartbeatInit();  // the first of a session
  RoutineOf<Outcome> heartbeat();

  void frameUpdate(double dt);  // the game's clock goes on

  void updateGem(std::string syncKey, Value usedGem) override;
  void uploadSyncData(std::string syncKey, BSONObject reduceData) override;
  void updateVIPPoints() override;

 private:
  RoutineOf<Outcome> send(const Service& service);
  void apply(FieldView answer);

  DataEngine& i_;
  double part_ = 0;  // of a millisecond
};
