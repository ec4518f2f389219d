// Presses every button of every panel: each opens something, does something, or says why not.
#include "engine/ScrollView.h"
#include "engine/World.h"
#include "tests/shared/PlayedGame.h"
#include "ui/Screen.h"
#include "ui/TabView.h"

namespace {

// Opens each panel once per button, presses the button with that turn's number and waits for the
// screen to change. A panel is closed and opened anew before each press, because the press before
// may have changed it or opened another over it. What gives no answer is gathered in one string,
// so a single run names all silent buttons. A press that leads out of the game ends the run at
// once.
class EveryButton : public testing::Test {
 protected:
  // The buttons of a panel that can be pressed now, in the order in which they lie there. Of rows that look alike,
  // the first is enough.
  static std::vector<Button*> buttonsOf(Node& panel) {
    std::vector<Button*> all;
    std::map<std::string, int> seen;
    collect(panel, className(panel), all, seen);
    return all;
  }
  static void collect(Node& node, const std::string& road, std::vector<Button*>& all,
                      std::map<std::string, int>& seen) {
    if (!node.shown()) return;
    // The count of the road goes up only for a button that can be pressed, so a disabled one in
    // the first row does not hide its twin in the second.
    if (auto* button = dynamic_cast<Button*>(&node); button && button->interactable() && !seen[road]++)
      all.push_back(button);
    int position = 0;
    for (Node* child : node.children()) {
      // Children of a list get no position in their road. Two rows with the same classes then
      // share one road, and the second is passed over.
      bool isRow = className(node).starts_with("RowList<") || dynamic_cast<ScrollView*>(node.parent());
      collect(*child, road + '/' + className(*child) + (isRow ? "" : std::to_string(position++)), all, seen);
    }
  }

  bool leadsOut(const std::string& caption) {
    return std::ranges::any_of(std::initializer_list<const char*>{"Logout", "SwitchAccount"},
                               [&](const char* key) { return game->text(key) == caption; });
  }

  void closeAll() {
    for (int n = 0; n < 6 && (u().activePopupUI() || game->hand.sees("Question")); ++n) {
      game->hand.key(Key::escape);
      game->hand.advance(0.4);
    }
    u().unsetPopupUI();
  }
  UIEngine& u() { return game->hand.find<UIEngine>(); }

  void pressAll();

  TestServer server;
  TestFolder device;
  std::unique_ptr<PlayedGame> game = std::make_unique<PlayedGame>(server, device.path);
};

void EveryButton::pressAll() {
  ASSERT_TRUE(game->reachesMain()) << game->hand.screen();
  game->hand.advance(5);
  std::string silent;
  int pressed = 0;
  for (PanelKey key : u().panels()) {
    Node& panel = u().panel(key);
    if (dynamic_cast<Screen*>(&panel) || dynamic_cast<Layer*>(&panel)) continue;
    std::set<std::string> done;
    // Both limits start at 1 so that the panel is opened at all. The true numbers of pages and
    // buttons are learnt inside and read again each turn.
    for (size_t page = 0, pages = 1; page < pages; ++page) for (size_t n = 0, count = 1; n < count; ++n) {
      closeAll();
      u().setPopupUI(panel, "1");
      auto* tabs = game->hand.seek<TabView>();
      if (tabs) {
        pages = tabs->pages().size();
        if (page < pages) tabs->choose(tabs->pages()[page]);
      }
      game->hand.advance(0.6);
      auto buttons = buttonsOf(panel);
      count = buttons.size();
      if (n >= count) break;
      // The tab buttons can be met on each page, so they are pressed from the first page only.
      if (tabs && className(*buttons[n]) == "TabButton" && page) continue;
      if (leadsOut(buttons[n]->caption())) continue;
      std::string name = std::to_string(page) + " " + className(panel) + "/" + className(*buttons[n]) + " \"" + buttons[n]->caption() + '"';
      if (getenv("LOUD")) std::cerr << name << std::endl;
      std::string before = game->hand.screen();
      try {
        game->hand.press(*buttons[n]);
      } catch (const std::exception& why) {
        silent += name + ": " + why.what() + '\n';
        continue;
      }
      ++pressed;
      bool answers = game->hand.waitUntil([&] { return game->hand.screen() != before; }, 1.5);
      if (!answers) silent += name + '\n';
      if (!game->hand.seek("CtlNormal")) {
        silent += name + " leads out of the game\n";
        ASSERT_TRUE(false) << silent << game->hand.screen();
      }
    }
  }
  EXPECT_EQ(silent, "");
  std::cerr << pressed << " pressed\n";
}

TEST_F(EveryButton, AnswersANewPlayer) {
  ASSERT_TRUE(game->tryAsGuest());
  pressAll();
}

TEST_F(EveryButton, AnswersAGrownOne) {
  ASSERT_TRUE(game->signIn(grownLogsIn));
  pressAll();
}

}  // namespace
