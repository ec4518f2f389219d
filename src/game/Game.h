// The game object: one run of the game, from its first screen to "start over" or quitting.
#pragma once

#include "core/Settings.h"
#include "engine/Text.h"
#include "net/RemoteDatabaseX.h"
#include "storage/FileIO.h"
#include "storage/LngManager.h"
#include "ui/StartScenery.h"
#include "ui/UIEngine.h"

class Game : public Root {
 public:
  explicit Game(Platform& platform, const RemoteDatabaseX::Settings& link = {});

 protected:
  void onShown() override { start(loadTables()); }
  void onStep() override { r_.update(); }
  void onFrame(float) override;

 private:
  void changeLanguage(std::string_view code);
  Routine loadTables();

  Settings settings_;
  Shell shell_;
  LngManager lng_;
  Network network_;
  RemoteDatabaseX r_;
  FileIO fio_;
  std::optional<DataFiles> tables_;
  DataEngine i_;
  UIEngine u_{this, i_};
  StartScenery scenery_{u_.world};
  Text title_{u_.screens, lng_.getText("GameTitle"), {0, 36, 960, 90}};
};
