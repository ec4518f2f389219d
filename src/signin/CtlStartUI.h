// The first screen on a device that knows no player: register, log in, or try the game as a guest.
#pragma once

#include "engine/Button.h"
#include "ui/Screen.h"
#include "ui/StartScenery.h"

class CtlStartUI : public Screen {
 public:
  explicit CtlStartUI(UIEngine& u);

 protected:
  void onShown() override;

 private:
  Routine tryGame();
  void chooseLanguage();

  StartScenery scenery_{this};
  Image figure_{this, "", {130, 150, 300, 300}};
  Text title_{this, "", {80, 40, 800, 90}};
  Button try_{this, "", [this] { start(tryGame()); }, {520, 190, 300, 64}};
  Button register_{this, "", {}, {520, 274, 300, 64}};
  Button login_{this, "", {}, {520, 358, 300, 64}};
  Button language_{this, "", [this] { chooseLanguage(); }, {780, 20, 160, 48}};
};
