#include "ui/Usable.h"

#include "engine/Button.h"
#include "ui/UIEngine.h"

void setUsable(Button& button, bool usable, std::string why) {
  button.setInteractable(usable || !why.empty());
  if (usable || why.empty()) return button.setRefusal({});
  button.setRefusal([&button, why = std::move(why)] { button.above<UIEngine>().toast(why, "red"); });
}

void setUsable(Node& tile, bool usable) { tile.grey = !usable; }
