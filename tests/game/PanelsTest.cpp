// Opens every panel of the game, the buttons over each building, and the sheet of the kit, in every language, on a
// large screen and on a phone, and in two of them in other windows: nothing may be missing, cut off, covered, outside
// of the screen, at the edge of its plate, too small for a finger or for eyes, or as pale as what lies behind it.
//
//   PICTURES=1 ./test Panels    also writes them to build/panels/
#include "battle/BattleRules.h"
#include "battle/CtlBattleUI.h"
#include "battle/CtlReportUI.h"
#include "brotherhood/BrotherhoodRules.h"
#include "city/CtlBackLayer.h"
#include "core/BattleReports.h"
#include "core/BuffManager.h"
#include "core/Cities.h"
#include "core/Goods.h"
#include "core/Opponents.h"
#include "core/Path.h"
#include "core/Ranks.h"
#include "core/Units.h"
#include "engine/Button.h"
#include "engine/Utf8.h"
#include "engine/World.h"
#include "inventory/InventoryPages.h"
#include "king/CtlKingAdvantageUI2.h"
#include "nation/CityPages.h"
#include "nation/CtlWWBattlePreUI.h"
#include "nation/CtlWWDeployUI.h"
#include "nation/NationRules.h"
#include "quests/QuestRules.h"
#include "storage/Languages.h"
#include "tests/shared/Audit.h"
#include "tests/shared/Contrast.h"
#include "tests/shared/Plates.h"
#include "tests/shared/Presses.h"
#include "ui/EndScreen.h"
#include "ui/KitSheet.h"
#include "ui/TabView.h"
#include "worldmap/RTSDeployUI.h"

// Walks through the panels that UIEngine lists, opens each with a subject it can show, and has
// Audit judge what is drawn while the window takes other sizes. AllPanels holds the walk:
// `prepare` first goes to the places whose data panels need, then come `visitBuildings` and
// `visit`, and `look` reads the log after painting. The classes built on it differ in player,
// language and windows. AnyName and AnyLength write rare or huge values straight into the game's
// data and open single panels. EveryButton presses buttons instead and compares the screen before
// and after.
class CtlAnnouncementUI;
class CtlBarrackTrain;
class CtlBroBarrackUI;
class CtlBroInfoUI;
class CtlBroInventoryUI;
class CtlCouncilUI;
class CtlExpeditionUI;
class CtlInventoryUI;
class CtlMessageUI;
class CtlUpgradeNotice;
class CtlWorldWarUI;
class RTSJoinConfirmUI;
class RTSLocationDeploy;
class RTSLocationInfo;

namespace {

using WindowSize = std::pair<int, int>;
// In the first one letters are as large as on a phone, and there is less room for them.
const std::vector<WindowSize> kWindows{{1920, 1080}, {844, 390}, {1440, 960}, {1024, 768}};

// The key of this city in the table of cities. Two panels are opened with it, and
// `OfACityAndItsGovernorHasRoom` files battle scores under it.
constexpr const char* kAmsterdam = "237a8165-86bf-3112-cafe-28205738c485";

// A Sequence only groups rows, so it counts just when something inside it does: a list with two
// shown but empty Sequences holds no rows. Hidden children don't count either.
bool holdsRows(const Node& list) {
  return std::ranges::any_of(list.children(), [](Node* child) {
    return child->shown() && (!dynamic_cast<Sequence*>(child) || holdsRows(*child));
  });
}

// Lists without a row that don't say why: `whenEmpty` does.
std::string silentLists(const Node& node) {
  std::string found;
  auto* list = dynamic_cast<const ScrollView*>(&node);
  // The reason has to be a shown caption directly in the list. One that lies deeper isn't found
  // here.
  if (list && !holdsRows(list->content) && std::ranges::none_of(list->children(), [](Node* child) {
        return child->shown() && !child->caption().empty();
      }))
    found = className(node) + '\n';
  // The walk goes on below a list too, so a list inside another is judged by itself. What is
  // hidden is skipped with all that it holds.
  for (const Node* child : node.children())
    if (child->shown()) found += silentLists(*child);
  return found;
}

// The server and the device's folder belong to the fixture and are made anew for each test, so
// what one player does can't reach another test. A PlayedGame is given both and has to go before
// them, which it does as a local of a test or as a member of a derived class.
class AllPanels : public testing::Test {
 protected:
  // `whose` ends up in the names of the pictures, so classes that see the same panel in the same
  // language need different marks or names, or the later picture replaces the earlier.
  // `itsWindows` needs at least one entry, since tests take windows[0] before they start.
  AllPanels(std::string itsLanguage, std::string whose, std::vector<WindowSize> itsWindows = kWindows)
      : language(std::move(itsLanguage)), mark(std::move(whose)), windows(std::move(itsWindows)) {}

