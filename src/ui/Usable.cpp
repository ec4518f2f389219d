#include "ui/Usable.h"

#include "engine/Button.h"
#include "ui/UIEngine.h"

void setUsable(Button& button, bool usable) {
  button.setInteractable(usable);
  button.setRefusal({});
}

void setUsable(Button& button, const Refusal& why) {
  if (why.key.empty()) return setUsable(button, !why);
  button.setInteractable(true);
  button.setRefusal([&button, why] { button.above<UIEngine>().refused(why); });
}

void setUsable(Node& tile, bool usable) { tile.grey = !usable; }
