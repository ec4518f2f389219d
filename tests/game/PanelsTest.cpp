// Opens every panel of the game, and the sheet of the kit, in every language, also on a phone, and in two of them on a
// tablet and a large screen: nothing may be missing, cut off, covered, outside of the screen, at the edge of its plate,
// too small for a finger or for eyes, or as pale as what lies behind it.
//
//   PICTURES=1 ./test Panels    also writes them to build/panels/
#include "battle/BattleRules.h"
#include "battle/CtlBattleUI.h"
#include "battle/CtlReportUI.h"
#include "brotherhood/BrotherhoodRules.h"
#include "engine/Button.h"
#include "engine/World.h"
#include "nation/CtlWWBattlePreUI.h"
#include "nation/CtlWWDeployUI.h"
#include "storage/Languages.h"
#include "tests/shared/Audit.h"
#include "tests/shared/Contrast.h"
#include "tests/shared/Plates.h"
#include "tests/shared/Presses.h"
#include "ui/KitSheet.h"
#include "ui/TabView.h"
#include "worldmap/RTSDeployUI.h"

class CtlAnnouncementUI;
class RTSJoinConfirmUI;
class RTSLocationDeploy;
class RTSLocationInfo;

namespace {

using WindowSize = std::pair<int, int>;
const std::vector<WindowSize> kWindows{{1440, 960}, {844, 390}, {1024, 768}, {1920, 1080}};

constexpr const char* kAmsterdam = "237a8165-86bf-3112-cafe-28205738c485";

bool holdsRows(const Node& list) {
  return std::ranges::any_of(list.children(), [](Node* child) {
    return child->shown() && (!dynamic_cast<Sequence*>(child) || holdsRows(*child));
  });
}

// Lists without a row that don't say why: `whenEmpty` does.
std::string silentLists(const Node& node) {
  std::string found;
  auto* list = dynamic_cast<const ScrollView*>(&node);
  if (list && !holdsRows(list->content) && std::ranges::none_of(list->children(), [](Node* child) {
        return child->shown() && !child->caption().empty();
      }))
    found = className(node) + '\n';
  for (const Node* child : node.children())
    if (child->shown()) found += silentLists(*child);
  return found;
}

class AllPanels : public testing::Test {
 protected:
  AllPanels(std::string itsLanguage, std::string whose, std::vector<WindowSize> itsWindows = kWindows)
      : language(std::move(itsLanguage)), mark(std::move(whose)), windows(std::move(itsWindows)) {}

  // What the log tells of missing texts, missing pictures and errors.
  static std::string complaints(Platform& platform) {
    std::string all;
    for (auto& line : platform.log.lines())
      if (line.level == Log::error || line.text.starts_with("多国 key 不存在") ||
          line.text.starts_with("No text"))
        all += line.text + '\n';
    platform.log.clear();
    return all;
  }

  void look(Platform& platform, const Node& node, const std::string& name) {
    platform.paint();  // asks for the pictures
    EXPECT_EQ(complaints(platform), "");
    if (!std::getenv("PICTURES")) return;
    std::filesystem::path folder = PALISADE_ROOT "/build/panels";
    std::filesystem::create_directories(folder);
    EXPECT_TRUE(platform.savePng(folder / (className(node) + name + "-" + mark + ".png")));
  }

  // A panel that is about something is opened by whoever knows it. False: a new player doesn't have that yet.
  bool open(PlayedGame& game, UIEngine& u, PanelKey key) {
    auto& battle = game.engine().battle;
    if (key == panelKey<CtlBattleUI>()) {
      if (battle.search.begin(attack::normal)) return false;
      return game.hand.waitUntil([&] { return u.panel(key).shown(); });
    }
    if (key == panelKey<CtlReportUI>()) {
      auto reports = battle.reports(Report::defender);
      if (reports.empty()) return false;
      u.open<CtlReportUI>(std::optional(reports.front()));
    } else if (auto subject = subjects().find(key); subject != subjects().end()) {
      u.open(key, subject->second);
    } else {
      u.setPopupUI(u.panel(key), "1");  // of the palace, if it is about a building
    }
    return true;
  }
  // What panels of cities and of the real-time map are about.
  static const std::map<PanelKey, About>& subjects() {
    static const std::map<PanelKey, About> all{
        {panelKey<CtlAnnouncementUI>(), "The server rests tonight, from two o'clock until three."},
        {panelKey<RTSJoinConfirmUI>(), "world1"},
        {panelKey<RTSLocationInfo>(), "Throne"},
        {panelKey<RTSLocationDeploy>(), "Throne"},
        {panelKey<RTSDeployUI>(), RTSDeployUI::Way{"rally1"}},
        {panelKey<CtlWWBattlePreUI>(), kAmsterdam},
        {panelKey<CtlWWDeployUI>(), kAmsterdam}};
    return all;
  }
  static void prepare(PlayedGame& game);  // goes where things are that panels are about
  void visit(PlayedGame& game);

