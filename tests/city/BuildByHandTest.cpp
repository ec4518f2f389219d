// A player builds, upgrades, moves and finishes buildings
// with his finger, in the real game against the server.
#include "city/City.h"
#include "city/CtlBackLayer.h"
#include "city/CtlShopBuilding.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "core/Path.h"
#include "core/Sync.h"
#include "server/Call.h"
#include "tests/shared/PlayedGame.h"

namespace {

struct ByHand : TwoDevices {
  void SetUp() override {
    server.with([this](Realm& realm) {
      auto& updateGem = realm.services[service::updateGem.name];
      // Wraps the server's own answer, which is copied into the lambda before the service is
      // replaced. The gems are added up by purchase key, so a purchase of 10 that arrives twice
      // under one key would show as 20. It is in place before the player registers.
      updateGem = [this, answer = updateGem](Call& call) {
        spent_[call.body["syncKey"].text()] += call.body["usedGem"].GetNumber();
        return answer(call);
      };
    });
    enter(device, annRegisters);
    stock("playerInfo.material.curPoints").SetNumber(5000);
  }

  City& city() { return game->engine().city; }
  // Gives direct access to a number in the game's own data, so tests can set a stock as well as
  // read it.
  Field stock(std::string_view path) { return numberAt(game->engine().d.db, path); }
  Value material() { return stock("playerInfo.material.curPoints").GetNumber(); }
  Value gems() { return stock("playerInfo.gem").GetNumber(); }
  // Takes a place in the city, not on the screen. A drag from a point to itself is a press and a
  // release without movement.
  void tap(Point place) {
    Point at = hand().find<CtlBackLayer>().toScreen(place);
    hand().drag(at, at);
    hand().advance(0.1);
  }
  // Everything that can be read on a part of the screen.
  static std::string read(const Node& node) {
    std::string all;
    for (const Node* child : node.children()) {
      if (!child->shown()) continue;
      auto* text = dynamic_cast<const Text*>(child);
      auto* image = dynamic_cast<const Image*>(child);
      if (text && !text->words().empty()) all += text->caption() + ", ";
      if (image && image->name().starts_with("button-")) all += image->name() + ", ";
      all += read(*child);
    }
    return all;
  }
  CtlShopBuildingItem& item(const char* name) { return hand().find<CtlShopBuildingItem>(name); }
  // Finds the first button below a node. Texts and cost views are not entered, so a button inside
  // a price is not taken for the one that builds. The first other child with children decides: if
  // it holds no button, the search throws.
  static Button& buttonOf(Node& node) {
    for (Node* child : node.children()) {
      if (auto* button = dynamic_cast<Button*>(child)) return *button;
      if (!child->children().empty() && !dynamic_cast<Text*>(child) && !dynamic_cast<CostView*>(child))
        return buttonOf(*child);
    }
    throw std::runtime_error("there is no button");
  }
  // Only chooses the bank and puts it up for placing; it is built and paid for by keep(). The tap
  // must hit free ground while no building's buttons are open, since otherwise it just closes
  // those.
  void chooseBank(Point place) {
    tap(place);
    hand().press(buttonOf(item("Bank")));
    hand().advance(0.1);
  }
  std::string toasted(std::string_view key) { return "ToastMsg/" + game->text(key); }
  void keep() { press("CtlPlacing/Sure"); }
  // Asks to finish a building whose price is ten gems: 1,100 to 1,240
  // seconds are left. The server's clock goes on while the test works.
  void askForTenGems(const std::string& title, const std::string& id) {
    press(title);
    // Times are in milliseconds, so this is 1,200 seconds. The price stays at ten gems down to
    // 1,100, which leaves 100 seconds for a slow test.
    stock("buildings." + id + ".upgradeUntil").SetNumber(game->engine().d.serverTime + 1'200'000);
    hand().press("CtlBuildingPopupButtons/Finish now");
    hand().advance(0.1);
  }
  // What the server was told that he has spent, by the keys of the purchases.
  std::map<std::string, Value> spent() {
    return server.with([this](Realm&) { return spent_; });
  }

