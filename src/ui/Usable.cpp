/*
 * Joins a button to the reason why it can't be used, and puts such a reason into words. The button
 * keeps its own copy of the refusal and hands it to the UIEngine above it when it is pressed.
 */
#include "ui/Usable.h"

#include "core/Format.h"
#include "core/Goods.h"
#include "engine/Button.h"
#include "ui/Requirement.h"
#include "ui/UIEngine.h"

namespace {

// The amount is what is still missing: 3 levels missing with 5 held become 8. The lot is a copy,
// so the refusal keeps its own amount.
std::string lacked(const DataEngine& i, Lot lot) {
  // Of a level that is too low the player reads which one he needs.
  if (lot.good->price == Good::Price::level)
    lot.amount = safeAdd(lot.amount, i.goods.held(*lot.good, lot.id));
  return neededText(i, lot);
}

}  // namespace

void setUsable(Button& button, const Refusal& why) {
  button.setInteractable(true);
  if (why)
    button.setRefusal([&button, why] { button.above<UIEngine>().refused(why); });
  else
    button.setRefusal({});
}

void setUsable(Button& button, bool usable, std::string_view otherwise) {
  setUsable(button, usable ? Refusal() : Refusal{.reason = Refusal::locked, .key = otherwise});
}

void setUsable(Node& tile, bool usable) { tile.grey = !usable; }

// From the most exact answer to the vaguest: a text of its own, the last level, the list of what
// is lacking, and without such a list a general sentence.
std::string whyText(const DataEngine& i, const Refusal& why) {
  if (!why || !why.key.empty()) return why.text(i.lng);
  if (why.reason == Refusal::lastLevel) return i.lng.getText("MaxedLv");
  if (why.lacks.empty()) return i.lng.getText(why.reason == Refusal::missing ? "ChooseAmount" : "NotNow");
  std::string all;
  for (const Lot& lot : why.lacks) addToList(all, lacked(i, lot), i.lng);
  return i.lng.getText("StillMissing", {all});
}
