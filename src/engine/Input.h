// What fingers, mouse and keys do, as the window reports it and as tests make it.
#pragma once

#include "engine/Geometry.h"

enum class Key {
  enter,
  escape,
  tab,
  backspace,
  del,
  left,
  right,
  up,
  down,
  home,
  end,
  selectAll,
  copy,
  cut,
  paste
};

struct InputEvent {
  enum Kind {
    press,
    move,
    release,  // finger or mouse; `touch` tells which
    wheel,    // `at`: where; `amount`: steps, y up
    text,     // typed letters
    keyDown,
    keyUp,
    focus,
    pause,  // gained or lost, see `on`
    quit
  } kind;
  Point at = {};
  int touch = 0;  // 0 is the mouse or the first finger
  Point amount = {};
  std::string letters = {};
  Key key = Key::enter;
  bool shift = false;
  bool on = false;
};
