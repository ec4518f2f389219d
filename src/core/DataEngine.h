// Where every part of the game finds the others. `Game` makes the objects; this only names them.
#pragma once

#include "core/CtlNoticeSystem.h"
#include "core/Shell.h"
#include "engine/Random.h"

class Accounts;
class Analytics;
class Cities;
class Database;
class LngManager;
class LocalAccounts;
class Platform;
class RemoteDatabaseX;
class Sync;
struct Settings;

struct Features {
  Platform& platform;
  const Settings& settings;
  Shell& shell;
  LngManager& lng;
  LocalAccounts& localAccounts;
  Database& d;
  RemoteDatabaseX& r;
  Sync& sync;
  Accounts& accounts;
  Cities& cities;
  Analytics& analytics;
};

class DataEngine : public Features {
 public:
  explicit DataEngine(Features features) : Features(features) {}

  Random random;
  CtlNoticeSystem ctlNoticeSystem;

  // What is worked on; each list of `Work` names the switch that it needs.
  bool enableRUpdate = false;  // the link to the server, and its answers
  bool enableHeartbeat = false;
  bool enableFrameUpdate = false;  // the features
};
