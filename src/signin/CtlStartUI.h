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
  Room middle_ = Place::inside().middle({920, 590});
  CtlChangeLng languages_{this, middle_.bottom(144), 9};
  Text title_{this, "GameTitle"_t, middle_.top(90), look::name};
  Room ways_ = {middle_.rest().middle({680, 300}), 16};
  Image figure_{this, "", ways_.left({300, 300})};
  Room buttons_ = {ways_.right(300), 16};
  Button try_{this, "BtnTry"_t, [this] { start(tryGame()); }, buttons_.top(look::line), look::yes};
  Button register_{this, "BtnRegister"_t, {}, buttons_.top(look::line)};
  Button login_{this, "BtnLogin"_t, {}, buttons_.top(look::line)};
};
