// The game object: one run of the game, from its first screen to "start over" or quitting.
#pragma once

#include "engine/Node.h"
#include "storage/LngManager.h"
#include "ui/CtlChangeLng.h"
#include "ui/StartScenery.h"

class Game : public Root {
 public:
  explicit Game(Platform& platform);

 private:
  void changeLanguage(std::string_view code);

  LngManager lng_;
  StartScenery scenery_{this};
  Text title_{this, lng_.getText("GameTitle"), {0, 36, 960, 90}};
  CtlChangeLng changeLng_{this, lng_, [this](std::string_view code) { changeLanguage(code); }};
};
