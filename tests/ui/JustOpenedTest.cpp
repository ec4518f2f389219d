// A double click must not do what nobody has read yet: what has opened takes no press for a moment, nor does what
// lies where a button has closed its panel.
#include "city/CtlBackLayer.h"
#include "core/Goods.h"
#include "tests/shared/PlayedGame.h"
#include "ui/Question.h"

namespace {

struct JustOpened : testing::Test {
  TestServer server;
  TestFolder device;
  PlayedGame game{server, device.path};
  Hand& hand = game.hand;

  void click(Point at) {
    hand.send({.kind = InputEvent::press, .at = at});
    hand.send({.kind = InputEvent::release, .at = at});
  }
  void tapGround() { hand.drag(freeGround(), freeGround()); }
  Point freeGround() { return hand.find<CtlBackLayer>().toScreen({300, -200}); }
  void choose(const BuildingKind& kind) {
    for (Node* child : hand.find<CtlBackLayer>().children())
      if (auto* building = dynamic_cast<CtlBuildingAnimation*>(child); building && &building->kind == &kind)
        return hand.press(*building);
  }
  Point button(std::string_view words) {
    Node* found = hand.seek(words);
    return found ? found->rect().centre() : Point();
  }

  // All that a press could change.
  std::string state() {
    Node* popup = hand.find<UIEngine>().activePopupUI();
    std::string all = popup ? className(*popup) : "";
    for (const char* part : {"CtlBuildingPopupButtons", "CtlPlacing", "Question"})
      if (hand.sees(part)) all += std::string(" ") + part;
    return all + ' ' + std::to_string(game.engine().goods.held(good::gem));
  }
  void closeAll() {
    hand.advance(0.5);
    while (state().find_first_of("CQ") != std::string::npos) hand.key(Key::escape);
  }
};

TEST_F(JustOpened, TakesNoPressForAMoment) {
  ASSERT_TRUE(game.tryAsGuest());
  game.engine().goods.incGem(1000);
  DataEngine& i = game.engine();
  const Building bank = i.city.create(kind::bank, {250, 200});
  i.d.db["buildings"][bank.id()]["upgradeUntil"] = i.d.serverTime + kHour;  // longer than the test takes
  hand.advance(1);

  Point wayOut;
  struct {
    const char* name;
    std::function<void()> open;
    std::function<Point()> target;  // where a second click would do something
  } const cases[] = {
      {"a panel", [this] { tapGround(); }, [this] { return button(game.text("BtnBuild")); }},
      {"the way out of it", [this] { game.press("Setting"); }, [this] { return button("×"); }},
      {"what its way out has covered",
       [&] {
         game.press("Setting");
         wayOut = button("×");
         hand.press("×");
       },
       [&] { return wayOut; }},
      {"a bar", [this] { choose(kind::bank); }, [this] { return button(game.text("BtnInfo")); }},
      {"a question about gems",
       [this] {
         choose(kind::bank);
         game.press("BtnFinishNow");
         hand.waitUntil([this] { return hand.seek<Question>(); });
       },
       [this] {
         Point no = button("Question/" + game.text("No"));
         Box sheet = hand.find<Question>().children().front()->rect();
         return Point{2 * sheet.centre().x - no.x, no.y};  // on the yes, which names the price
       }},
  };
  for (auto& [name, open, target] : cases) {
    SCOPED_TRACE(name);
    open();
    std::string before = state();
    for (int clicks = 0; clicks < 3; ++clicks) {  // the last one after 0.2 seconds
      click(target());
      hand.advance(Platform::step);
      EXPECT_EQ(state(), before);
    }
    hand.advance(0.3);
    click(target());
    hand.advance(0.2);
    EXPECT_NE(state(), before);
    closeAll();
  }

  // He knows what lies below: elsewhere his next press counts at once.
  game.press("Setting");
  hand.press("×");
  click(freeGround());
  EXPECT_TRUE(hand.sees("CtlShopBuilding")) << hand.screen();
  closeAll();
  game.press("BtnMission");
  hand.press(game.text("DailyTitle"));
  hand.press("CtlDailyTaskUI/×");
  click(button("CtlMissionUI/" + game.text("MissionRank")));
  EXPECT_TRUE(hand.sees("CtlMissionRankUI")) << hand.screen();
}

}  // namespace
