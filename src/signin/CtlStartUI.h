// The first screen on a device that knows no player: register, log in, or try the game as a guest.
#pragma once

#include "engine/Button.h"
#include "ui/Screen.h"
#include "ui/StartScenery.h"

class CtlStartUI : public Screen {
 public:
  explicit CtlStartUI(UIEngine& u);

 private:
  Routine tryGame();
  void chooseLanguage();

  StartScenery scenery_{this};
  Image figure_{this, "", {130, 150, 300, 300}};
  Text title_{this, "GameTitle"_t, {80, 40, 680, 90}, look::name};
  Button try_{this, "BtnTry"_t, [this] { start(tryGame()); }, {520, 190, 300, look::line}, look::yes};
  Button register_{this, "BtnRegister"_t, {}, {520, 270, 300, look::line}};
  Button login_{this, "BtnLogin"_t, {}, {520, 350, 300, look::line}};
  Button language_{
      this, std::string(i.lng.language().name), [this] { chooseLanguage(); }, {780, 16, 164, look::touch}};
};
