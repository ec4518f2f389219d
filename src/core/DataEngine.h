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
class Database;
class Deeds;
class Feature;
class GameSettings;
class GemUsage;
class Goods;
class LngManager;
class LocalAccounts;
class Loot;
class Opponents;
class Parcels;
class Platform;
class RTSX;
class Ranks;
class RemoteDatabaseX;
class Sync;
class TimeService;
class TranslationSystem;
class Units;
struct StartOptions;

class ArmyRules;
class BattleRules;
class BrotherhoodRules;
class City;
class GuideRules;
class InventoryRules;
class KingRules;
class NationRules;
class QuestRules;
class ShopRules;
class SocialRules;
class WorldMapRules;

struct Parts {
  Platform& platform;
  const StartOptions& options;
  Shell& shell;
  LngManager& lng;
  LocalAccounts& localAccounts;
  Database& d;
  GameSettings& gameSettings;  // the server's constants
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
  TranslationSystem& translation;
  ActiveX& a;
  RTSX& rtsX;
  Deeds& deeds;
  Ranks& ranks;
  Opponents& opponents;
  Parcels& parcels;

  // The features' rules, in the order of the house.
  City& city;
  ArmyRules& army;
  InventoryRules& inventory;
  KingRules& king;
  BattleRules& battle;
  QuestRules& quests;
  ShopRules& shop;
  SocialRules& social;
  BrotherhoodRules& brotherhood;
  NationRules& nation;
  WorldMapRules& worldMap;
  GuideRules& guide;
};

class DataEngine : public Parts {
 public:
  explicit DataEngine(Parts parts) : Parts(parts) {}

  std::vector<Feature*> features;  // in the order of the house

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
