/*
 * Starts the game with the kit's options and shows its empty stage.
 */
#include "tests/ui/KitGame.h"

#include "game/Game.h"

UIEngine& KitGame::play() {
  platform.play<Game>(std::cref(options_));
  auto& engine = Hand(platform).find<UIEngine>();
  engine.add<Stage>();
  engine.showScreen<Stage>();
  return engine;
}
