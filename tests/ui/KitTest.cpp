// Plays the pieces that panels are made of.
#include "core/Goods.h"
#include "tests/ui/KitGame.h"
#include "ui/Badge.h"
#include "ui/CensoredField.h"
#include "ui/Countdown.h"
#include "ui/CtlAudio.h"
#include "ui/CtlGrandRedirect.h"
#include "ui/EndScreen.h"
#include "ui/EntryCard.h"
#include "ui/PlayerLine.h"
#include "ui/RankList.h"
#include "ui/ScrollRectAutoPlay.h"
#include "ui/TabView.h"
#include "ui/Ticker.h"
#include "ui/Usable.h"

namespace {

// A panel with two pages and a counter. The order of the fields matters: tabs must exist before
// the texts that are placed on its pages.
class Sheet : public Panel {
 public:
  explicit Sheet(UIEngine& u) : Panel(u, "UpgradeNoticeTitle"_t) {}

  int looked = 0;
  TabView tabs{this, {16, 70, 868, 400}};
  Text first{tabs.page("BtnLogin"_t), "first page", {0, 0, 300, 40}};
  Text second{tabs.page("BtnRegister"_t), "second page", {0, 0, 300, 40}};
  // Runs once as soon as the panel is seen and then every two seconds, but not while it is hidden.
  Every tick{this, 2, [this] { ++looked; }};
};

TEST_F(KitGame, APanelFollowsItsTextsAndWorksWhileItIsSeen) {
  u.add<Sheet>();
  auto& sheet = u.panel<Sheet>();
  EXPECT_EQ(sheet.looked, 0);
  u.open<Sheet>();
  EXPECT_EQ(sheet.looked, 1);
  hand.advance(5);
  // Counted at 0, 2 and 4 seconds after opening.
  EXPECT_EQ(sheet.looked, 3);
  EXPECT_TRUE(hand.sees("Sheet/What is new"));
  // The title is held as a key and not as finished words, so new language data changes it while
  // the panel is open.
  i.lng.updateLngData("EN", BSONObject(R"({"UpgradeNoticeTitle":"News"})"));
  hand.advance(0.1);
  EXPECT_TRUE(hand.sees("Sheet/News"));
  hand.press("Sheet/×");
  hand.advance(5);
  EXPECT_EQ(sheet.looked, 3);
}

TEST_F(KitGame, TabsAreChosenByHandAndByCodeAlsoWhileHidden) {
  u.add<Sheet>();
  auto& tabs = u.panel<Sheet>().tabs;
  u.open<Sheet>();
  EXPECT_TRUE(hand.sees("first page"));
  hand.press(stage.text("BtnRegister"));
  EXPECT_TRUE(hand.sees("second page"));
  EXPECT_FALSE(hand.sees("first page"));

  u.unsetPopupUI();
  u.open<Sheet>();
  EXPECT_TRUE(hand.sees("second page"));  // the choice stays
  u.unsetPopupUI();
  // Chooses the page by its key while the panel is closed. This must win over the choice kept from
  // the last time.
  u.openAt<Sheet>("BtnLogin");
  EXPECT_TRUE(hand.sees("first page"));
  EXPECT_FALSE(hand.sees("second page"));
  // A key without a tab is a mistake in the program, so it throws instead of showing some other
  // page.
  EXPECT_THROW(u.openAt<Sheet>("Logout"), std::logic_error);

  int acted = 0;
  // This tab only runs its action: the page that was open stays open.
  tabs.action("Exit"_t, [&] { ++acted; });
  // A press on the refused tab shows the text of the refusal's key and leaves the first page in
  // place.
  setUsable(tabs.tab("BtnRegister"), Refusal{.reason = Refusal::locked, .key = "MaxUsername"});
  hand.press("Sheet/" + stage.text("Exit"));
  hand.press("Sheet/" + stage.text("BtnRegister"));
  EXPECT_EQ(acted, 1);
  EXPECT_TRUE(hand.sees(stage.text("MaxUsername")));
  EXPECT_TRUE(hand.sees("first page"));
}

TEST_F(KitGame, APanelIsOpenedForSomething) {
  // What is given to open reaches the panel through about, whose parameter decides what the panel
  // accepts: here a record, below a string.
  struct Record : Panel {
    using Panel::Panel;
    void about(const BSONObject& record) { name = record["name"].str(); }
    void update() override { ++updates; }
    std::string name;
    int updates = 0;
  };
  struct Letter : Panel {
    using Panel::Panel;
    void about(std::string which) { id = std::move(which); }
    std::string id;
  };
  u.add<Record>();
  u.add<Letter>();
  u.add<Sheet>();
  auto& record = u.panel<Record>();
  {
    // The record lives only in this block, so the panel has to copy what it wants to keep.
    BSONObject players(R"({"7":{"name":"Ann"}})");
    u.open<Record>(players["7"]);
  }
  EXPECT_EQ(record.name, "Ann");
  // The first update comes with the opening itself, before a frame has passed; afterwards updates
  // follow frame by frame.
  EXPECT_EQ(record.updates, 1);
  hand.advance(1);
  EXPECT_GT(record.updates, 20);

  i.shell.open<Letter>("letter5");  // as rules do it
  hand.advance(0.1);
  EXPECT_EQ(u.panel<Letter>().id, "letter5");
  // The panel took the string through about, so it must not also be kept as the building's ID.
  EXPECT_EQ(u.activeBuildingID, "");
  // A number does not fit about's string. This shows only when it runs, as an exception.
  EXPECT_THROW(u.open<Letter>(5), std::logic_error);
  // Opened for nothing, the panel must not still hold "letter5" from the time before.
  u.open<Letter>();
  EXPECT_EQ(u.panel<Letter>().id, "");
  u.openAt<Sheet>("BtnRegister", "3");  // takes nothing by itself: it serves a building
  EXPECT_EQ(u.activeBuildingID, "3");
}

TEST_F(KitGame, AQuestionIsAnsweredOrFallsWithItsReason) {
  std::string answers;
  bool holds = true;
  // Each answer adds one letter, so the string shows their order and that no question was answered
  // twice. The routine goes on after this call has returned, hence no is copied, while answers and
  // holds belong to the test and are shared.
  auto ask = [&](Words no) {
    stage.start([this, &answers, &holds, no]() -> Routine {
      UIEngine::Asking asking{.question = "Leave?", .no = no, .holds = [&holds] { return holds; }};
      bool sure = co_await u.confirm(std::move(asking));
      answers += sure ? 'y' : 'n';
    });
  };
  u.add<Sheet>();
  u.open<Sheet>();
  ask("No"_t);
  // The panel below is still seen, but its button can't be pressed while the question is open.
  EXPECT_NE(hand.whyNot(*hand.seek("Sheet/×")), "");
  hand.press("Question/" + stage.text("Sure"));
  EXPECT_EQ(answers, "y");
  EXPECT_TRUE(hand.sees("Sheet"));  // it stays below the question
  ask("No"_t);
  hand.press("Question/" + stage.text("No"));
  ask("No"_t);
  // Escape counts as a no.
  hand.key(Key::escape);
  EXPECT_EQ(answers, "ynn");
  // Without words for the no there is only one button, so the question can just be agreed to.
  ask({});
  EXPECT_FALSE(hand.sees("Question/" + stage.text("No")));
  hand.press("Question/" + stage.text("Sure"));
  EXPECT_EQ(answers, "ynny");
  ask("No"_t);
  EXPECT_TRUE(hand.sees("Leave?"));
  // The question's condition no longer holds: it closes without a press, and the waiting routine
  // goes on with a no.
  holds = false;
  hand.advance(0.1);
  EXPECT_FALSE(hand.sees("Leave?"));
  EXPECT_EQ(answers, "ynnyn");

  u.popInfo("Well done");
  EXPECT_TRUE(hand.sees("Well done"));
  hand.press("Question/" + stage.text("Sure"));
  EXPECT_FALSE(hand.sees("Well done"));
}

TEST_F(KitGame, WhatCantBeUsedTellsWhy) {
  int bought = 0;
  auto& buy = stage.make<Button>(
      "Buy", [&] { ++bought; }, Box{100, 100, 200, 64});
  // Pairs a refusal with the words the player should read. With a key, the words come from that
  // text and its value; without one, the reason picks a text itself. The second is built from a
  // price and a level, so it also checks how amounts and levels are written.
  const std::pair<Refusal, std::string> refusals[] = {
      {{.reason = Refusal::missing, .key = "UpgradeBuildingLimit", .value = "2"},
       stage.text("UpgradeBuildingLimit", 2)},
      {i.goods.lacking({{good::timeSand, 1'200}, {good::palaceLevel, 3}}),
       stage.text("StillMissing", "1,200 time sand, " + stage.text("Palace") + " Lv. 3")},
      {{Refusal::missing}, stage.text("ChooseAmount")},
      {{Refusal::lastLevel}, stage.text("MaxedLv")},
      {{Refusal::gone}, stage.text("NotNow")}};
  for (const auto& [why, words] : refusals) {
    setUsable(buy, why);
    hand.press("Buy");
    EXPECT_EQ(bought, 0);
    // Words of an earlier refusal may still be showing, so these are given time to appear.
    EXPECT_TRUE(hand.waitUntil([&, &words = words] { return hand.sees(words); })) << words << hand.screen();
  }
  EXPECT_TRUE(buy.grey);
  // An empty Refusal means that nothing stands in the way, so the button works again.
  setUsable(buy, Refusal());
  EXPECT_FALSE(buy.grey);
  hand.press("Buy");
  EXPECT_EQ(bought, 1);
}

TEST_F(KitGame, ACountdownTellsOnceWhenItIsDue) {
  i.d.serverTime = 1'000'000;
  auto& left = stage.make<Countdown>(Countdown::clock, Box{0, 0, 200, 40});
  left.whenOver = "Done";
  int told = 0;
  left.due = [&] { ++told; };
  // Moves the server's time, which the countdown is measured against, then runs some frames so
  // that it is drawn anew.
  auto pass = [&](Value milliseconds) {
    i.d.serverTime += milliseconds;
    hand.advance(0.1);
  };
  // 65 seconds are left, shown as 1 minute and 5 seconds without leading zeros.
  left.until(1'065'000);
  pass(0);
  EXPECT_TRUE(hand.sees("1:5:00"));
  pass(65'000);
  EXPECT_TRUE(hand.sees("Done"));
  left.until(1'065'000);  // a panel that is drawn anew sets the same again
  pass(5000);
  // Setting the same past time again must not tell a second time, or each redrawing of a panel
  // would repeat what due does.
  EXPECT_EQ(told, 1);
  // The server's time is now 1,070,000, so 930 seconds are left: 15 minutes and 30 seconds.
  left.until(2'000'000);
  pass(0);
  EXPECT_TRUE(hand.sees("15:30:00"));
  // Counts up from a moment 61 seconds ago. There is nothing to become due, so told stays at one.
  left.since(1'070'000 - 61'000);
  pass(0);
  EXPECT_TRUE(hand.sees("1:1:00"));
  EXPECT_EQ(told, 1);
}

TEST_F(KitGame, AnAgeIsToldFromItsFirstMinuteOn) {
  auto& age = stage.make<Countdown>(Countdown::ago, Box{0, 0, 200, 40});
  // 59 and 60 lie on both sides of the first minute; 7200 seconds are exactly two hours.
  for (auto& [seconds, told] :
       std::map<Value, std::string>{{59, "just now"}, {60, "1 min ago"}, {7200, "2 h ago"}}) {
    age.since(i.d.serverTime - seconds * kSecond);
    hand.advance(0.1);
    EXPECT_TRUE(hand.sees(told)) << hand.screen();
  }
}

TEST_F(KitGame, AFieldCleansAndCutsWhatOthersWillRead) {
  // The limit of six counts characters, not bytes.
  auto& name = stage.make<CensoredField>("Name", Box{0, 0, 300, 56}, size_t{6}, "too long");
  hand.press("Name");
  hand.type("A\"bc");
  // A double quote is turned into a single one, while the rest stays as typed.
  EXPECT_EQ(name.value(), "A'bc");
  hand.key(Key::enter);
  EXPECT_FALSE(hand.sees("too long"));
  hand.press(name);
  hand.type("城墙城墙");
  hand.key(Key::enter);
  EXPECT_TRUE(hand.sees("too long"));
  // Eight characters are cut to six: four of one byte and two of three bytes, 4 + 6 = 10. A cut by
  // bytes could split a character.
  EXPECT_EQ(name.value().size(), 10u);

  const std::string hint = i.lng.getText("NoEmoji"), before = name.typedValue();
  for (const char* refused : {"😀", "\\"}) {
    // The hint from the round before must be gone first, or it would be taken for the answer to
    // this one.
    EXPECT_TRUE(hand.waitUntil([&] { return !hand.sees(hint); }));
    hand.press(name);
    hand.type(refused);
    EXPECT_TRUE(hand.waitFor(hint)) << refused;
    // Refused input leaves the typed text as it was, instead of being cleaned out of it.
    EXPECT_EQ(name.typedValue(), before);
  }
}

TEST_F(KitGame, APlayerIsShownWithWhatIsKnownOfHim) {
  struct Case {
    const char* record;
    int vip;
    bool dashes;
    std::string seen;
  };
  auto& line = stage.make<PlayerLine>(Box{0, 0, 400, 60});
  // The group's name may lie in an object of its own or beside the player's name. VIP 4 is shown
  // and VIP 3 is not, dashes stand for a missing group only if wanted, and a name that looks like
  // markup is shown letter by letter.
  for (
      auto& [record, vip, dashes, seen] : std::vector<Case>{
          {R"({"nation":"FR","username":"Ann","brotherhood":{"brotherhoodName":"Wall","brotherhoodIcon":"medal"}})",
           4, true, "Ann|Wall|VIP 4|"},
          {R"({"username":"<b>[1]","brotherhoodName":"Wall"})", 3, false, "<b>[1]|Wall|"},
          {R"({"username":"Ann"})", 0, true, "Ann|- -|"},
          {R"({"username":"Ann"})", 0, false, "Ann|"},
      }) {
    auto player = PlayerLine::read(BSONObject(record));
    player.vip = vip;
    line.dashes = dashes;
    // The same line serves all cases, so nothing may remain of the player before: the third has no
    // group and must not show "Wall".
    line.set(player);
    std::string words;
    // Joins the captions of the visible children in their order, so a missing, extra or misplaced
    // part changes the result.
    for (const Node* child : line.children())
      if (child->shown() && !child->caption().empty()) words += child->caption() + '|';
    EXPECT_EQ(words, seen);
  }
}

TEST_F(KitGame, ARankingIsAskedForWhileItIsSeen) {
  // The list itself is not hidden, only the page around it, and that is enough to keep it from
  // asking.
  auto& page = stage.makeHidden<Node>();
  auto& list = page.make<RankList>(Box{0, 0, 600, 300}, RankList::Columns{.who = "Player", .pays = "Pays"});
  int asked = 0;
  list.ask = [&] { ++asked; };
  auto pass = [&](Value milliseconds) {
    i.d.serverTime += milliseconds;
    hand.advance(0.1);
    return asked;
  };
  EXPECT_EQ(pass(60'000), 0);
  page.show();
  EXPECT_EQ(pass(1), 1);
  page.hide();
  page.show();
  // Showing the page again does not ask at once. The list was asked for 29 seconds ago; the next
  // second completes the thirty after which it asks again.
  EXPECT_EQ(pass(29'000), 1);
  EXPECT_EQ(pass(1'000), 2);

  const RankList::Entry entries[] = {
      {.place = 1, .who = PlayerLine::Player{.name = "<b>[2]"}, .pays = {{&good::gem, "", 1600}}},
      {.place = 7, .who = GroupLine::Brotherhood{.name = "Wall"}, .number = 5}};
  // The entries already have the form of a row, so the function hands them on unchanged.
  list.fill(entries, [](const RankList::Entry& entry) { return entry; });
  for (const char* seen : {"1", "<b>[2]", "1,600", "7", "Wall"})
    EXPECT_TRUE(hand.sees(seen)) << hand.screen();
  EXPECT_FALSE(hand.sees("5")) << "there is no column for it";
}

TEST_F(KitGame, ABadgeBurnsUntilItsPanelWasSeen) {
  auto& news = i.badges;
  auto& button = stage.make<Button>("Mail", Button::Action(), Box{0, 0, 64, 64});
  auto& badge = button.make<Badge>([&] { return news.newMsgReceieved || news.newAttackReport; });
  auto& panel = stage.makeHidden<Node>();
  // Clears this flag as long as the panel is seen. It works on the flag itself, so a message that
  // arrives later is cleared too.
  panel.make<Seen>(news.newMsgReceieved);
  auto lit = [&] {
    hand.advance(0.1);
    return badge.lit();
  };
  EXPECT_FALSE(lit());
  // The badge looks at two flags, but the panel answers for only one of them.
  news.newMsgReceieved = news.newAttackReport = true;
  EXPECT_TRUE(lit());
  panel.show();
  EXPECT_TRUE(lit());  // the report still waits
  news.newAttackReport = false;
  news.newMsgReceieved = true;  // comes while the panel is open
  hand.advance(0.1);
  EXPECT_FALSE(lit());
}

TEST_F(KitGame, MessagesPassOneAfterTheOther) {
  // Closing a help text is noted in the player's data, so there has to be an object to hold it.
  i.d.db["playerInfo"] = DataTree::obj();
  // Waits up to 60 seconds, as a message appears only when its turn comes.
  auto passes = [&](std::string_view text) { return hand.waitUntil([&] { return hand.sees(text); }, 60); };
  i.shell.broadcast("War begins", "war", 1);
  i.shell.broadcast("War begins again", "war", 1);
  i.shell.broadcast("Peace", "peace", 1);
  i.shell.help("How to fight", "HelpFight");
  hand.advance(0.2);
  EXPECT_TRUE(hand.sees("War begins"));
  EXPECT_FALSE(hand.sees("How to fight"));  // a broadcast comes first
  EXPECT_TRUE(passes("Peace"));
  EXPECT_FALSE(hand.sees("War begins again"));
  EXPECT_TRUE(passes("How to fight"));

  hand.press("Ticker/close");  // enough of it, for good
  EXPECT_TRUE(i.d.db["playerInfo"]["helpDisable"]["HelpFight"].b());
  // This text was closed for good, so it is passed over and the next one gets its turn.
  i.shell.help("How to fight", "HelpFight");
  i.shell.help("How to build", "HelpBuild");
  EXPECT_TRUE(hand.waitFor("How to build", 1)) << "he still has to wait";
  EXPECT_FALSE(hand.sees("How to fight"));
  const Point close = hand.find<Node>("Ticker/close").rect().centre();
  // Sends the tap straight to the point of the former button, as a finger would that taps twice,
  // without looking at what lies there now.
  for (auto kind : {InputEvent::press, InputEvent::release}) hand.send({.kind = kind, .at = close});
  hand.advance(3);
  EXPECT_TRUE(hand.sees("How to build")) << "his second tap was not meant for it";
  u.add<Sheet>();
  u.open<Sheet>();  // help belongs to the screen on which it was given
  EXPECT_FALSE(hand.sees("How to build"));
}

TEST_F(KitGame, ToastsStayTheirTime) {
  u.toast("one");
  u.toast("two", "red");
  // An empty toast takes no turn; otherwise "three" would not be seen so soon after "two".
  u.toast("");
  u.toast("three", "green", 0.5);
  hand.advance(1.4);
  EXPECT_TRUE(hand.sees("one"));
  u.toast("one");  // once more: it begins anew
  hand.advance(1.4);
  EXPECT_TRUE(hand.sees("one"));
  // 1.6 seconds after "one" began anew its turn is over: while others wait, each toast has about
  // 1.5 seconds.
  hand.advance(0.2);
  EXPECT_TRUE(hand.sees("two"));
  hand.advance(1.5);
  EXPECT_TRUE(hand.sees("three"));
  // "three" began about 3 seconds after the second "one". No other toast follows, so it is still
  // there at 5.5 and gone at 5.7.
  hand.advance(2.4);
  EXPECT_TRUE(hand.sees("three"));  // the last one fades
  hand.advance(0.2);
  EXPECT_FALSE(hand.sees("three"));

  // Fast toasts do not wait for each other: both are there together and leave after about two
  // seconds.
  for (const char* line : {"+ 5", "+ 6"}) i.shell.fastToast(line);
  hand.advance(1.9);
  EXPECT_TRUE(hand.sees("+ 5") && hand.sees("+ 6"));
  hand.advance(0.3);
  EXPECT_FALSE(hand.sees("+ 5") || hand.sees("+ 6"));

  std::set<int> seen;
  for (int n = 10; n < 22; ++n) i.shell.fastToast("+ " + std::to_string(n));
  // Looks every tenth of a second for five seconds and collects what was ever seen, as the twelve
  // need not be there at the same time.
  for (int frames = 0; frames < 50; ++frames, hand.advance(0.1))
    for (int n = 10; n < 22; ++n)
      if (hand.sees("+ " + std::to_string(n))) seen.insert(n);
  EXPECT_EQ(seen.size(), 12u) << "those that find no room wait for it";
}

TEST_F(KitGame, ACarouselWalksToItsEndAndBack) {
  auto& carousel = stage.make<ScrollRectAutoPlay>(Box{0, 0, 300, 100});
  carousel.content.spacing = 0;
  for (int n = 0; n < 3; ++n) carousel.content.make<Node>(Box{0, 0, 0, 100});
  std::vector<float> visited{1};
  // A place counts as visited when the position is the same in two looks and differs from the last
  // one noted. So neither the way between two pages nor a long rest adds an entry.
  for (float before = 1; visited.size() < 6; before = carousel.position()) {
    hand.advance(0.1);
    if (carousel.position() == before && before != visited.back()) visited.push_back(before);  // it rests
  }
  // Three pages make two steps of a half. The walk starts at 1, turns at 0 and turns again at 1,
  // without a jump back to the start.
  EXPECT_EQ(visited, (std::vector<float>{1, 0.5, 0, 0.5, 1, 0.5}));
}

TEST_F(KitGame, APressClicksAndMutedStaysMuted) {
  auto& mute = stage.make<BtnMute>(Box{0, 0, 64, 64});
  hand.advance(0.1);
  EXPECT_EQ(mute.caption(), "musicOff");  // what a press will do
  // Keeps the platform's own handler and calls it from the new one, so the press is counted and
  // still does what it did before.
  auto click = platform.pointer.clicked;
  int clicks = 0;
  platform.pointer.clicked = [&] {
    ++clicks;
    click();
  };
  hand.press(mute);
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(platform.sound.volume(), 0);
  EXPECT_TRUE(platform.sound.paused());
  EXPECT_EQ(mute.caption(), "musicOn");
  // Turns the sound up behind the button's back. The new start must silence it again, which it can
  // do only from what was remembered.
  platform.sound.setVolume(1);
  platform.startOver();
  platform.frame(0);
  EXPECT_EQ(platform.sound.volume(), 0);
}

TEST_F(KitGame, TheMusicCanBeSilentWhileTheRestSounds) {
  auto& music = stage.make<BtnMusic>(Box{0, 0, 240, 64});
  hand.advance(0.1);
  hand.press(music);
  EXPECT_TRUE(u.ctlAudio.musicMuted());
  // The general volume is untouched: only the music is silent.
  EXPECT_EQ(platform.sound.volume(), 1);
  // A new CtlAudio has not seen the press, so it must have read the setting from where it is kept.
  EXPECT_TRUE(stage.make<CtlAudio>().musicMuted()) << "the device remembers it";
  hand.press(music);
  EXPECT_FALSE(u.ctlAudio.musicMuted());
}

TEST_F(KitGame, TheLastScreenEndsTheGameOnce) {
  int exits = 0;
  u.exitWanted.connect([&] { ++exits; });
  auto& end = stage.make<EndScreen>();
  end.setMessage("Closed");
  // The screen ends the game by itself after 20 seconds: nothing has happened at 19.8, and at 20.3
  // it has.
  hand.advance(19.8);
  EXPECT_EQ(exits, 0);
  hand.advance(0.5);
  EXPECT_EQ(exits, 1);
  // Escape would also ask for the end, but that has been done already and must not happen twice.
  hand.key(Key::escape);
  EXPECT_EQ(exits, 1);

  // Without an end no seconds are counted, not even at first sight.
  stage.make<CtlGrandRedirect>();
  // Looks in the text form of the screen for a caption that ends with the word for seconds.
  EXPECT_EQ(hand.screen().find(stage.text("S") + "\"\n"), std::string::npos) << hand.screen();
}

TEST_F(KitGame, ACardIsClosedForATimeThatGemsCanEnd) {
  int entered = 0, finished = 0;
  auto& card = stage.make<EntryCard>(
      "Arena", [&] { ++entered; }, Box{100, 100, 284, 220});
  hand.press("Arena");
  // Closed for 90 seconds under a cover that has a title and a button of its own.
  card.close(i.d.serverTime + 90'000, "Campaign"_t, "BtnFinishNow"_t, [&] { ++finished; });
  hand.advance(0.1);
  hand.press("Arena");  // the cover takes it
  EXPECT_EQ(entered, 1);
  EXPECT_TRUE(hand.sees("Campaign"));
  hand.press(stage.text("BtnFinishNow"));
  // The button only reports the wish through finished; here the test opens the card itself, long
  // before the 90 seconds are over.
  card.open();
  hand.advance(0.1);
  hand.press("Arena");
  EXPECT_EQ(entered, 2);
  EXPECT_EQ(finished, 1);
}

}  // namespace
