// Where every part of the game finds the others. `Game` makes the objects; this only names them.
#pragma once

#include "core/Shell.h"
#include "engine/Random.h"

class LngManager;
class Platform;
struct Settings;

struct Features {
  Platform& platform;
  const Settings& settings;
  Shell& shell;
  LngManager& lng;
};

class DataEngine : public Features {
 public:
  explicit DataEngine(Features features) : Features(features) {}

  Random random;
};
