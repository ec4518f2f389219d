// The buttons and the information of each kind of building, as a player sees them who has all of them.
#include "city/BuildingFacts.h"
#include "city/City.h"
#include "city/CtlBackLayer.h"
#include "city/CtlBuildingPopupInfo.h"
#include "city/CtlBuildingPopupUpgrade.h"
#include "core/Path.h"
#include "core/Units.h"
#include "tests/shared/Audit.h"
#include "tests/shared/PlayedGame.h"

namespace {

// Plays a signed-in game with a grown city and reads what its building panels show. The fixture
// starts the game in the language of the test's parameter; buttons() selects a building on the
// ground and turns its button bar into one line of text, and facts() does the same for its
// information. The tests change the game's data through live fields and ask again. Exact wording
// is compared in English only, while the other languages are checked for layout.
struct BuildingPanels : testing::TestWithParam<const char*> {
  TestServer server;
  TestFolder device;
  // Declared after the server and the folder that it uses, so it is built last and destroyed
  // first. The language is set in the start options, before the first screen appears.
  PlayedGame game{server, device.path, [this](StartOptions& options) { options.lng = GetParam(); }};

  void SetUp() override {
    // A fatal failure in SetUp keeps the test body from running without a city.
    ASSERT_TRUE(game.signIn(grownLogsIn));
    game.hand.advance(0.5);
  }

  City& city() { return game.engine().city; }
  // The field refers to the game's own data: what is written through it is seen by the next look
  // at a building.
  Field data(std::string_view path) { return fieldAt(Field(game.engine().d.db), path); }

