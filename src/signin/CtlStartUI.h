// The first screen on a device that knows no player: register, log in, or try the game as a guest.
#pragma once

#include "engine/Button.h"
#include "ui/CtlChangeLng.h"
#include "ui/Screen.h"
#include "ui/StartScenery.h"

class CtlStartUI : public Screen {
 public:
  explicit CtlStartUI(UIEngine& u);

 private:
  Routine tryGame();

  StartScenery scenery_{this};
  Image figure_{this, "", {140, 140, 300, 300}};
  Text title_{this, "GameTitle"_t, {80, 30, 800, 90}, look::name};
  Button try_{this, "BtnTry"_t, [this] { start(tryGame()); }, {520, 170, 300, look::line}, look::yes};
  Button register_{this, "BtnRegister"_t, {}, {520, 250, 300, look::line}};
  Button login_{this, "BtnLogin"_t, {}, {520, 330, 300, look::line}};
  CtlChangeLng languages_{this, {20, 464, 920, 144}, 9};
};
