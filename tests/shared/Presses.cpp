/*
 * Walks the tree of nodes for what can be pressed now, and finds the way back to the main screen.
 * buttonsOf() takes buttons only and drops repeated rows, while allThatTakesAPress() asks the hand
 * about layers and things too. Both return plain pointers into the living tree, which hold only as
 * long as those nodes do.
 */
#include "tests/shared/Presses.h"

#include "core/DataEngine.h"
#include "core/Shell.h"
#include "engine/World.h"
#include "ui/Panel.h"

namespace {

void collect(Node& node, const std::string& road, std::vector<Button*>& all, std::set<std::string>& seen) {
  if (!node.shown()) return;
  // The road is claimed last: a button that is off in the first row leaves it to one that is on in
  // the next.
  if (auto* button = dynamic_cast<Button*>(&node);
      button && button->interactable() && seen.insert(road).second)
    all.push_back(button);
  // Rows get no number, so the same button in two rows has the same road and counts once.
  const bool areRows = className(node).starts_with("RowList<");
  int place = 0;
  for (Node* child : node.children())
    collect(*child, road + '/' + className(*child) + (areRows ? "" : std::to_string(place++)), all, seen);
}

}  // namespace

std::vector<Node*> allThatTakesAPress(PlayedGame& game) {
  std::set<std::string> waysOut;
  for (const char* key : {"Logout", "Exit", "SwitchAccount", "BtnRegister"}) waysOut.insert(game.text(key));
  std::vector<Node*> found;
  const std::function<void(Node&)> look = [&](Node& node) {
    if (!node.shown()) return;
    const bool isOne =
        dynamic_cast<Button*>(&node) || dynamic_cast<Layer*>(&node) || dynamic_cast<Thing*>(&node);
    if (isOne && node.solid() && !waysOut.contains(node.caption()) && game.hand.whyNot(node).empty())
      found.push_back(&node);
    for (Node* child : node.children()) look(*child);
  };
  look(game.platform.game());
  return found;
}

std::vector<Button*> buttonsOf(Node& node) {
  std::vector<Button*> all;
  std::set<std::string> seen;
  collect(node, "", all, seen);
  return all;
}

void goBack(PlayedGame& game) {
  // Eight rounds at most, so a window that will not close cannot hold the test for ever.
  for (int n = 0; n < 8; ++n) {
    if (game.hand.seek("CtlRewardUI")) game.hand.advance(3);
    // A panel over the battle gets its escape first; the battle is left in a later round.
    if (game.hand.seek("RTSQuit") && !game.hand.seek<Panel>())
      game.engine().shell.exitRTS();
    else if (game.hand.seek<Panel>() || game.hand.seek("Question"))
      game.hand.key(Key::escape);
    else if (game.hand.seek("Menu"))
      return;
    game.hand.advance(0.4);
  }
}