  // What the log tells of missing texts, missing pictures and errors.
  static std::string complaints(Platform& platform) {
    // Reading empties the log, so each call tells just what was logged since the call before. That
    // ties a complaint to the panel that caused it.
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
    // The variable just has to exist: PICTURES=0 writes them too.
    if (!std::getenv("PICTURES")) return;
    std::filesystem::path folder = PALISADE_ROOT "/build/panels";
    std::filesystem::create_directories(folder);
    EXPECT_TRUE(platform.savePng(folder / (className(node) + name + "-" + mark + ".png")));
  }

  // A panel that is about something is opened by whoever knows it. False: a new player doesn't have that yet.
  bool open(PlayedGame& game, UIEngine& u, PanelKey key) {
    auto& battle = game.engine().battle;
    if (key == panelKey<CtlBattleUI>()) {
      // `begin` returns something that is true when it refuses, so then no opponent can be looked
      // for. Otherwise the panel opens by itself after a while, and `waitUntil` gives false if it
      // doesn't come in time.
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
    // True says that the panel was asked to open. Whether it is shown is checked just for the
    // battle, above.
    return true;
  }
  // What panels of cities and of the real-time map are about.
  static const std::map<PanelKey, About>& subjects() {
    // The type of a subject has to be the one its panel takes: a `Way` for RTSDeployUI, text for
    // the others. A panel that isn't listed gets "1" in `open`, so a new one about a city or a
    // place needs a row here.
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
  void visitBuildings(PlayedGame& game);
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
  // The world is entered and left once, because subjects such as "Throne" and "rally1" are places
  // in it. Both steps are waited for: `RTSQuit` tells that the map is there, `Menu` that the main
  // screen is back.
  game.engine().shell.enterRTS("world1");
  ASSERT_TRUE(game.hand.waitFor("RTSQuit")) << game.hand.screen();
  game.engine().shell.exitRTS();
  ASSERT_TRUE(game.hand.waitFor("Menu")) << game.hand.screen();
  // The answer is dropped: what was logged on the way here must not count against the first thing
  // that `look` sees.
  complaints(game.platform);
}

// What can be done with each of them, and the question while it is moved.
void AllPanels::visitBuildings(PlayedGame& game) {
  auto& city = game.hand.find<CtlBackLayer>();
  // Collected once, before anything is selected, and used again in each window. The buttons over a
  // building are looked up afresh after each `select`.
  std::vector<CtlBuildingAnimation*> buildings;
  for (Node* node : city.children())
    if (auto* building = dynamic_cast<CtlBuildingAnimation*>(node)) buildings.push_back(building);
  EXPECT_FALSE(buildings.empty());
  for (auto [width, height] : windows) {
    SCOPED_TRACE(width);
    game.platform.window->resize(width, height);
    for (CtlBuildingAnimation* building : buildings) {
      city.select(*building);
      game.hand.advance(0.1);
      const auto& buttons = game.hand.find<CtlBuildingPopupButtons>();
      EXPECT_EQ(Audit(buttons).faults() + tightTexts(buttons), "") << building->caption();
      look(game.platform, buttons, '-' + building->id + '-' + std::to_string(width));
    }
    city.move(*buildings.front());
    game.hand.advance(0.1);
    const auto& question = game.hand.find<CtlPlacing>();
    EXPECT_EQ(Audit(question).faults() + tightTexts(question), "");
    // Ends the move, so that the next window, and the panels after the last one, begin without the
    // question.
    game.hand.key(Key::escape);
  }
}

void AllPanels::visit(PlayedGame& game) {
  prepare(game);
  visitBuildings(game);
  auto& u = game.hand.find<UIEngine>();
  auto panels = u.panels();  // screens first, before a panel's message lies over them
  // Stable, so that within the screens and within the rest the order of UIEngine stays.
  std::ranges::stable_partition(panels, [&](PanelKey key) { return dynamic_cast<Screen*>(&u.panel(key)); });
  for (PanelKey key : panels) {
    Node& panel = u.panel(key);
    if (dynamic_cast<Layer*>(&panel)) continue;  // the city is seen with the main screen
    SCOPED_TRACE(className(panel));
    bool isScreen = dynamic_cast<Screen*>(&panel);
    // Screens need no subject and are shown at once. A panel that `open` refuses is passed over
    // without a failure, which is how a player without reports gets through.
    if (isScreen)
      u.showScreen(panel);
    else if (!open(game, u, key))
      continue;
    // A panel without tabs is treated as one page, number 0, and goes through the same loop once.
    auto* tabs = game.hand.seek<TabView>();
    for (size_t page : tabs ? tabs->pages() : std::vector<size_t>{0}) {
      if (tabs) tabs->choose(page);
      game.hand.advance(0.5);
      for (auto [width, height] : windows) {
        std::string size = std::to_string(width) + "x" + std::to_string(height);
        SCOPED_TRACE(size);
        game.platform.window->resize(width, height);
        game.hand.advance(2 * Platform::step);
        // A screen is judged with all that the game draws, a panel alone, so that what lies behind
        // a popup isn't counted against it.
        const Node& seen = isScreen ? game.platform.game() : panel;
        EXPECT_EQ(Audit(seen).faults(), "") << game.hand.screen();
        if (!isScreen) {
          EXPECT_EQ(tightTexts(panel), "");
        }
        if (language == "EN" &&
            width == 844) {  // colours are the same everywhere, and few pixels are soon read
          EXPECT_EQ(paleTexts(seen), "");
        }
        // Page 0 and the width 1440 leave no trace in the name: page 2 at 1440x960 gives "2", page
        // 0 at 844x390 gives "-844x390", and page 2 there "2-844x390".
        look(game.platform, panel, (page ? std::to_string(page) : "") + (width == 1440 ? "" : "-" + size));
      }
      // Once for each page, after the windows: whether a list has rows depends on the page that is
      // chosen and not on the size of the window.
      if (!isScreen) {
        EXPECT_EQ(silentLists(panel), "");
      }
    }
    // Closes the panel, so that `seek` can't come upon its tabs when the next one has none.
    u.unsetPopupUI();
  }
}

class Panels : public AllPanels, public testing::WithParamInterface<std::tuple<std::string, WindowSize>> {
 protected:
  // One window for each test: its size comes with the language as the parameter, so `windows` has
  // a single entry and no panel changes its size while it is open.
  Panels() : AllPanels(std::get<0>(GetParam()), std::get<0>(GetParam()), {std::get<1>(GetParam())}) {}
};

TEST_P(Panels, CanBeReadAndPressed) {
  PlayedGame game(server, device.path, [this](StartOptions& options) { options.lng = language; });
  game.platform.window->resize(windows[0].first, windows[0].second);
  ASSERT_TRUE(game.reachesStart()) << game.hand.screen();
  // These commands give the panels something to show before he logs in. The fight brings the
  // defence report that is waited for below, and without a report `open` would pass over
  // CtlReportUI.
  server.type("fight Cleo grown");
  server.type("war Amsterdam");
  server.type("send grown goods5.json");
  game.logIn("grown", "grown");
  ASSERT_TRUE(game.hand.waitUntil([&] { return game.engine().badges.newDefenseReport; }));
  game.engine().goods.incMaterial(10'000);                    // Cleo may have taken what that costs
  BrotherhoodRules& brotherhood = game.engine().brotherhood;  // he leads one, and others want to join
  // `create` returns something true when it refuses. The order counts: members are waited for once
  // the brotherhood exists, and applicants once the server's time has gone a minute further.
  ASSERT_FALSE(brotherhood.create({.name = "Wall", .icon = "bro1", .desc = "We hold together."}));
  ASSERT_TRUE(game.hand.waitUntil([&] { return !brotherhood.members().empty(); }));
  server.type("time +1m");
  ASSERT_TRUE(game.hand.waitUntil([&] { return !brotherhood.applicants().empty(); }));
  visit(game);
}

// He owns nothing yet, so many lists are empty.
class PanelsOfANewPlayer : public AllPanels, public testing::WithParamInterface<std::string> {
 protected:
  // The "new" in the mark keeps these pictures from replacing those of Panels: "newEN" beside
  // "EN". English goes through all four windows, the other languages through the first one.
  PanelsOfANewPlayer()
      : AllPanels(GetParam(), "new" + GetParam(),
                  GetParam() == "EN" ? kWindows : std::vector{kWindows.front()}) {}
};

// The same walk as in Panels, but without its fights, goods and brotherhood, so here `silentLists`
// meets the empty lists and `open` may refuse.
TEST_P(PanelsOfANewPlayer, TellHimWhatIsMissing) {
  PlayedGame game(server, device.path, [this](StartOptions& options) { options.lng = language; });
  game.platform.window->resize(windows[0].first, windows[0].second);
  ASSERT_TRUE(game.tryAsGuest()) << game.hand.screen();
  visit(game);
}

// --- Names that are seen late in the game, or by chance: there is room for each of them.

class AnyName : public AllPanels, public testing::WithParamInterface<std::string> {
 protected:
  AnyName() : AllPanels(GetParam(), GetParam()) {}

  // The window gets its size before he signs in, so the panels are made in the first size.
  void SetUp() override {
    game.platform.window->resize(windows[0].first, windows[0].second);
    ASSERT_TRUE(game.signIn(grownLogsIn)) << game.hand.screen();
  }
  // Hides the `look` of AllPanels, which it calls by its full name, and takes the popup that is
  // open at the moment. One has to be open, since the result of `activePopupUI` is dereferenced.
  void look(const std::string& name) {
    game.hand.advance(0.2);  // until it has opened
    const Node& panel = *u().activePopupUI();
    EXPECT_EQ(Audit(panel).faults() + tightTexts(panel), "") << name;
    AllPanels::look(game.platform, panel, name);
  }
  UIEngine& u() { return game.hand.find<UIEngine>(); }

  // The order of these two matters: `game` is built from `server`, `device` and `language` of the
  // base, which exist by then, and `i` refers into `game`, so it has to stand after it.
  PlayedGame game{server, device.path, [this](StartOptions& options) { options.lng = language; }};
  DataEngine& i = game.engine();
};

TEST_P(AnyName, OfAUnitHasRoomBesideTheStores) {
  // One of the two panels is about the stores of a brotherhood, so he founds one and waits until
  // its members are known.
  ASSERT_FALSE(i.brotherhood.create({.name = "Wall", .icon = "bro1", .desc = "We hold together."}));
  ASSERT_TRUE(game.hand.waitUntil([&] { return !i.brotherhood.members().empty(); }));
  for (PanelKey key : {panelKey<CtlInventoryUI>(), panelKey<CtlBroInventoryUI>()}) {
    u().open(key);
    // Goes up from 1 until no unit has the phase, so phases have to follow each other without a
    // gap: with 1, 2 and 4 the loop would end at 3, and the names of phase 4 would go unseen.
    for (int phase = 1; std::ranges::count(kUnits, phase, &Unit::phase) > 0; ++phase) {
      // A unit is brought up by writing its phase under its type. That is done for him and for the
      // brotherhood, as the two panels are about different owners.
      for (const Unit& unit : kUnits)
        for (Field owner : {Field(i.d.db), Field(i.d.db["brotherhood"])})
          if (unit.phase == phase) owner["units"][unit.type]["unitPhase"] = phase;
      look("-units" + std::to_string(phase));
      for (const Unit& unit : kUnits)
        if (unit.phase == phase) {
          // Audit judges what is there. This makes sure that the name is there at all.
          EXPECT_TRUE(game.hand.sees("CtlInventoryCategory/" + game.text(unit.name)));
        }
    }
    auto& list = game.hand.find<StockList>();
    for (int n : {0, list.count() - 1}) {  // a scroll, and a compound one
      list.choose(list.row(n).id());
      // Looked up after the choice, and again for the second row, since the pages can depend on
      // what was chosen.
      auto& pane = game.hand.find<TabView>();
      for (size_t page : pane.pages()) {
        pane.choose(page);
        look("-pane" + std::to_string(n) + "-" + std::to_string(page));
      }
    }
  }
}

TEST_P(AnyName, OfACityAndItsGovernorHasRoom) {
  ASSERT_TRUE(game.hand.waitUntil([&] { return i.nation.news.isHere(); }));
  std::vector<BSONObject> governors;
  BSONObject ranking = BSONObject::arr(), seats = BSONObject::arr(), terms = BSONObject::arr(),
             fighters = BSONObject::obj();
  // One governor for each capital, filed in four shapes: plain in the ranking, with a rank in the
  // council's seats, as a term that has one seat, and with a score among the fighters, where the
  // capital is the key.
  for (auto [capital, nation] : FieldView(i.cities.capitalCountryMap)) {
    governors.push_back({{"nation", "FR"},  // so it is at war with all others
                         {"governorOf", capital},
                         {"brotherhoodName", "Guard"},
                         {"guardOf", capital}});
    ranking.Add(governors.back());
    const BSONObject seat{{"rank", 1}, {"brotherhoodInfo", governors.back()}};
    seats.Add(seat);
    terms.Add(BSONObject::arr({seat}));
    fighters[capital] = BSONObject{{"score", 1}, {"data", governors.back()}};
  }
  BSONObject cities = i.cities.cityXSON();
  size_t next = 0;
  // The governors are dealt out in turn: with 3 of them the cities get 0, 1, 2, 0, 1 and so on.
  // There has to be at least one, or the remainder would be taken by zero.
  for (auto [id, city] : Field(cities)) city["ownerInfo3"] = governors[next++ % governors.size()];
  cities[kAmsterdam]["battleScore"] = fighters;
  // All changes to `cities` come first, then it is handed over whole. It includes the scores of
  // kAmsterdam, the city that CtlWWBattlePreUI is opened with below.
  i.cities.take({{"citiesData", BSONObject{{"majorCitiesData", cities}}}});
  i.d.db["councils"]["current"]["brotherhoods"] = seats;
  i.d.db["councils"]["history"] = terms;

  // The last governor stands for the others: if his title is seen, the list was filled to its end
  // and not just begun.
  const std::string last =
      i.lng.getText("GovernorOf", {i.cities.getCityName(i.lng, governors.back()["governorOf"].text())});
  auto lookAtAll = [&] {
    look("-governors");
    EXPECT_TRUE(game.hand.sees(last));
  };
  u().open<CtlCouncilUI>();
  lookAtAll();
  u().openAt<CtlCouncilUI>("HallOfFame");
  look("-terms");
  u().open<CtlWWBattlePreUI>(std::string(kAmsterdam));
  lookAtAll();
  u().open<CtlWorldWarUI>(std::string("PlayerRank"));
  game.hand.advance(0.1);  // until the server has told who leads
  // Put in after the server's own ranking, which would otherwise replace it.
  i.ranks.take(BSONObject{{"worldWarRank", ranking}});
  lookAtAll();
  u().open<CtlWorldWarUI>(std::string("NationWar"));
  look("-wars");
  EXPECT_TRUE(game.hand.sees("CtlNationWarItem"));
  u().open<CtlWorldWarUI>(std::string("World"));
  auto& rows = game.hand.find<RowList<CtlWorldWarCityItem>>();
  // The cities go through the rows that the list already has. With 8 rows and 20 cities it is
  // looked at after the 8th and the 16th, and "-last" sees the remaining 4 together with 4 of the
  // round before.
  int row = 0;
  for (auto [id, city] : FieldView(cities)) {
    rows.row(row).set(id);
    row = (row + 1) % rows.count();
    if (row == 0) look("-" + std::string(id));
  }
  look("-last");
}

TEST_P(AnyName, OfAnAttributeHasRoomWhileTroopsMarch) {
  ASSERT_FALSE(i.worldMap.joinArena("world1", "World"));
  ASSERT_TRUE(game.soon([&] { return game.hand.sees("RTSQuit") && !i.shell.waiting(); }));
  // Sends 60 and 10, then waits until both kinds are known at rally1, because the next order
  // starts from there.
  ASSERT_FALSE(i.worldMap.deploy(
      {.sourceCity = "camp", .targetCity = "rally1", .units = {{"lightInfantry", 60}, {"cavalry", 10}}}));
  ASSERT_TRUE(game.soon([&] { return i.worldMap.unitsAt("rally1").Count() == 2; }));
  // The same 60 and 10 go on, so nobody stays behind: the count falls to 0 once they have left,
  // and the panel is opened while they are on their way to rally2.
  ASSERT_FALSE(i.worldMap.deploy(
      {.sourceCity = "rally1", .targetCity = "rally2", .units = {{"Crossbowman", 60}, {"Horseman", 10}}}));
  ASSERT_TRUE(game.soon([&] { return i.worldMap.unitsAt("rally1").Count() == 0; }));
  u().open<RTSLocationDeploy>(std::string("rally2"));
  look("-march");
  // Without this, a panel that shows no troops would pass as well.
  EXPECT_TRUE(game.hand.sees("UnitSheet"));
}

TEST_P(AnyName, OfARankOrAQuestHasRoomOnTheMainScreen) {
  FieldView groups = i.d.db["gameSettings"]["honorControl"];
  // Ends at the first number without a group. Honour is set to the group's `min`, the least that
  // belongs to it, and that alone has to bring its title to the main screen.
  for (int n = 1; FieldView group = groups["group" + std::to_string(n)]; ++n) {
    numberAt(i.d.db, good::honor.path).SetNumber(group["min"].GetNumber());
    game.hand.advance(0.1);
    EXPECT_EQ(Audit(game.hand.find<Text>(game.text("HonorGroup" + std::to_string(n)))).faults(), "");
  }

  Text& line = game.hand.find<Text>("GuideLine/Text");
  for (auto [width, height] : kWindows) {
    SCOPED_TRACE(width);
    game.platform.window->resize(width, height);
    game.hand.advance(Platform::step);
    // Rows whose key isn't a quest are passed over. The title is put straight into the line, so
    // each can be tried without playing up to it.
    for (auto [key, row] : FieldView(i.d.db)["Tasks"])
      if (const Quest* quest = i.quests.tasks.find(key)) {
        line.set(getQuestTitle(i, *quest));
        EXPECT_EQ(Audit(line).faults(), "") << key;
      }
  }
}

// --- What comes with time, from others and from the server: it can be as long, and as much, as it wants.

class AnyLength : public AnyName {
 protected:
  void lookInAllWindows(const std::string& name) {
    // 1440x960 is left out. The last size stays, so a panel that the same test opens afterwards
    // begins at 1024x768.
    for (auto [width, height] : {kWindows[0], kWindows[1], kWindows[3]}) {
      SCOPED_TRACE(width);
      game.platform.window->resize(width, height);
      look(name + '-' + std::to_string(width));
    }
  }
  void lookAtAllPages(const std::string& name) {
    auto& tabs = game.hand.find<TabView>();
    for (size_t page : tabs.pages()) {
      tabs.choose(page);
      lookInAllWindows(name + std::to_string(page));
    }
  }
  std::string words(size_t letters) const {
    // Counted in letters and not in bytes, so that the cut can't split one that takes several
    // bytes in UTF-8. With a hint of 29 letters each turn adds 30: 34 turns give 1020, cut to
    // 1000. The space also lets the loop end when the text is empty.
    std::u32string all;
    while (all.size() < letters) all += toLetters(i.lng.getText("MaintenanceHint") + ' ');
    return toUtf8(all.substr(0, letters));
  }
};

TEST_P(AnyLength, OfWordsCanBeRead) {
  u().open<CtlAnnouncementUI>(words(1000));
  lookInAllWindows("-long");
  // Scrolls down before a second, longer text is opened in the same panel. Position 1 is the
  // start, so a view that kept its old place would be caught.
  game.hand.wheel(*u().activePopupUI(), -50);
  game.hand.advance(0.2);
  u().open<CtlAnnouncementUI>(words(1200));
  EXPECT_EQ(game.hand.find<ScrollView>().position(), 1) << "it begins at its start";

  BSONObject news;
  // Seven paragraphs in one text. The break is written as a backslash and the letter n, two
  // characters, not as a line feed.
  for (int n = 0; n < 7; ++n) news["UpgradeNotice"] = news["UpgradeNotice"].str() + "- " + words(90) + "\\n";
  i.lng.updateLngData(language, news);
  u().open<CtlUpgradeNotice>();
  lookInAllWindows("-long");

  i.d.db["interact"]["messages"].Add(BSONObject{{"umid", "long"},
                                                {"msgType", "News"},
                                                {"title", words(140)},
                                                {"content", words(300)},
                                                {"timeStamp", i.d.serverTime}});
  u().openAt<CtlMessageUI>("Message");
  lookInAllWindows("-long");

  u().unsetPopupUI();
  // Comes last, since the end screen takes over from the game. It isn't the popup that this
  // class's `look` would judge, so it is audited here and painted by the `look` of AllPanels.
  i.r.stop(words(700));
  game.hand.advance(0.1);
  const Node& end = game.hand.find<EndScreen>();
  EXPECT_EQ(Audit(end).faults(), "");
  AllPanels::look(game.platform, end, "-long");
}

TEST_P(AnyLength, OfNumbersCanBeRead) {
  ASSERT_FALSE(i.brotherhood.create({.name = "Wall", .icon = "bro1", .desc = "We hold together."}));
  ASSERT_TRUE(game.hand.waitUntil([&] { return !i.brotherhood.members().empty(); }));
  // Eleven digits, and more than 32 bits can hold (4'294'967'295), so this tries both the room for
  // a number and the way it is kept.
  for (const Good* good :
       {&good::broMoney, &good::broMaterial, &good::broTimeSand, &good::broCivilizationRes})
    numberAt(i.d.db, good->path).SetNumber(12'345'678'901);
  for (int phase = 1; std::ranges::count(kUnits, phase, &Unit::phase) > 0; ++phase) {
    // `Merge` leaves the other fields of a unit as they are. His own troops and those of the
    // brotherhood get the same numbers, as panels about both are opened below.
    for (const Unit& unit : kUnits)
      for (Field units : {i.d.db["units"], i.d.db["brotherhood"]["units"]})
        if (unit.phase == phase)
          units[unit.type].Merge(BSONObject{
              {"unitPhase", phase}, {"own", 123'456}, {"star", 5}, {"atk", 1234}, {"health", 12'345}});
    u().openAt<CtlBroBarrackUI>("Camp");
    look("-camp" + std::to_string(phase));
  }
  // Still the panel of the last phase, now with each of its pages.
  lookAtAllPages("-much");
  for (UnitBonus<Value>& bonus : i.bm.cityBuff) bonus = {.health = 100, .atk = 100};
  u().open<CtlBarrackTrain>();
  lookAtAllPages("-much");
  u().open<CtlBroInfoUI>();
  lookInAllWindows("-much");

  BSONObject units = BSONObject::obj(), lost = BSONObject::obj(), buffs = BSONObject::obj();
  for (std::string_view type : kUnitTypes) {
    units[type] = BSONObject{{"unitPhase", 1}, {"own", 12'345}, {"star", 5}};
    lost[type] = 12'345;
    // The key is the type and the kind in one word: a type "cavalry" gives "cavalryAtkBuff" and
    // "cavalryHealthBuff".
    for (const char* buff : {"AtkBuff", "HealthBuff"}) buffs[std::string(type) + buff] = 1200;
  }
  // Filed under the id "much", by which the report is found again when it is opened. Attacker and
  // defender get the same units, losses and bonuses, so neither side has more room than the other.
  fileDefenseReport(i.d.db["battles"], BSONObject{{"urid", "much"},
                                                  {"mode", battle::normal.name},
                                                  {"stars", 3},
                                                  {"attackerUnits", units},
                                                  {"defenderUnits", units},
                                                  {"unitsLost", lost},
                                                  {"defenderUnitsLost", lost},
                                                  {"attackerBuffList", buffs},
                                                  {"defenderBuffList", buffs}});
  u().open<CtlReportUI>(std::optional(Report(i, Report::defender, "much")));
  lookInAllWindows("-much");
}

TEST_P(AnyLength, OfWhatIsDrawnCanBeRead) {
  // For each kind the first advantage is enough, because what varies is the attached bonus: the
  // record gets each of the kind's buffs in turn while the panel stays open.
  for (const KingKind* kind : kingKinds()) {
    u().openAt<CtlKingAdvantageUI2>(kind->text);
    game.hand.advance(0.1);
    const std::string advantage(kind->advantages.front());
    game.hand.find<ChoiceList<CtlKingAdvantageItem>>().choose(advantage);
    game.hand.find<TabView>().choose(attribute::attached.text);
    for (std::string_view buff : kind->buffs) {
      kind->record(Field(i.d.db))[advantage].Merge(
          BSONObject{{"mainLv", 24}, {"attachLv", 4}, {"attachBuffType", buff}});
      lookInAllWindows("-" + std::string(buff));
    }
  }

  BSONObject opponents = BSONObject::obj();
  server.with([&](Realm& realm) {
    // Each name becomes one opponent. Its key is the count before it is added, so the keys run
    // "0", "1", "2" across the nations without a gap.
    for (auto [nation, names] : FieldView(realm.tables["madeOpponents"]))
      for (FieldView name : names)
        opponents[std::to_string(opponents.Count())] =
            BSONObject{{"playerInfo", BSONObject{{"username", name.text()}, {"nation", nation}}}};
  });
  i.opponents.expeditionOppList = opponents;
  u().open<CtlExpeditionUI>();
  lookInAllWindows("-opponents");
}

// --- Every button: it opens something, does something, or says why not.

// Each test takes its part of the panels, so that they can run side by side.
class EveryButton : public AllPanels, public testing::WithParamInterface<size_t> {
 public:
  // Used for the range of the tests and for the remainder in `pressAll`, so another number here
  // still gives each panel to exactly one test.
  static constexpr size_t parts = 5;

 protected:
  EveryButton() : AllPanels("EN", "") {}

  void press(PlayedGame& game, PanelKey key, size_t page);
  void pressAll(PlayedGame& game);

  // Collected over all panels of the part and checked once at the end, so one failure lists each
  // button that gave no answer.
  std::string silent;
};

void EveryButton::press(PlayedGame& game, PanelKey key, size_t page) {
  auto& u = game.hand.find<UIEngine>();
  // The panel is opened afresh for each button, since a press may close or change it. With 3
  // buttons it is opened 4 times: the fourth time n = 3 is past the end, and that is the way out.
  for (size_t n = 0;; ++n) {
    goBack(game);
    if (!open(game, u, key)) return;
    if (auto* tabs = game.hand.seek<TabView>()) tabs->choose(page);
    game.hand.advance(0.5);
    auto buttons = buttonsOf(u.panel(key));
    if (n >= buttons.size()) return;
    std::string words = buttons[n]->caption(),
                name = className(u.panel(key)) + '/' + std::to_string(page) + '/' + words;
    // These two would end the session that the other buttons need. `continue` still counts n up,
    // so the next round takes the next button.
    if (words == game.text("Logout") || words == game.text("SwitchAccount")) continue;
    if (std::getenv("LOUD")) std::cerr << name << std::endl;
    // Whatever changes in the text of the screen within 1.5 seconds counts as an answer. A button
    // that can't be pressed throws, which is noted with its reason and doesn't end the test.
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
    // Counted before `open` is tried, so the parts don't depend on what the player has. Part 0
    // takes panels 0, 5 and 10, part 1 takes 1, 6 and 11.
    if (number++ % parts != GetParam()) continue;
    goBack(game);
    if (!open(game, u, key)) continue;
    // The panel was opened just to learn its pages. The conditional makes a copy of them, so the
    // loop can go on while `press` closes and reopens the panel.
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
  game.platform.window->resize(1440, 960);  // its places are as large on each screen, letters are not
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
  // EN and AR get all four windows, the others the first two, 1920x1080 and 844x390. With 10
  // languages that would make 2 * 4 + 8 * 2 = 24 tests.
  std::vector<std::tuple<std::string, WindowSize>> all;
  for (const std::string& language : languages())
    for (size_t n = 0; n < (language == "EN" || language == "AR" ? kWindows.size() : 2); ++n)
      all.emplace_back(language, kWindows[n]);
  return all;
}

// GoogleTest takes letters, digits and underscores in such a name and wants each to be unique,
// hence "EN1920x1080". The code of a language has to keep to that as well.
INSTANTIATE_TEST_SUITE_P(In, Panels, testing::ValuesIn(languagesAndWindows()), [](auto& opened) {
  const WindowSize& window = std::get<1>(opened.param);
  return std::get<0>(opened.param) + std::to_string(window.first) + "x" + std::to_string(window.second);
});
INSTANTIATE_TEST_SUITE_P(In, PanelsOfANewPlayer, testing::ValuesIn(languages()),
                         [](auto& code) { return code.param; });
INSTANTIATE_TEST_SUITE_P(In, AnyName, testing::ValuesIn(languages()), [](auto& code) { return code.param; });
INSTANTIATE_TEST_SUITE_P(In, AnyLength, testing::ValuesIn(languages()),
                         [](auto& code) { return code.param; });
INSTANTIATE_TEST_SUITE_P(In, Sheet, testing::ValuesIn(languages()), [](auto& code) { return code.param; });

}  // namespace
