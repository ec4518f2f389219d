// The game object: one run of the game, from the loading screen to logout or
// quitting. It makes everything, and holds the order in which things happen:
// starting (Start.cpp), each step and frame (Game.cpp), leaving (Leave.cpp).
#pragma once

#include "army/ArmyRules.h"
#include "battle/BattleRules.h"
#include "brotherhood/BrotherhoodRules.h"
#include "city/City.h"
#include "core/Accounts.h"
#include "core/ActiveX.h"
#include "core/Analytics.h"
#include "core/BuffManager.h"
#include "core/Cities.h"
#include "core/Deeds.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "core/Opponents.h"
#include "core/Parcels.h"
#include "core/RTSX.h"
#include "core/Ranks.h"
#include "core/StartOptions.h"
#include "core/Sync.h"
#include "core/TimeService.h"
#include "core/TranslationSystem.h"
#include "core/Units.h"
#include "game/TimeTrace.h"
#include "game/Work.h"
#include "guide/GuideRules.h"
#include "inventory/InventoryRules.h"
#include "king/KingRules.h"
#include "nation/NationRules.h"
#include "quests/QuestRules.h"
#include "shop/ShopRules.h"
#include "signin/SignIn.h"
#include "social/SocialRules.h"
#include "storage/Database.h"
#include "storage/GameSettings.h"
#include "storage/LngManager.h"
#include "ui/UIEngine.h"
#include "worldmap/WorldMapRules.h"

class Game : public Root {
 public:
  Game(Platform& platform, const StartOptions& options);
  ~Game() override { platform().log.verbose = wasVerbose_; }

  DataEngine& engine() { return i; }  // for tests

 protected:
  void onShown() override { start(run()); }
  void onStep() override { stepWork_.run(Platform::step); }
  void onFrame(float dt) override { frameWork_.run(dt); }
  void quitWanted() override { start(leave(true)); }

 private:
  // --- Starting
  Routine run();
  RoutineOf<bool> load();        // the stored player; false: somebody has to sign in
  Routine enter(bool isLoaded);  // until the player is in step with the server
  RoutineOf<bool> firstHeartbeat();
  Routine signIn();
  Routine loadCities();
  void finish();
  Routine play();

  // --- Leaving
  Routine signOff();
  Routine leave(bool toQuit);  // else the game starts over
  Routine askToQuit();
  void comeAgain();  // as at a start, but nobody asks which account

  static constexpr char kComesAgain[] = "comesAgain";  // the preference that tells the next start who
  void forFeatures(const std::function<void(Feature&)>& what);
  void applyPreferences();
  void connect();
  void checkRedirect();

  const StartOptions& options_;
  Shell shell_;
  LngManager lng_;
  LocalAccounts localAccounts_;
  Nucleus nucleus_;
  Database d_;
  GameSettings gameSettings_;
  Network network_;
  RemoteDatabaseX r_;
  DataEngine i;
  Sync sync_{i};
  Accounts accounts_{i};
  Cities cities_;
  FileIO fio_;
  Analytics analytics_;
  ActiveX a_{i, network_};
  RTSX rtsX_{i, network_};
  Goods goods_{i, sync_};
  GemUsage gemUsage_{i};
  Units units_;
  TimeService t_{i};
  BuffManager bm_{i};
  TranslationSystem translation_{i};
  Deeds deeds_;
  Ranks ranks_{i};
  Opponents opponents_{i};
  Parcels parcels_{i};

  // The features, in the order of the house.
  City city_{i};
  ArmyRules army_{i};
  InventoryRules inventory_{i};
  KingRules king_{i};
  BattleRules battle_{i};
  QuestRules quests_{i};
  ShopRules shop_{i};
  SocialRules social_{i};
  BrotherhoodRules brotherhood_{i};
  NationRules nation_{i};
  WorldMapRules worldMap_{i};
  SignIn signIn_{i};
  GuideRules guide_{i};

  UIEngine u{this, i};

  TimeTrace trace_{i};
  WorkList stepWork_, frameWork_;
  const bool wasVerbose_ = platform().log.verbose;  // before a tester came
  bool leaving_ = false, quitting_ = false;
  int signingOff_ = 0;
};
