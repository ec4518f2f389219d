// Keeps the player's data in step with the server: the heartbeats,
// the keys of what was told at once, and the server's clock.
//
// A heartbeat takes a copy of what was changed, and leaves when all of that is saved: the server never knows
// more than the device. What the server refuses goes with the next one.
//
// What the server must know at once makes the next heartbeat leave at once, so that a price and what it has
// bought travel together. The request that tells of the price alone follows when the heartbeat was taken.
#pragma once

#include "core/Cost.h"
#include "core/DataEngine.h"
#include "core/Interval.h"
#include "core/Notice.h"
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
    refused,  // or the answer makes no sense
    unknown,  // the server does not know the player, or not with this password
    resync,   // the player has played elsewhere: his data must be fetched by a new login
    stopped,  // there is no answer to come, or the game goes on in another application
  };
  // The first of a session, which tells everything. It is sent until the server takes it.
  RoutineOf<Outcome> heartbeatInit();
  RoutineOf<Outcome> heartbeat();  // one more, after one that is on its way
  // One if the server doesn't know yet that the player can pay this, or without a price what is marked: before a
  // request for which it must. False: the way in begins anew.
  RoutineOf<bool> beInStep(Cost price = {});

  void periodUpdate(double dt);  // in each fixed step: the next heartbeat, when it is due
  void beatSoon() { isUrgent_ = true; }
  bool isDue() const;
  void frameUpdate(double dt);  // the game's clock goes on
  void setClock(Value serverTime);
  void forgetSpendings();  // other data take the place of those that they were made from
  Notice<> resyncWanted;   // by the answer to one of these
  Notice<> signInWanted;   // the server doesn't know the player any more
  Notice<> newSettings;    // have come with one
  // The application in the store that takes the place of this one, by an answer of this run. Empty: there is none.
  std::string grandRedirectID() const;

  // --- What is told at once has a key. It counts as stored once the save that holds it is complete.
  void updateGem(std::string syncKey, Value usedGem) override;
  void uploadSyncData(std::string syncKey, BSONObject reduceData) override;
  void updateVIPPoints() override;
  void storeSyncKeys();  // before a save
  void syncKeysStored();
  void trimSyncKeys();

  // Whether a message or report comes for the first time. That is remembered for a day after the last time.
  bool isFirst(std::string_view id);

 private:
  using Requests = std::vector<std::function<void()>>;
  using Amounts = std::map<const Good*, Value>;
  struct News {
    Marks marks;
    Requests atOnce;
    Amounts amounts;  // which each heartbeat tells, without a mark
    Value asked;      // by the device's clock
  };
  bool isKnown(const Cost& price) const;
  bool goesOn(Outcome outcome);  // false: the way in begins anew
  void tellAtOnce(std::function<void()> request);
  RoutineOf<Outcome> send(const Service& service);
  Outcome receive(FieldView answer, const News& sent);
  bool hasAnswer() const { return deviceAhead_.has_value(); }  // to a heartbeat of this run
  bool hasSlept() const;
  Routine wakeUp();

  DataEngine& i_;
  Requests atOnce_;        // follow the next heartbeat that is taken
  Amounts told_;           // by the last one that was
  bool isUrgent_ = false;  // it has to leave at once
  std::string redirect_;   // to another application, which came with a refusal
  double part_ = 0;        // of a millisecond
  // How far the device's clock was ahead of the game's with the last answer.
  std::optional<Value> deviceAhead_;
  int waking_ = 0;
  Interval fullCheck_{1.7}, save_{10};
  int inFlight_ = 0;
  double waited_ = 0, late_ = 0;  // for an answer; when that is next told
  int errorTimes_ = 0;            // how often the game's clock was ahead of the server's
  std::vector<std::string> storing_;
};
