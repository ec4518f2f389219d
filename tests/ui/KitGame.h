// The game without a server and without its start: an empty stage for pieces of the kit.
#pragma once

#include "core/StartOptions.h"
#include "storage/Database.h"
#include "tests/shared/TestPlatform.h"
#include "ui/Panel.h"
#include "ui/Screen.h"

class Stage : public Screen {
 public:
  using Screen::Screen;
  using Screen::text;
};

class KitGame : public testing::Test {
  TestFolder device_;
  const StartOptions options_{.lng = "EN", .kit = true};

 protected:
  GamePlatform platform{testOptions(device_.path)};
  UIEngine& u = play();
  DataEngine& i = u.i;
  Hand hand{platform};
  Stage& stage = u.panel<Stage>();

 private:
  UIEngine& play();
};
