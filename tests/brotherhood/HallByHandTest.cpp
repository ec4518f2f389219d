// Brotherhoods as players see them: everything here is pressed, in up to three games at once.
#include "brotherhood/BrotherhoodRules.h"
#include "brotherhood/CtlBroApplicantsUI.h"
#include "brotherhood/CtlBroBuffUI.h"
#include "brotherhood/CtlBroCreateUI.h"
#include "brotherhood/CtlBroJoinUI.h"
#include "brotherhood/CtlBroManageUI.h"
#include "brotherhood/CtlDonationUI.h"
#include "city/Bank.h"
#include "city/City.h"
#include "core/Goods.h"
#include "core/Membership.h"
#include "core/Path.h"
#include "inventory/CtlInventoryOperate.h"
#include "server/Brotherhoods.h"
#include "server/Call.h"
#include "social/CtlChatUI.h"
#include "tests/shared/PlayedGame.h"

namespace {

// Plays brotherhoods through the screen: founding, joining, ranks, donations, boosts, the
// inventory, and what remains visible when the server or the record gives less than usual. Player
// extends the scripted player with helpers that go through the foreign ministry, find a row by a
// name in it and press a button in that row. The tests press in one game and wait until the change
// shows there or in another, because it has to pass through the server first. Amounts and ranks
// are then read from the game's own record.
class Player : public PlayerByHand {
 public:
  Player(TestServer& server, const TestFolder& device, const WayIn& how) : PlayerByHand(server, device, how) {
    hand.advance(0.5);
    close();  // what greets him
  }

