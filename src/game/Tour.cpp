/*
 * Leads a running game to the main screen by simulated presses and writes a picture of it. The
 * picture is written even if the screen didn't come in time, and the result then is false; an
 * exception is printed and gives false, too.
 */
#include "game/Tour.h"

#include "engine/Hand.h"
#include "engine/Platform.h"
#include "game/CtlNormal.h"
#include "game/Game.h"
#include "signin/CtlStartUI.h"

bool tour(Game& game, const std::filesystem::path& picture) {
  Platform& platform = game.platform();
  const LngManager& lng = game.engine().lng;
  Hand hand(platform);
  try {
    hand.waitUntil([&] { return hand.seek<CtlStartUI>() || hand.seek<CtlNormal>(); }, 60);
    if (hand.seek<CtlStartUI>()) hand.press(lng.getText("BtnTry"));
    bool arrived = hand.waitUntil([&] { return hand.seek<CtlNormal>(); }, 60);
    hand.advance(6);  // the welcome is over
    if (!platform.savePng(picture)) throw std::runtime_error("Can't write " + picture.string());
    std::cout << picture.string() << std::endl;
    return arrived;
  } catch (const std::exception& error) {
    std::cerr << error.what() << std::endl;
    return false;
  }
}