  const std::string language, mark;  // of its pictures
  // Panels are made in the first one. In the others their place becomes another one while they are open.
  const std::vector<WindowSize> windows;
  TestServer server;
  TestFolder device;
};

void AllPanels::prepare(PlayedGame& game) {
  ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
  game.hand.advance(5);                               // until the toast of the new day has gone
  game.engine().d.db["playerInfo"]["isAuto"] = true;  // a guest sees more buttons
  game.engine().worldMap.getRTSInitData();
  game.engine().shell.enterRTS("world1");
  ASSERT_TRUE(game.hand.waitFor("RTSQuit")) << game.hand.screen();
  game.engine().shell.exitRTS();
  ASSERT_TRUE(game.hand.waitFor("Menu")) << game.hand.screen();
  complaints(game.platform);
}

void AllPanels::visit(PlayedGame& game) {
  prepare(game);
  auto& u = game.hand.find<UIEngine>();
  auto panels = u.panels();  // screens first, before a panel's message lies over them
  std::ranges::stable_partition(panels, [&](PanelKey key) { return dynamic_cast<Screen*>(&u.panel(key)); });
  for (PanelKey key : panels) {
    Node& panel = u.panel(key);
    if (dynamic_cast<Layer*>(&panel)) continue;  // the city is seen with the main screen
    SCOPED_TRACE(className(panel));
    bool isScreen = dynamic_cast<Screen*>(&panel);
    if (isScreen)
      u.showScreen(panel);
    else if (!open(game, u, key))
      continue;
    auto* tabs = game.hand.seek<TabView>();
    for (size_t page : tabs ? tabs->pages() : std::vector<size_t>{0}) {
      if (tabs) tabs->choose(page);
      game.hand.advance(0.5);
      for (auto [width, height] : windows) {
        std::string size = std::to_string(width) + "x" + std::to_string(height);
        SCOPED_TRACE(size);
        game.platform.window->resize(width, height);
        game.hand.advance(2 * Platform::step);
        const Node& seen = isScreen ? game.platform.game() : panel;
        EXPECT_EQ(Audit(seen).faults(), "") << game.hand.screen();
        if (!isScreen) {
          EXPECT_EQ(tightTexts(panel), "");
        }
        if (language == "EN" &&
            width == 844) {  // colours are the same everywhere, and few pixels are soon read
          EXPECT_EQ(paleTexts(seen), "");
        }
        look(game.platform, panel, (page ? std::to_string(page) : "") + (width == 1440 ? "" : "-" + size));
      }
      if (!isScreen) {
        EXPECT_EQ(silentLists(panel), "");
      }
    }
    u.unsetPopupUI();
  }
}

class Panels : public AllPanels, public testing::WithParamInterface<std::tuple<std::string, WindowSize>> {
 protected:
  Panels() : AllPanels(std::get<0>(GetParam()), std::get<0>(GetParam()), {std::get<1>(GetParam())}) {}
};

TEST_P(Panels, CanBeReadAndPressed) {
  PlayedGame game(server, device.path, [this](StartOptions& options) { options.lng = language; });
  game.platform.window->resize(windows[0].first, windows[0].second);
  ASSERT_TRUE(game.reachesStart()) << game.hand.screen();
  server.type("fight Cleo grown");
  server.type("war Amsterdam");
  server.type("send grown goods5.json");
  game.logIn("grown", "grown");
  ASSERT_TRUE(game.hand.waitUntil([&] { return game.engine().badges.newDefenseReport; }));
  BrotherhoodRules& brotherhood = game.engine().brotherhood;  // he leads one, and others want to join
  ASSERT_FALSE(brotherhood.create({.name = "Wall", .icon = "bro1", .desc = "We hold together."}));
  ASSERT_TRUE(game.hand.waitUntil([&] { return !brotherhood.members().empty(); }));
  server.type("time +1m");
  ASSERT_TRUE(game.hand.waitUntil([&] { return !brotherhood.applicants().empty(); }));
  visit(game);
}

// He owns nothing yet, so many lists are empty.
class PanelsOfANewPlayer : public AllPanels {
 protected:
  PanelsOfANewPlayer() : AllPanels("EN", "new") {}
};

TEST_F(PanelsOfANewPlayer, TellHimWhatIsMissing) {
  PlayedGame game(server, device.path);
  ASSERT_TRUE(game.tryAsGuest()) << game.hand.screen();
  visit(game);
}

// --- Every button: it opens something, does something, or says why not.

// Each test takes its part of the panels, so that they can run side by side.
class EveryButton : public AllPanels, public testing::WithParamInterface<size_t> {
 public:
  static constexpr size_t parts = 5;

