// The real game without a server, stopped before its first frame: a place to ask its rules.
#pragma once

#include "core/DataEngine.h"
#include "core/Path.h"
#include "core/StartOptions.h"
#include "storage/Database.h"
#include "tests/shared/TestPlatform.h"

class RulesGame : private TestFolder {
 public:
  explicit RulesGame(std::string_view player);

  static constexpr Value now = 1'800'000'000'000;

  FieldView at(std::string_view path) { return fieldAt(FieldView(i.d.db), path); }

  std::string events();  // what was told of the player since the last call, as in "incGem Plus 11"
  std::string toasts();

 private:
  DataEngine& play();

  StartOptions options_{.analyticsFile = *this / "events"};

 public:
  GamePlatform platform{testOptions(path)};
  DataEngine& i = play();

 private:
  std::ifstream told_{*this / "events"};
};