 private:
  std::map<std::string, Value> spent_;
};

TEST_F(ByHand, FromAFreePlaceToASecondLevel) {
  press("Factory Lv. 1");
  tap({-300.4f, 180.6f});
  EXPECT_FALSE(hand().sees("CtlBuildingPopupButtons"));
  EXPECT_FALSE(hand().sees("CtlShopBuilding")) << "it only closes the buttons";
  tap({-300.4f, 180.6f});
  ASSERT_TRUE(hand().sees("CtlShopBuilding"));
  std::string bank = read(item("Bank"));
  EXPECT_TRUE(
      bank.ends_with("0/1, " + game->text("BankDesc") + ", 250, button-ok, Palace Lv. 1, button-ok, Build, "))
      << bank;
  EXPECT_FALSE(buttonOf(item("Bank")).grey);
  // The factory may be built once more, the palace is complete and shows a tick in place of its
  // price, and the intelligence building is not allowed yet, so only its button is grey.
  for (auto [name, count] : {std::pair{"Factory", "1/2"}, {"Palace", "1/1"}, {"Intelligence", "0/0"}}) {
    EXPECT_NE(read(item(name)).find(count), std::string::npos);
    // The names are plain C strings; comparing with a string_view compares the text and not the
    // pointers.
    EXPECT_EQ(buttonOf(item(name)).grey, name == std::string_view("Intelligence"));
    EXPECT_EQ(buttonOf(item(name)).caption() == "button-ok", name == std::string_view("Palace"));
  }
  EXPECT_EQ(hand().whyNot(buttonOf(item("Bank"))), "") << "the list begins with what can be built";

  // It looks for a place; nothing is taken yet.
  Value before = material();
  hand().press(buttonOf(item("Bank")));
  hand().advance(0.1);
  auto& placed = hand().find<CtlBuildingAnimation>("Bank");
  // Both coordinates go to the whole number below: -300.4 becomes -301 and 180.6 becomes 180.
  EXPECT_EQ(placed.at, Point(-301, 180));
  // Moved onto ground that is taken, where the yes is refused with a toast and the building stays
  // in hand.
  hand().drag(placed, {301.f * 2 / 3, 120});
  EXPECT_TRUE(placed.isColliding());
  keep();
  EXPECT_TRUE(hand().waitFor(toasted("RelocateCant")));
  hand().drag(placed, {0, -120});
  // The factory goes on producing, so the material may have grown; less than before would mean
  // that something was paid.
  EXPECT_GE(material(), before);
  hand().key(Key::escape);
  EXPECT_FALSE(hand().sees("Bank"));
  EXPECT_EQ(city().count(kind::bank), 0);

  chooseBank({-300.4f, 180.6f});
  before = material();
  keep();
  // The price of 250 is taken at the yes. The tolerance of 5 covers what the factory makes in
  // between.
  EXPECT_NEAR(static_cast<double>(material()), static_cast<double>(before - 250), 5);
  // The palace and the factory are there from the start, so the bank gets id 3. While it is being
  // built it has level 0 but already counts in bankNr.
  FieldView record = city()["3"].record();
  EXPECT_EQ(record["lv"], 0);
  EXPECT_TRUE(record["upgrading"].b());
  EXPECT_EQ(stock("buildings.bankNr").GetNumber(), 1);

  // Built, read about, and upgraded for gems.
  server.type("time +10s");
  press("Bank Lv. 1");
  press("CtlBuildingPopupButtons/Info");
  EXPECT_TRUE(hand().sees("CtlBuildingPopupInfo/Bank Lv. 1"));
  std::string info = read(hand().find<Panel>());
  EXPECT_NE(info.find("+6,000/h"), std::string::npos) << info;
  EXPECT_NE(info.find("6,000/4h"), std::string::npos) << info;
  hand().key(Key::escape);
  press("Bank Lv. 1");
  press("CtlBuildingPopupButtons/Upgrade");
  EXPECT_TRUE(hand().sees("CtlBuildingPopupUpgrade/Bank Lv. 1"));
  before = material();
  press("CtlBuildingPopupUpgrade/Upgrade");
  EXPECT_FALSE(hand().sees("CtlBuildingPopupUpgrade"));
  EXPECT_NEAR(static_cast<double>(material()), static_cast<double>(before - 1'100), 5);
  // Paying ten of the 500 gems ends the upgrade at once. The server must then know of exactly one
  // purchase, of ten.
  askForTenGems("Bank Lv. 1", "3");
  press("Question/10");
  EXPECT_EQ(gems(), 490);
  EXPECT_TRUE(hand().sees("Bank Lv. 2"));
  EXPECT_TRUE(hand().waitFor("ToastMsg/" + game->engine().lng.getText("Finished", {"Bank Lv. 2"})));
  game->settle();
  ASSERT_EQ(spent().size(), 1u);
  EXPECT_EQ(spent().begin()->second, 10);

  // The third level waits for the palace.
  press("Bank Lv. 2");
  press("CtlBuildingPopupButtons/Upgrade");
  // At palace level 1 the condition is marked as unmet and the panel offers the shop in place of
  // the upgrade.
  EXPECT_NE(read(hand().find<Panel>()).find("Palace Lv. 2, button-no"), std::string::npos);
  EXPECT_TRUE(hand().sees("CtlBuildingPopupUpgrade/Shop"));
  // The panel stays open and has to follow the change by itself. The same holds below, when the
  // material runs short and is then bought.
  city().directUpgardePalaceToLv(2);
  hand().advance(0.1);
  EXPECT_TRUE(hand().sees("CtlBuildingPopupUpgrade/Upgrade"));
  stock("playerInfo.material.curPoints").SetNumber(10);
  hand().advance(0.1);
  press("CtlBuildingPopupUpgrade/Shop");
  // The price depends on how much is missing at this moment, so it is read from the open question
  // and not written here as a number.
  Value price = game->engine().gemUsage.gemUsageInfo["price"].GetNumber();
  press("Question/" + std::to_string(price));
  EXPECT_EQ(gems(), 490 - price);
  EXPECT_TRUE(hand().sees("CtlBuildingPopupUpgrade/Upgrade"));
  hand().key(Key::escape);

  // All of it is there again, here and elsewhere.
  game->settle();
  // Noted before the game quits, to be compared with what the same device and then a fresh one
  // show after a start.
  Value left = gems();
  XSONObject buildings = game->engine().d.db["buildings"];
  EXPECT_TRUE(game->quit());
  for (const TestFolder* folder : {&device, &other}) {
    open(*folder);
    if (folder == &other) signIn(annLogsIn);
    ASSERT_TRUE(game->reachesMain());
    EXPECT_EQ(game->engine().d.db["buildings"], buildings);
    EXPECT_EQ(gems(), left);
  }
}

TEST_F(ByHand, OnlySoManyBuildingsAreUnderWay) {
  city().directUpgardePalaceToLv(5);
  hand().advance(0.2);
  stock("playerInfo.material.curPoints").SetNumber(20'000);
  // The factory's upgrade and the new camp are the two jobs allowed at a time, so the palace is
  // refused although there is material enough.
  ASSERT_FALSE(city().find(kind::factory).upgrade());
  ASSERT_TRUE(city().create(kind::camp, {-400, -300}));
  hand().advance(0.2);
  press("Palace Lv. 5");
  hand().press("CtlBuildingPopupButtons/Upgrade");
  EXPECT_TRUE(hand().waitFor("Buildings under way at a time: 2 at most."));
  EXPECT_FALSE(hand().sees("CtlBuildingPopupUpgrade"));
  tap({-300, 180});

  // The same without a finger, as others lead the player through it.
  auto& u = hand().find<UIEngine>();
  u.open<CtlShopBuilding>(Point{-300, 180});
  // build() and keep() stand for the presses on the shop's button and on the yes.
  u.panel<CtlShopBuilding>().build(kind::bank);
  hand().find<CtlBackLayer>().keep();
  EXPECT_TRUE(city().find(kind::bank));
}

TEST_F(ByHand, APalaceThatWaitsForHisLevelSaysWhatRaisesIt) {
  press("Palace Lv. 1");
  press("CtlBuildingPopupButtons/Upgrade");
  press("CtlBuildingPopupUpgrade/BtnShop");
  EXPECT_TRUE(toasts("PlayerLvHint")) << hand().screen();
}

TEST_F(ByHand, TheMoveButtonFreesABuildingAtOnce) {
  // One reading serves both rounds, because the first ends with a no that puts the factory back
  // here.
  Point before = city().find(kind::factory).at();
  for (bool keeps : {false, true}) {
    press("Factory Lv. 1");
    press("CtlBuildingPopupButtons/Move");
    hand().drag(hand().find<CtlBuildingAnimation>("Factory Lv. 1"), {-80, 90});
    // While a building is being moved, neither another building nor free ground may answer a tap.
    press("Palace Lv. 1");
    tap({300, 200});
    EXPECT_FALSE(hand().sees("CtlBuildingPopupButtons") || hand().sees("CtlShopBuilding"));
    press("CtlPlacing/" + game->text(keeps ? "Sure" : "No"));
    EXPECT_EQ(city().find(kind::factory).at() == before, !keeps);
  }
}

// The game ends without a farewell, so long after a yes.
constexpr double kLives[] = {0, 0.04, 0.1, 1};

TEST_F(ByHand, AKilledGameHasTheBuildingOrItsPrice) {
  game->settle();
  chooseBank({-300, 180});
  hand().advance(1);
  // Opened again without quit(), so the game ends in the middle of placing. Nothing was confirmed,
  // so all the material and just the palace and the factory must be there.
  open(device);
  ASSERT_TRUE(game->reachesMain());
  EXPECT_GE(material(), 5000);
  EXPECT_EQ(city().buildings().size(), 2u);

  for (double life : kLives) {
    Value had = material();
    chooseBank({-300, 180});
    hand().press("CtlPlacing/" + game->text("Sure"));
    hand().advance(life);
    open(device);
    ASSERT_TRUE(game->reachesMain());
    Building bank = city().find(kind::bank);
    // Either the bank stands and 250 are gone, or neither has happened. The tolerance of 30 allows
    // for what the factory makes around the restart.
    EXPECT_NEAR(static_cast<double>(material()), static_cast<double>(bank ? had - 250 : had), 30) << life;
    // Only one bank is allowed, so it has to go before the next round can choose it again.
    if (bank) bank.remove();
    game->settle();
  }
}

TEST_F(ByHand, AKilledGameHasTheLevelOrTheGems) {
  // The higher palace leaves room for the factory to rise in each of the rounds.
  city().directUpgardePalaceToLv(5);
  putAt(game->engine().d.db, "civilizations.civilization3.curStat", 1);
  stock("playerInfo.material.curPoints").SetNumber(50'000);
  for (double life : kLives) {
    Building factory = city().find(kind::factory);
    ASSERT_EQ(factory.upgrade().reason, Refusal::none);
    // The upgrade has to be settled before the kill, so that only the purchase is in question.
    game->settle();
    Value had = gems(), lv = factory.lv();
    press(factory.title());
    press("CtlBuildingPopupButtons/Finish now");
    Value price = game->engine().gemUsage.gemUsageInfo["price"].GetNumber();
    hand().press("Question/" + std::to_string(price));
    hand().advance(life);
    open(device);
    ASSERT_TRUE(game->reachesMain());
    hand().advance(0.1);
    Building found = city().find(kind::factory);
    // Level and gems must change together. With 500 gems and a price of 10, level 2 goes with 490
    // and level 1 with 500.
    EXPECT_EQ(gems(), found.lv() > lv ? had - price : had) << life;
    // If the purchase was lost the upgrade is still running, and it is finished here so that the
    // next round can begin another.
    if (found.lv() == lv) found.complete();
    game->settle();
  }
}

TEST_F(ByHand, APurchaseStandsWhileTheServerIsAway) {
  ASSERT_FALSE(city().find(kind::factory).upgrade());
  game->settle();
  press("Factory Lv. 1");
  press("CtlBuildingPopupButtons/Finish now");
  Value price = game->engine().gemUsage.gemUsageInfo["price"].GetNumber();
  // The place of the button is looked up while the server still answers, since the presses below
  // go straight to the platform.
  const Point yes = hand().seek("Question/" + std::to_string(price))->rect().centre();
  server.with([](Realm& realm) { realm.switches.silent = true; });
  for (InputEvent::Kind kind : {InputEvent::press, InputEvent::release}) {
    hand().pass(0.3);
    game->platform.input({.kind = kind, .at = yes});  // a hand would wait for an answer, and none comes
  }
  hand().pass(5);
  // The game does not wait for the server: gems and level change at once, while the server has not
  // heard of the purchase.
  EXPECT_EQ(gems(), 500 - price);
  EXPECT_TRUE(hand().sees("Factory Lv. 2"));
  EXPECT_TRUE(spent().empty());
  server.with([](Realm& realm) { realm.switches.silent = false; });
  // Gives the game up to a minute to deliver the purchase after the silence. The sum under its key
  // must then be the price once, even if it was sent more than once.
  for (int n = 0; n < 60 && spent().empty(); ++n) hand().pass(1);
  ASSERT_EQ(spent().size(), 1u);
  EXPECT_EQ(spent().begin()->second, price);
}

TEST_F(ByHand, AGemQuestionKnowsWhetherItStillMakesSense) {
  ASSERT_FALSE(city().find(kind::factory).upgrade());
  // One gem less than the price. The question opens all the same, but its price is not a button
  // until the tenth gem is there, and it changes while the question is open.
  stock("playerInfo.gem").SetNumber(9);
  askForTenGems("Factory Lv. 1", "2");
  ASSERT_TRUE(hand().sees("Question"));
  EXPECT_FALSE(dynamic_cast<Button*>(hand().seek("Question/10"))) << "one gem is missing";
  stock("playerInfo.gem").SetNumber(10);
  hand().advance(0.1);
  ASSERT_TRUE(dynamic_cast<Button*>(hand().seek("Question/10")));
  // The upgrade ends by itself under the open question, which must close without taking the ten
  // gems.
  city().find(kind::factory).complete();
  hand().advance(0.1);
  EXPECT_FALSE(hand().sees("Question")) << "there is nothing left to buy";
  EXPECT_EQ(gems(), 10);
}

TEST_F(ByHand, TheMaterialIsThereAgainWithWhatTheTimeAwayBrought) {
  chooseBank({-300, 180});
  keep();
  for (const TestFolder* folder : {&device, &other}) {
    EXPECT_TRUE(game->quit());
    Value left = material();
    // 630 seconds are ten and a half minutes. Only whole minutes count, at 100 material each, so
    // the last 30 seconds add nothing and the gain is exactly 1,000.
    server.type("time +630s");
    open(*folder);
    if (folder == &other) signIn([](Accounts& a) { return a.login("Ann", "correct horse"); });
    ASSERT_TRUE(game->reachesMain());
    EXPECT_EQ(material(), left + 10 * 100) << "ten whole minutes of the factory";
  }
}

}  // namespace