 protected:
  EveryButton() : AllPanels("EN", "") {}

  void press(PlayedGame& game, PanelKey key, size_t page);
  void pressAll(PlayedGame& game);

  std::string silent;
};

void EveryButton::press(PlayedGame& game, PanelKey key, size_t page) {
  auto& u = game.hand.find<UIEngine>();
  for (size_t n = 0;; ++n) {
    goBack(game);
    if (!open(game, u, key)) return;
    if (auto* tabs = game.hand.seek<TabView>()) tabs->choose(page);
    game.hand.advance(0.5);
    auto buttons = buttonsOf(u.panel(key));
    if (n >= buttons.size()) return;
    std::string words = buttons[n]->caption(),
                name = className(u.panel(key)) + '/' + std::to_string(page) + '/' + words;
    if (words == game.text("Logout") || words == game.text("SwitchAccount")) continue;
    if (std::getenv("LOUD")) std::cerr << name << std::endl;
    const std::string before = game.hand.screen();
    try {
      game.hand.press(*buttons[n]);
    } catch (const std::exception& why) {
      silent += name + ": " + why.what() + '\n';
      continue;
    }
    if (!game.hand.waitUntil([&] { return game.hand.screen() != before; }, 1.5)) silent += name + '\n';
    EXPECT_EQ(complaints(game.platform), "") << name;
  }
}

void EveryButton::pressAll(PlayedGame& game) {
  prepare(game);
  auto& u = game.hand.find<UIEngine>();
  size_t number = 0;
  for (PanelKey key : u.panels()) {
    if (dynamic_cast<Screen*>(&u.panel(key)) || dynamic_cast<Layer*>(&u.panel(key))) continue;
    if (number++ % parts != GetParam()) continue;
    goBack(game);
    if (!open(game, u, key)) continue;
    auto* tabs = game.hand.seek<TabView>();
    for (size_t page : tabs ? tabs->pages() : std::vector<size_t>{0}) press(game, key, page);
  }
  EXPECT_EQ(silent, "");
}

TEST_P(EveryButton, AnswersANewPlayer) {
  PlayedGame game(server, device.path);
  ASSERT_TRUE(game.tryAsGuest()) << game.hand.screen();
  pressAll(game);
}

TEST_P(EveryButton, AnswersWhoHasPlayedForDays) {
  PlayedGame game(server, device.path);
  ASSERT_TRUE(game.signIn(grownLogsIn)) << game.hand.screen();
  pressAll(game);
}

INSTANTIATE_TEST_SUITE_P(Of, EveryButton, testing::Range(size_t{0}, EveryButton::parts));

// --- The kit

class Sheet : public AllPanels, public testing::WithParamInterface<std::string> {
 protected:
  Sheet() : AllPanels(GetParam(), GetParam()) {}
};

TEST_P(Sheet, OfTheKitShowsEveryPiece) {
  PlayedGame game(server, device.path, [this](StartOptions& options) {
    options.lng = language;
    options.kit = true;
  });
  game.hand.advance(1);
  auto& sheet = game.hand.find<KitSheet>();
  // One text is too long for its place, to show what becomes of it.
  EXPECT_EQ(Audit(sheet).faults(), "Text \"" + game.text("ClientVersionError") + "\" is cut off\n");
  look(game.platform, sheet, "");
}

std::vector<std::string> languages() {
  std::vector<std::string> codes;
  for (const Language& language : kLanguages) codes.emplace_back(language.code);
  return codes;
}

// In one that is read from the left and one that is read from the right, all windows.
std::vector<std::tuple<std::string, WindowSize>> languagesAndWindows() {
  std::vector<std::tuple<std::string, WindowSize>> all;
  for (const std::string& language : languages())
    for (size_t n = 0; n < (language == "EN" || language == "AR" ? kWindows.size() : 2); ++n)
      all.emplace_back(language, kWindows[n]);
  return all;
}

INSTANTIATE_TEST_SUITE_P(In, Panels, testing::ValuesIn(languagesAndWindows()), [](auto& opened) {
  const WindowSize& window = std::get<1>(opened.param);
  return std::get<0>(opened.param) + std::to_string(window.first) + "x" + std::to_string(window.second);
});
INSTANTIATE_TEST_SUITE_P(In, Sheet, testing::ValuesIn(languages()), [](auto& code) { return code.param; });

}  // namespace
