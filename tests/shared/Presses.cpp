#include "tests/shared/Presses.h"

#include "core/DataEngine.h"
#include "core/Shell.h"
#include "ui/Panel.h"

namespace {

void collect(Node& node, const std::string& road, std::vector<Button*>& all, std::set<std::string>& seen) {
  if (!node.shown()) return;
  if (auto* button = dynamic_cast<Button*>(&node); button && button->interactable() && seen.insert(road).second)
    all.push_back(button);
  const bool areRows = className(node).starts_with("RowList<");
  int place = 0;
  for (Node* child : node.children())
    collect(*child, road + '/' + className(*child) + (areRows ? "" : std::to_string(place++)), all, seen);
}

}  // namespace

std::vector<Button*> buttonsOf(Node& node) {
  std::vector<Button*> all;
  std::set<std::string> seen;
  collect(node, "", all, seen);
  return all;
}

void goBack(PlayedGame& game) {
  for (int n = 0; n < 8; ++n) {
    if (game.hand.seek("CtlRewardUI")) game.hand.advance(3);
    if (game.hand.seek("RTSQuit") && !game.hand.seek<Panel>())
      game.engine().shell.exitRTS();
    else if (game.hand.seek<Panel>() || game.hand.seek("Question"))
      game.hand.key(Key::escape);
    else if (game.hand.seek("Menu"))
      return;
    game.hand.advance(0.4);
  }
}

bool leavesTheGame(PlayedGame& game, const Button& button) {
  return std::ranges::any_of(std::array{"Logout", "SwitchAccount"},
                             [&](const char* key) { return button.caption() == game.text(key); });
}
