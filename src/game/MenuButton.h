// A way from the main screen to somewhere else: picture and caption on a tile. Where it leads nowhere yet,
// only the picture is pale: the tile keeps its colour.
#pragma once

#include "engine/Button.h"

class MenuButton : public Button {
 public:
  // `name` is the key of the caption, and the picture's name.
  MenuButton(Parent parent, const std::string& name, Action action, Box place,
             Colour face = look::nightLight);

  void setUsable(bool usable);

 protected:
  void arrange() override;
  void draw(Canvas& canvas) override;
};
