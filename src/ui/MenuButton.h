// A way to somewhere else: picture and caption on a tile. Where it leads nowhere yet, only the picture is
// pale: the tile keeps its colour.
#pragma once

#include "core/Refusal.h"
#include "engine/Button.h"

class MenuButton : public Button {
 public:
  // `name` is the key of the caption, and the picture's name.
  MenuButton(Parent parent, const std::string& name, Action action, Box place,
             Colour face = look::nightLight);

  void setUsable(bool usable, const Refusal& why = {});  // it answers with a refusal that has a text

 protected:
  void arrange() override;
  void draw(Canvas& canvas) override;

 private:
  bool pale_ = false;
};