  void atMinistry(std::string_view key) { pressAt(kind::foreignMinistry, key); }
  void pressAt(const BuildingKind& kind, std::string_view key) {
    // The building is found by its title and the button by its caption in the current language;
    // the pauses let the popup and then the panel appear.
    hand.press(engine().city.find(kind).title());
    hand.advance(0.2);
    hand.press("CtlBuildingPopupButtons/" + text(key));
    hand.advance(0.5);
  }
  // The button of that name in a row, or in a panel.
  Button& button(const Node& in, std::string_view key) {
    // Looks only at direct children and skips hidden buttons. When nothing fits, it throws with
    // the whole screen in the message, so a failed test tells what was there instead.
    for (Node* child : in.children())
      if (auto* button = dynamic_cast<Button*>(child);
          button && button->shown() && button->caption() == text(key))
        return *button;
    throw std::runtime_error("no " + text(key) + " in\n" + hand.screen());
  }
  template <class Row>
  Row& rowOf(std::string_view name) {
    // Finds the text first and climbs from it to the row that contains it, so the name must be on
    // the screen.
    return hand.find<Text>(name).above<Row>();
  }
  template <class Row>
  void pressIn(std::string_view name, std::string_view key) {
    Button& pressed = button(rowOf<Row>(name), key);
    // whyNot gives the reason a button can't be pressed, and an empty one means it can. The wait
    // covers rows that are not ready yet.
    hand.waitUntil([&] { return hand.whyNot(pressed).empty(); });
    hand.press(pressed);
  }
  void give(std::string_view what, std::string_view amount) {
    for (Node* part : rowOf<CtlDonationItem>(what).children())
      if (auto* picker = dynamic_cast<AmountPicker*>(part)) type(*picker, amount);
  }
  using PlayerByHand::type;
  // Presses the field that shows this hint, then types into it. Declaring this overload would hide
  // the inherited ones, which is why they are brought in by name above.
  void type(std::string_view hint, std::string_view words) {
    press(hint);
    hand.type(words);
  }
  // Writes into the running game's record, not into the server's.
  void set(std::string_view path, Value number) { numberAt(engine().d.db, path).SetNumber(number); }
  bool hasLetter(std::string_view kind) {
    return std::ranges::any_of(FieldView(engine().d.db)["interact"]["messages"],
                               [kind](FieldView message) { return message["msgType"] == kind; });
  }
};

struct HallByHand : testing::Test {
  TestServer server;
  TestFolder devices[3];
};

TEST_F(HallByHand, AFounderLeadsHisBrotherhood) {
  Player grown(server, devices[0], grownLogsIn);
  Hand& hand = grown.hand;
  grown.atMinistry("BtnBrotherhood");
  grown.press("Create");
  Button& create = hand.find<Button>("CtlBroCreateUI/" + grown.text("Create"));
  // One short of the 10,000 a founding costs, so the button must be grey; with 12,345 it may be
  // pressed.
  grown.set("playerInfo.material.curPoints", 9'999);
  hand.advance(0.1);
  EXPECT_TRUE(create.grey);
  grown.set("playerInfo.material.curPoints", 12'345);
  hand.advance(0.1);

  // This name has 20 characters, two more than the 18 allowed.
  grown.type("BroNameHint", "The Gatekeepers of X");
  hand.key(Key::enter);
  EXPECT_TRUE(grown.toasts("NameMax18"));
  auto rename = [&](std::string_view name) {
    // There is no break, so each such field is pressed in turn. The oldest comes last and keeps
    // the cursor.
    for (Node* child : newestFirst(hand.find<CtlBroCreateUI>().children()))
      if (dynamic_cast<CensoredField*>(child)) hand.press(*child);  // the name is the upper one
    // Clears even the longest name typed here, which has 20 characters.
    for (int n = 0; n < 20; ++n) hand.key(Key::backspace);
    hand.type(name);
    hand.press(create);
  };
  rename("\"Weavers\"");
  EXPECT_TRUE(grown.toasts("InputIllegalQuote"));
  rename("Gatekeepers");
  EXPECT_TRUE(grown.toasts("BroNameTaken"));
  // Three refused names must not have cost anything.
  EXPECT_GE(grown.at("playerInfo.material.curPoints"), 12'345);
  // A name that looks like markup is allowed, and the hall must show it character by character.
  rename("<b>[1]");
  EXPECT_TRUE(grown.toasts("BroCreated"));
  // 12,345 less 10,000 is 2,345. The bounds are loose because the material may grow while the test
  // runs.
  EXPECT_LT(grown.at("playerInfo.material.curPoints"), 3'000);
  hand.advance(0.5);
  EXPECT_FALSE(hand.seek<CtlBroCreateUI>()) << "The panel for outsiders stayed open";

  grown.atMinistry("BtnBrotherhood");
  EXPECT_TRUE(hand.sees("CtlBroHallUI/<b>[1]")) << hand.screen();
  EXPECT_TRUE(hand.sees(grown.text("BroMemberNr") + " 1/30"));
  EXPECT_TRUE(isPresident(grown.engine()));

  // A minute on the server's clock brings the first applicants to the new brotherhood.
  server.type("time +1m");
  ASSERT_TRUE(PlayedGame::soon([&] { return hasBrotherhoodNews(grown.engine()); }));
  grown.press("Applicants");
  hand.advance(0.3);
  EXPECT_FALSE(hasBrotherhoodNews(grown.engine())) << "he has seen them";
  grown.pressIn<CtlBroApplicantItem>("Emil", "BtnAccept");
  // The row goes only when the change has come back, so the next press waits for that.
  ASSERT_TRUE(PlayedGame::soon([&] { return !hand.sees("CtlBroApplicantsUI/Emil"); }));
  grown.pressIn<CtlBroApplicantItem>("Greta", "BtnDecline");
  ASSERT_TRUE(PlayedGame::soon([&] { return hand.sees(grown.text("NoApplicants")); }));
  grown.press("Hall");
  hand.advance(0.3);
  EXPECT_TRUE(hand.sees(grown.text("BroMemberNr") + " 2/30")) << hand.screen();

  grown.press("BtnAnnounce");
  grown.type("AnnounceHint", "Weave!");
  // In this field Enter starts a new line instead of sending, as the two lines in the hall show
  // later.
  hand.key(Key::enter);
  hand.type("Then rest.");
  hand.press("CtlBroAnnounceUI/" + grown.text("BtnAnnounce"));
  EXPECT_TRUE(PlayedGame::soon([&] { return hand.sees("CtlBroHallUI/Weave!\nThen rest."); }))
      << hand.screen();

  const Value coins = grown.at("playerInfo.broCoin");
  grown.press("BtnDonate");
  hand.advance(0.3);
  grown.give("Gold", "20000");
  grown.give("Time sand", "1300");
  grown.give("Goose feather", "4");
  // The panel works out the coins before anything is sent. The same 28 must then be booked, count
  // for the daily task and fill the level to 0.28.
  EXPECT_TRUE(hand.sees("CtlDonationUI/+28")) << hand.screen();
  hand.press("CtlDonationUI/" + grown.text("BtnDonate"));
  ASSERT_TRUE(PlayedGame::soon([&] { return grown.at("playerInfo.broCoin") > coins; })) << hand.screen();
  EXPECT_EQ(grown.at("playerInfo.broCoin"), coins + 28);
  hand.advance(0.5);
  EXPECT_TRUE(hand.sees("CtlBroHallUI")) << "The donation leads back to the hall";
  EXPECT_FLOAT_EQ(grown.engine().brotherhood.levelProgress(), 0.28f);
  EXPECT_EQ(grown.at("playerInfo.dailyTask.task9.current"), 28);
  EXPECT_TRUE(PlayedGame::soon([&] {
    return grown.at("tasks.task900.done") == 1 && grown.at("tasks.task901.done") == 1;
  })) << "quests of who is in a brotherhood, and has given 20";
  EXPECT_EQ(grown.at("brotherhood.money"), 20'000);
  EXPECT_EQ(grown.at("brotherhood.items.item1.count"), 4);

  grown.close();
  grown.atMinistry("BtnBroBuff");
  grown.pressIn<CtlBroBuffItem>("Alchemy", "BtnUpgrade");
  ASSERT_TRUE(PlayedGame::soon([&] { return grown.at("brotherhood.memberBuff.1.curLv") == 1; }))
      << hand.screen();
  // The boost takes 12,500 gold and 1,250 time sand, which leaves 7,500 of 20,000 and 50 of 1,300.
  EXPECT_EQ(grown.at("brotherhood.money"), 7'500);
  EXPECT_EQ(grown.at("brotherhood.timeSand"), 50);

  grown.close();
  grown.atMinistry("BtnBroInventory");
  grown.press("Items");
  hand.advance(0.3);
  hand.press("CtlBroInventoryUI/Goose feather (Item)");
  hand.advance(0.3);
  // Two of the four feathers bring 50 gold each, so the treasury rises from 7,500 to 7,600.
  grown.type(hand.find<AmountPicker>(), "2");
  hand.press("CtlInventorySell/" + grown.text("BtnSell"));
  ASSERT_TRUE(PlayedGame::soon([&] { return grown.at("brotherhood.items.item1.count") == 2; }))
      << hand.screen();
  EXPECT_EQ(grown.at("brotherhood.money"), 7'600);

  EXPECT_EQ(grown.at("buildings.4.harvestMoney"), 13'200) << "what the bank prints since before the boost";
  grown.close();
  // Lets the run that began before the boost come to its end, since it keeps its old amount.
  server.type("time +4h");
  ASSERT_TRUE(PlayedGame::soon([&] { return !Bank(grown.engine().city.find(kind::bank)).isPrinting(); }));
  grown.pressAt(kind::bank, "BtnAlchemy");
  // The new run has the boost of two percent: 13,200 * 1.02 = 13,464.
  EXPECT_EQ(grown.at("buildings.4.harvestMoney"), 13'464);
}

TEST_F(HallByHand, FriendsJoinAndTheirRanksChange) {
  server.with([](Realm& realm) {
    // The examples are settled first, so that there is a record of the gatekeepers to put the item
    // into.
    brotherhoods::settleExamples(realm);
    brotherhoods::change(realm, "gatekeepers")["items"]["item6"] = BSONObject{{"count", 3}};
  });
  Player alba(server, devices[0], logsIn("Alba")), bo(server, devices[1], logsIn("Bo")),
      cleo(server, devices[2], logsIn("Cleo"));
  cleo.atMinistry("BtnBroWar");
  EXPECT_TRUE(cleo.toasts("NeedsBrotherhood"));
  cleo.close();
  cleo.atMinistry("BtnBrotherhood");
  cleo.type("BroSearchHint", "gate");
  cleo.hand.key(Key::enter);
  // The search ignores case, and the other brotherhood must be gone from the list.
  ASSERT_TRUE(PlayedGame::soon([&] {
    return cleo.hand.sees("CtlBroJoinUI/Gatekeepers") && !cleo.hand.sees("Lanterns");
  })) << cleo.hand.screen();
  cleo.pressIn<CtlBroJoinItem>("Gatekeepers", "Join");

  ASSERT_TRUE(PlayedGame::soon([&] { return hasBrotherhoodNews(alba.engine()); }));
  EXPECT_FALSE(hasBrotherhoodNews(bo.engine())) << "he is no officer";
  alba.atMinistry("BtnBrotherhood");
  alba.press("Applicants");
  alba.pressIn<CtlBroApplicantItem>("Cleo", "BtnAccept");
  ASSERT_TRUE(
      PlayedGame::soon([&] { return isPlayerInBrotherhood(cleo.engine()) && cleo.hasLetter("BroJoined"); }));
  cleo.hand.advance(0.5);
  EXPECT_FALSE(cleo.hand.seek<CtlBroJoinUI>());

  cleo.atMinistry("BtnBrotherhood");
  cleo.press("Chat");
  cleo.hand.advance(0.5);
  cleo.type("SendMsgHint", "Here I am");
  cleo.press("BtnSend");
  // The badge tells that the message has arrived in Bo's game, before he opens the chat.
  ASSERT_TRUE(PlayedGame::soon([&] { return bo.engine().badges.newBroChatReceived; }));
  bo.atMinistry("BtnBrotherhood");
  bo.press("Chat");
  bo.hand.advance(0.5);
  EXPECT_TRUE(bo.hand.sees("Here I am")) << bo.hand.screen();

  bo.close();
  bo.atMinistry("BtnBroBuff");
  EXPECT_TRUE(bo.button(bo.rowOf<CtlBroBuffItem>("Alchemy"), "BtnUpgrade").grey);
  bo.close();
  bo.atMinistry("BtnBroInventory");
  bo.press("Items");
  bo.hand.press("CtlBroInventoryUI/Oats (Item)");
  // He may enter an amount and see its price, but as a plain member he can't sell.
  bo.type(bo.hand.find<AmountPicker>(), "2");
  EXPECT_TRUE(bo.hand.sees("CtlInventorySell/100")) << "what they would bring";
  EXPECT_TRUE(bo.hand.find<Button>("CtlInventorySell/" + bo.text("BtnSell")).grey);
  bo.close();
  bo.atMinistry("BtnBrotherhood");
  bo.press("Hall");
  bo.press("BtnAnnounce");
  EXPECT_TRUE(bo.toasts("BroOnlyLeaders"));
  bo.hand.press("CtlBroHallUI/Alba");
  EXPECT_FALSE(bo.hand.sees("CtlBroManageUI/" + bo.text("Kick"))) << "what he may not do isn't offered";

  // Stops at the question without answering it, so the caller can read it first and then press
  // Yes.
  auto promote = [&] {
    alba.press("Hall");
    alba.hand.advance(0.3);
    alba.hand.press("CtlBroHallUI/Bo");
    alba.press("Promote");
    alba.hand.advance(0.3);
  };
  promote();
  alba.press("Yes");
  ASSERT_TRUE(PlayedGame::soon([&] { return isOfficer(bo.engine()) && bo.hasLetter("PromoteToOfficer"); }));
  // The same steps mean something else now: Bo is an officer already, so this hands him the
  // presidency and makes Alba an officer.
  promote();
  EXPECT_TRUE(alba.hand.sees(
      "Hand the brotherhood over to Bo? The new rank: President. You will be an officer then."))
      << alba.hand.screen();
  alba.press("Yes");
  ASSERT_TRUE(PlayedGame::soon([&] { return isPresident(bo.engine()) && bo.hasLetter("PromoteToLeader"); }));
  EXPECT_FALSE(isPresident(alba.engine()));
  EXPECT_TRUE(isOfficer(alba.engine()));

  // She has the donation panel open when she is thrown out, and no panel may be left open
  // afterwards.
  cleo.press("Hall");
  cleo.press("BtnDonate");
  bo.press("Hall");
  bo.hand.advance(0.3);
  bo.hand.press("CtlBroHallUI/Cleo");
  bo.press("Kick");
  bo.press("Yes");
  // Also waits until Bo's game has its answer, because he goes on pressing below.
  ASSERT_TRUE(PlayedGame::soon(
      [&] { return !isPlayerInBrotherhood(cleo.engine()) && !bo.engine().shell.waiting(); }));
  EXPECT_TRUE(cleo.toasts("BroKicked"));
  cleo.hand.advance(0.5);
  EXPECT_FALSE(cleo.hand.find<UIEngine>().activePopupUI()) << cleo.hand.screen();
  // Without a brotherhood its channel shows a hint to join, and no field to write in.
  cleo.engine().shell.open<CtlChatUI>();
  cleo.press("Brotherhood");
  cleo.hand.advance(0.3);
  EXPECT_TRUE(cleo.hand.sees(cleo.text("ChatJoinBroHint")));
  EXPECT_FALSE(cleo.hand.sees(cleo.text("SendMsgHint")));
  cleo.close();
  cleo.atMinistry("BtnBrotherhood");
  cleo.pressIn<CtlBroJoinItem>("Gatekeepers", "Join");
  EXPECT_TRUE(cleo.toasts("BroApplied")) << "she can apply again";

  bo.hand.press("CtlBroHallUI/Bo");
  bo.press("Quit");
  bo.press("Yes");
  // When the president quits, the remaining officer takes over and gets a letter about it.
  ASSERT_TRUE(PlayedGame::soon([&] {
    return !isPlayerInBrotherhood(bo.engine()) && isPresident(alba.engine()) &&
           alba.hasLetter("PromoteToLeader");
  }));
  EXPECT_FALSE(bo.hand.sees("CtlBroInfoUI"));
  EXPECT_FALSE(bo.hand.sees("ToastMsg/" + bo.text("BroKicked"))) << "he went by himself";

  // Alba is the only member left, so the game asks a different question. She doesn't confirm it.
  alba.hand.press("CtlBroHallUI/Alba");
  alba.press("Quit");
  EXPECT_TRUE(alba.hand.sees(alba.text("QuitLast"))) << alba.hand.screen();
}

TEST_F(HallByHand, AListThatWasRefusedComesByItself) {
  std::function<BSONObject(Call&)> list = [](Call&) { return failed("TryLater"); };
  // Swaps the real service with the one kept in list, so a second call puts the real one back.
  auto change = [&] {
    server.with([&](Realm& realm) { std::swap(realm.services[service::brotherhoodGetList.name], list); });
  };
  // Done before the game starts, so that its first request for the list is refused.
  change();
  Player cleo(server, devices[0], logsIn("Cleo"));
  cleo.atMinistry("BtnBrotherhood");
  EXPECT_TRUE(cleo.reads("CtlBroJoinUI/TryLater"));
  change();
  // Nothing is pressed in between: the open panel has to ask again by itself.
  EXPECT_TRUE(cleo.hand.waitFor("CtlBroJoinUI/Gatekeepers", 40)) << cleo.hand.screen();
}

TEST_F(HallByHand, AServerThatSaysLessWillDo) {
  server.speakPlainly();
  server.with([](Realm& realm) {
    brotherhoods::settleExamples(realm);
    brotherhoods::change(realm, "gatekeepers")["units"]["heavyInfantry"]["own"] = 100;
    // The answer is an empty object without a reason, yet the player must still read that the name
    // is taken.
    realm.services[service::brotherhoodCreate.name] = [](Call&) { return BSONObject::obj(); };
  });
  Player alba(server, devices[0], logsIn("Alba")), cleo(server, devices[1], logsIn("Cleo"));
  alba.atMinistry("BtnBrotherhood");
  cleo.atMinistry("BtnBrotherhood");
  cleo.press("Create");
  cleo.type("BroNameHint", "Gatekeepers");
  cleo.hand.press("CtlBroCreateUI/" + cleo.text("Create"));
  EXPECT_TRUE(cleo.toasts("BroNameTaken"));

  cleo.press("Join");
  cleo.pressIn<CtlBroJoinItem>("Gatekeepers", "Join");
  EXPECT_TRUE(cleo.toasts("BroApplied"));
  cleo.close();
  // Opening the panel again brings a new list, which must still show that she has applied.
  cleo.atMinistry("BtnBrotherhood");
  cleo.settle();  // the list has come anew
  EXPECT_TRUE(cleo.button(cleo.rowOf<CtlBroJoinItem>("Gatekeepers"), "Join").grey);
  alba.press("Applicants");
  ASSERT_TRUE(alba.reads("CtlBroApplicantsUI/Cleo"));
  alba.pressIn<CtlBroApplicantItem>("Cleo", "BtnAccept");
  alba.press("Hall");
  ASSERT_TRUE(PlayedGame::soon([&] {
    return alba.hand.sees("CtlBroHallUI/Cleo") && cleo.engine().brotherhood.members().size() == 3;
  })) << alba.hand.screen();

  ASSERT_FALSE(cleo.engine().brotherhood.barrack.borrow({"heavyInfantry", 10}));
  ASSERT_TRUE(PlayedGame::soon([&] { return cleo.at("units.broArmy.own") == 10; }));
  // The borrowed units need their fighting values too, not only their number.
  EXPECT_GT(cleo.at("units.broArmy.atk"), 0);
  // Ten of the 100 are lent, and Alba's game must hear of the 90 that remain.
  EXPECT_TRUE(PlayedGame::soon([&] { return alba.at("brotherhood.units.heavyInfantry.own") == 90; }));
}

// Whatever a record lacks, or holds in place of words.
TEST_F(HallByHand, ADamagedRecordShowsTheRest) {
  Player alba(server, devices[0], logsIn("Alba"));
  ASSERT_TRUE(alba.hand.waitUntil([&] { return alba.engine().brotherhood.members().size() == 2; }));
  Field own = alba.engine().d.db["brotherhood"];
  // A copy of its own, while own stays tied to the live record. It serves as the source for each
  // damaged version and puts the record right at the end.
  const BSONObject whole = own.ToBSONObject();
  const std::string name = "<color=#FF0000>[1]";
  for (const char* lost :
       {"members", "memberBuff", "BrotherhoodLv", "applicants", "items", "scrolls", "money"}) {
    SCOPED_TRACE(lost);
    // Starts from the whole record each time, so exactly one field is gone in a round.
    BSONObject damaged = whole;
    damaged["brotherhoodName"] = name;
    damaged.RemoveField(lost);
    for (const char* panel : {"BtnBrotherhood", "BtnBroBuff", "BtnBroInventory"}) {
      // Set again before each panel, in case the game has changed the record in the meantime.
      own.Set(damaged);
      alba.atMinistry(panel);
      // Only the hall shows the name this way, so the other two panels must not. The std::string
      // makes this a comparison of text and not of pointers.
      EXPECT_EQ(alba.hand.sees("CtlBroHallUI/" + name), panel == std::string("BtnBrotherhood"));
      alba.close();
    }
  }
  own.Set(whole);
  Field bo = own["members"][alba.engine().brotherhood.members()[1].key()];
  // A member's name with markup must also appear unchanged in the hall and inside the question.
  bo["memberName"] = name;
  alba.atMinistry("BtnBrotherhood");
  alba.hand.press("CtlBroHallUI/" + name);
  alba.press("Kick");
  EXPECT_TRUE(alba.hand.sees("Throw " + name + " out of the brotherhood?")) << alba.hand.screen();
  // Showing the rest is not enough; none of the damaged records may have logged an error.
  EXPECT_EQ(alba.platform.log.errors(), 0);
}

}  // namespace
