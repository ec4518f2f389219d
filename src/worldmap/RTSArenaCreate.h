// The form for an arena of the player's own. The server opens its arenas itself, so nothing is sent.
#pragma once

#include "engine/Button.h"
#include "engine/InputField.h"
#include "ui/Piece.h"
#include "worldmap/ArenaForm.h"

class RTSArenaCreate : public Piece {
 public:
  explicit RTSArenaCreate(Parent parent);

 private:
  void createWorld();

  Room room_{Place::inside()};
  Button create_{this, "SetUpArena"_t, [this] { createWorld(); }, room_.bottom({280, look::line}), look::yes};
  Text hint_{this, "ServerOpensArenas"_t, room_.bottom(46), look::centred(look::small)};
  std::vector<InputField*> fields_;  // in the order of the form's entries
};