  // "Info Move (Upgrade)": what is in brackets can't be used.
  std::string buttons(const Building& building) {
    // Selects by id and not by title, as several buildings can share a title.
    auto& ground = game.hand.find<CtlBackLayer>();
    for (Node* child : ground.children())
      if (auto* picture = dynamic_cast<CtlBuildingAnimation*>(child); picture && picture->id == building.id())
        ground.select(*picture);
    game.hand.advance(0.1);
    std::string all;
    auto& bar = game.hand.find<CtlBuildingPopupButtons>();
    // Each call also checks the layout of the bar, which is why a caller may ignore the text.
    EXPECT_EQ(Audit(bar).faults(), "");
    for (Node* row : bar.children())
      for (Node* button : row->children())
        if (button->shown() && dynamic_cast<Button*>(button))
          all +=
              (all.empty() ? "" : " ") + (button->grey ? '(' + button->caption() + ')' : button->caption());
    // Closes the bar again, so that the next call starts with nothing chosen.
    game.hand.key(Key::escape);
    return all;
  }
  std::string facts(const BuildingKind& kind) {
    std::string all;
    for (const BuildingFact& fact : factsOf(game.engine(), city().find(kind)))
      all += (all.empty() ? "" : "; ") + fact.text;
    return all;
  }
};

// A suite of its own, so that tests with English wording can be given "EN" alone.
struct English : BuildingPanels {};

TEST_P(English, TellWhatAKindCanDoAndGives) {
  struct Row {
    const BuildingKind& kind;
    const char *buttons, *facts;
  };
  // Brackets depend on the state of the example: the factory is being upgraded and offers "Finish
  // now", and the bank can't start its alchemy while it is printing.
  const Row rows[] = {
      {kind::palace, "Info Move (Upgrade)", "+18,000/h; 100,000; Boost in total 0%"},
      {kind::evolutionLab, "Info Move (Upgrade) Evolve", "+1,680/h; 18,000; Boost in total 0%"},
      {kind::bank, "Info Move (Upgrade) (Alchemy)", "+13,200/h; 13,200/4h; Boost in total 0%"},
      {kind::treasury, "Info Move (Upgrade)", "37,000"},
      {kind::factory, "Info Move Finish now", "+19,200/h; Boost in total 0%"},
      {kind::warehouse, "Info Move (Upgrade) Inventory", "48,000"},
      {kind::barrack, "Info Move (Upgrade) Train", ""},
      {kind::camp, "Info Move (Upgrade)", "700; 390/700"},
      {kind::blackSuite, "Info Move (Upgrade) Train (Send out)", "15; 0/15"},
      {kind::cemetery, "Info Move (Upgrade)", ""},
      {kind::foreignMinistry, "Info Move (Upgrade) Brotherhood (War)", ""},
      {kind::intelligence, "Move (Upgrade) Research", ""},
  };
  for (const Row& row : rows) {
    SCOPED_TRACE(row.kind.name);
    EXPECT_EQ(buttons(city().find(row.kind)), row.buttons);
    EXPECT_EQ(facts(row.kind), row.facts);
  }

  // They follow what happens.
  data("buildings.maxUpgrade").SetNumber(3);
  // With maxUpgrade at 3 an upgrade is possible again, and with printing off so is the alchemy.
  Building bank = city().find(kind::bank);
  data("buildings." + bank.id())["printing"] = false;
  EXPECT_EQ(buttons(bank), "Info Move Upgrade Alchemy");
  // At the last level the upgrade button is left out altogether, not just greyed.
  data("buildings." + bank.id())["lv"] = 20;
  EXPECT_EQ(buttons(bank), "Info Move Alchemy");
  putAt(game.engine().d.db, "councils.current.policies.policy12", BSONObject{{"status", 1}, {"funcNum", 10}});
  // Only the end is compared, so the percentage before it may be anything.
  EXPECT_TRUE(facts(kind::bank).ends_with("%; Council boost +10%")) << facts(kind::bank);
}

TEST_P(English, SayWhatTheyWaitFor) {
  // Also buttons whose panels are still to come.
  auto look = [this](std::string_view caption, const BuildingKind& kind) {
    auto action = std::ranges::find(allBuildingActions(), caption, &BuildingAction::caption);
    return action->look(game.engine(), city().find(kind));
  };
  Field spies = data("buildings." + city().find(kind::blackSuite).id());
  // Marching comes before missing spies: with both true the reason is still SpyMarchWait. No frame
  // runs between writing and asking, so the march can't end meanwhile.
  for (auto [marching, amount, why] : {std::tuple{true, 0, "SpyMarchWait"},
                                       {true, 5, "SpyMarchWait"},
                                       {false, 0, "SpyNeedMore"},
                                       {false, 5, ""}}) {
    spies["marching"] = marching;
    spies["marchUntil"] = marching ? 1 : 0;
    spies["currentAmount"] = amount;
    EXPECT_EQ(look("BtnMarchSpy", kind::blackSuite).why.key, why);
  }

  Field db = game.engine().d.db;
  // A war needs a brotherhood to open the button, and status 2 on top of that to raise the alarm.
  // Status 2 without a brotherhood gives neither.
  for (auto [brotherhood, warStatus] : {std::pair{"", 2}, {"b1", 1}, {"b1", 2}}) {
    db["interact"]["ubid"] = brotherhood;
    db["brotherhood"]["warStatus"] = warStatus;
    BuildingAction::Look war = look("BtnBroWar", kind::foreignMinistry);
    EXPECT_EQ(!war.why, *brotherhood != 0);
    EXPECT_EQ(war.alarm, *brotherhood && warStatus == 2);
  }
}

INSTANTIATE_TEST_SUITE_P(In, English, testing::Values("EN"), [](auto& code) { return code.param; });

TEST_P(BuildingPanels, CanBeReadForEveryKind) {
  auto& u = game.hand.find<UIEngine>();
  Field db = game.engine().d.db;
  db["interact"]["ubid"] = "b1";
  // The president's name has a colour tag that is opened and not closed, which the panel has to
  // lay out as well.
  db["brotherhood"] = BSONObject{{"brotherhoodName", "Compagnons du Mur"},
                                 {"brotherhoodIcon", "medal"},
                                 {"brotherhoodNation", "FR"},
                                 {"president", "<color=#ff0000>Ysabeau"},
                                 {"gloryMedals", 12'000}};
  db["units"]["broArmy"] = BSONObject{{"unitType", "heavyInfantry"}, {"unitPhase", 5}, {"own", 75}};
  // Also of buttons whose panels are still to come.
  for (const BuildingAction& action : allBuildingActions())
    EXPECT_LE(game.platform.fonts.layout(game.text(action.caption), {.size = 14, .bold = true}, 1000).size.w,
              96 * look::widening(game.platform.stage()))
        << game.text(action.caption);
  for (const BuildingKind* kind : allBuildingKinds()) {
    Building building = city().find(*kind);
    // Called for the audit of the button bar in this language; its text is not needed.
    buttons(building);
    for (Node* panel : std::initializer_list<Node*>{&u.panel<CtlBuildingPopupInfo>(),
                                                    &u.panel<CtlBuildingPopupUpgrade>()}) {
      SCOPED_TRACE(std::string(kind->name) + " in " + className(*panel));
      u.setPopupUI(*panel, building.id());
      game.hand.advance(0.3);
      EXPECT_EQ(Audit(*panel).faults(), "");
      // The panel is closed before the next one opens, so each audit sees one panel of one
      // building.
      u.unsetPopupUI();
    }
  }
}

INSTANTIATE_TEST_SUITE_P(In, BuildingPanels, testing::Values("AR", "DE", "RU"),
                         [](auto& code) { return code.param; });

}  // namespace
