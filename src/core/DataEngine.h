// Where every part of the game finds the others. `Game` makes the objects; this only names them.
#pragma once

#include "core/Badges.h"
#include "core/Shell.h"
#include "datatree/BSONObject.h"
#include "engine/Random.h"

class Accounts;
class ActiveX;
class Analytics;
class BuffManager;
class Cities;
class City;
class Database;
class GemUsage;
class Goods;
class LngManager;
class LocalAccounts;
class Loot;
class Platform;
class RTSX;
class RemoteDatabaseX;
class Sync;
class TimeService;
class TranslationSystem;
class Units;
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
  Goods& goods;
  GemUsage& gemUsage;
  Units& units;
  TimeService& t;
  BuffManager& bm;
  City& city;
  TranslationSystem& translation;
  ActiveX& a;
  RTSX& rtsX;
};

class DataEngine : public Features {
 public:
  explicit DataEngine(Features features) : Features(features) {}

  Random random;
  Loot loot();  // what the player can find now
  Badges badges;
  BSONObject ramSynckeys;  // of what was told at once since the last save, and when that was

  // The arenas of the real-time map that are known, by their ids, and the one that was last shown.
  BSONObject rtsArenaData = BSONObject::obj();
  std::string activeUAID;

  // What is worked on; each list of `Work` names the switch that it needs.
  bool enableRUpdate = false;  // the link to the server, and its answers
  bool enableHeartbeat = false;
  bool enableAUpdate = false;      // the chat
  bool enableRTSUpdate = false;    // the link to the map's server, and its answers
  bool enableFrameUpdate = false;  // the features
};
