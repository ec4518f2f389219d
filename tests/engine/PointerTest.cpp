// Plays the widgets with the hand: who gets a press, and what it does.
#include "engine/Pointer.h"

#include "engine/Button.h"
#include "engine/Cover.h"
#include "engine/InputField.h"
#include "engine/RowList.h"
#include "engine/Slider.h"
#include "engine/World.h"
#include "tests/shared/TestPlatform.h"

namespace {

// Gives the message of the error that act throws, or an empty text if it throws none, so a test
// can check both that the hand refused and why.
std::string refusal(const std::function<void()>& act) {
  try {
    act();
  } catch (const std::exception& error) {
    return error.what();
  }
  return "";
}

TEST(Press, GoesToTheTopmostAndSaysWhyItCannot) {
  TestPlatform p;
  Hand hand(p);
  int presses = 0;
  auto& panel = p.game.make<Node>();
  auto& button = panel.make<Button>(
      "Buy", [&] { ++presses; }, Box{10, 10, 100, 40});
  hand.press("Buy");
  EXPECT_EQ(presses, 1);

  button.setInteractable(false);
  EXPECT_NE(refusal([&] { hand.press("Buy"); }).find("not interactable"), std::string::npos);
  // Neither this call on a disabled button nor the click under the cover below may count, which is
  // why presses is still 1 after both.
  button.press();
  button.setInteractable(true);
  auto& cover = p.game.make<Cover>();
  EXPECT_EQ(hand.whyNot(button), "covered by Cover");
  // Sent as raw events, since hand.press looks for obstacles itself and would refuse.
  hand.send({.kind = InputEvent::press, .at = {50, 30}});
  hand.send({.kind = InputEvent::release, .at = {50, 30}});
  EXPECT_EQ(presses, 1);
  button.press();  // code may
  EXPECT_EQ(presses, 2);
  cover.hide();
  panel.hide();
  // whyNot names the parent that is hidden, as the button itself was not.
  EXPECT_EQ(hand.whyNot(button), "hidden with Node");
  EXPECT_EQ(refusal([&] { hand.press("Buy"); }), "Can't press Buy: not shown");
}

TEST(Press, ARowOutOfSightIsBroughtInAndTheListRests) {
  TestPlatform p;
  Hand hand(p);
  auto& list = p.game.make<ScrollView>(Box{0, 0, 300, 100});
  std::string pressed;
  for (int n = 0; n < 40; ++n)
    list.content.make<Button>(
        std::to_string(n), [&pressed, n] { pressed += std::to_string(n) + ' '; }, Box{0, 0, 0, 40});
  hand.advance(0.1);
  // Row 20 begins at least 20 * 40 = 800 below the top of a view that is 100 high, so the hand has
  // to scroll first.
  hand.press("20");
  float there = list.position();
  hand.advance(1);
  // The scrolling must leave no motion behind, or the row would slip away before the next press.
  EXPECT_EQ(list.position(), there);
  hand.press("20");
  EXPECT_EQ(pressed, "20 20 ");
}

TEST(Press, ActsOnReleaseOverTheButtonOnly) {
  TestPlatform p;
  Hand hand(p);
  int presses = 0;
  auto& button = p.game.make<Button>(
      "Buy", [&] { ++presses; }, Box{10, 10, 100, 40});
  hand.send({.kind = InputEvent::press, .at = {50, 30}});
  EXPECT_EQ(presses, 0);
  // The point lies outside the button's box, so the release there gives the press up.
  hand.send({.kind = InputEvent::move, .at = {500, 300}});
  hand.send({.kind = InputEvent::release, .at = {500, 300}});
  EXPECT_EQ(presses, 0);

  // Hidden while the finger is down, it does not act.
  hand.send({.kind = InputEvent::press, .at = {50, 30}});
  button.hide();
  hand.send({.kind = InputEvent::release, .at = {50, 30}});
  EXPECT_EQ(presses, 0);

  // A button may destroy itself in its own action.
  button.show();
  // The action is a member of the button that it destroys. This works because destroy() ends a
  // node at once but frees it after the frame.
  button.action = [&] { button.destroy(); };
  hand.press("Buy");
  EXPECT_FALSE(hand.sees("Buy"));
}

// A row whose button is a member and names the row as its parent. Caption and action start empty
// and are set by fill.
class Row : public Node {
 public:
  explicit Row(Parent parent) : Node(parent, {0, 0, 0, 60}) {}
  Button buy{this, "", {}, {0, 0, 200, 50}};
};

TEST(Scrolling, ADragOnAPriceScrollsAndDoesNotBuy) {
  TestPlatform p;
  Hand hand(p);
  auto& list = p.game.make<RowList<Row>>(Box{100, 100, 300, 200});
  std::string bought;
  // Filling again with another count is part of the test, so the captions and actions are set anew
  // for each row it is given.
  auto fill = [&](int count) {
    list.fill(count, [&](Row& row, int i) {
      row.buy.setCaption("price " + std::to_string(i));
      row.buy.action = [&bought, i] { bought += std::to_string(i); };
    });
  };
  fill(20);
  // Position runs from 1 at the start to 0 at the end; a list too short to scroll stays at 1.
  EXPECT_EQ(list.position(), 1);
  // The drag begins on the button, which must hand the press over to the list once it turns out to
  // be a drag.
  hand.drag(list.row(1).buy, {0, -60});
  EXPECT_EQ(bought, "");
  EXPECT_LT(list.position(), 1);
  hand.advance(3);  // it rolls on and comes to rest
  EXPECT_FALSE(p.game.rect().empty());

  list.toStart();
  EXPECT_EQ(hand.whyNot(list.row(15).buy), "scrolled out of view");
  hand.press("price 15");  // scrolls to it first
  EXPECT_EQ(bought, "15");
  float before = list.position();
  fill(20);
  EXPECT_EQ(list.position(), before);  // a refill keeps the position
  fill(2);
  EXPECT_EQ(list.position(), 1);
  // Row 2 can still be asked for after a fill of two, but is hidden.
  EXPECT_FALSE(list.row(2).shown());
  hand.wheel(list, -3);  // nothing to scroll
  EXPECT_EQ(list.position(), 1);
  fill(20);
  list.toStart();
  list.setPosition(0);
  // An empty answer means that nothing stands in the way: position 0 has brought the last row into
  // view.
  EXPECT_EQ(hand.whyNot(list.row(19).buy), "");
}

TEST(Typing, EndsBeforeAnyOtherPressAndCodeFiresNothing) {
  TestPlatform p;
  Hand hand(p);
  std::string story;
  auto& amount = p.game.make<InputField>("Amount", Box{10, 10, 200, 40});
  amount.changed = [&](const std::string& value) { story += "c" + value + " "; };
  amount.finished = [&](const std::string& value) {
    story += "f" + value + " ";
    // Corrects the value while the field is finishing. The button pressed next must already see
    // 500.
    if (value == "999") amount.set("500");
  };
  amount.digitsOnly = true;
  amount.limit = 3;
  p.game.make<Button>(
      "Buy", [&] { story += "buy" + amount.value(); }, Box{10, 100, 100, 40});
  auto& slider = p.game.make<Slider>([&](float) { story += "slid"; }, Box{10, 200, 300, 30});
  amount.set("12");
  slider.set(0.5f);
  // A value that is not a number is ignored and leaves 0.5 in place.
  slider.set(std::nanf(""));
  EXPECT_EQ(slider.value(), 0.5f);
  amount.set("");
  // Setting values from code calls neither changed nor finished, and does not slide.
  EXPECT_EQ(story, "");

  hand.press("Amount");
  hand.type("9a99");
  hand.type("9");  // full
  // The letter is dropped and the rest arrives as one change; the fourth 9 exceeds the limit and
  // so reports nothing.
  EXPECT_EQ(story, "c999 ");
  story.clear();
  hand.press("Buy");
  // Pressing elsewhere finishes the field before the button acts, and the correction to 500 adds
  // no "c500".
  EXPECT_EQ(story, "f999 buy500");

  story.clear();
  hand.press(amount);
  // Selected text is replaced by the next key, so 500 becomes 7. After 42 the caret steps back
  // between the digits, where 0 makes it 402.
  hand.key(Key::selectAll);
  hand.type("7");
  hand.key(Key::backspace);
  hand.type("42");
  hand.key(Key::left);
  hand.type("0");
  hand.key(Key::enter);
  EXPECT_EQ(story, "c7 c c42 c402 f402 ");
  EXPECT_EQ(p.pointer.editing(), nullptr);
  // Enter ended the editing, so the hand has no field to type into and refuses.
  EXPECT_NE(refusal([&] { hand.type("1"); }), "");

  story.clear();
  // The drag goes far past the right end, and the value stops at 1. Unlike set(), a drag does call
  // the action.
  hand.drag(slider, {500, 0});
  EXPECT_EQ(slider.value(), 1);
  EXPECT_NE(story, "");
}

TEST(Typing, GoesOnToTheNextFieldThatCanBeUsed) {
  TestPlatform p;
  Hand hand(p);
  auto& first = p.game.make<InputField>("First", Box{10, 10, 200, 40});
  auto& second = p.game.make<InputField>("Second", Box{10, 60, 200, 40});
  hand.press("First");
  hand.key(Key::tab);
  EXPECT_EQ(p.pointer.editing(), &second);
  // Neither field can take the keys now, so Tab must end its search and leave the editing where it
  // is.
  for (InputField* field : {&first, &second}) field->setInteractable(false);  // while he types
  hand.key(Key::tab);
  EXPECT_EQ(p.pointer.editing(), &second);
}

TEST(Pointer, ForgetsWhatWasLetGoMeanwhile) {
  TestPlatform p;
  Hand hand(p);
  p.game.make<InputField>("Amount", Box{10, 10, 200, 40});
  hand.send({.kind = InputEvent::keyDown, .key = Key::right});
  EXPECT_EQ(p.pointer.axes, (Point{1, 0}));
  hand.press("Amount");
  // The release has to reach the axes although a field is being edited, or the direction would
  // stay stuck at {1, 0}.
  hand.send({.kind = InputEvent::keyUp, .key = Key::right});  // while the field has the keys
  EXPECT_EQ(p.pointer.axes, Point());

  hand.send({.kind = InputEvent::press, .at = {500, 300}});
  EXPECT_TRUE(p.pointer.held());
  // Starting over happens with the finger still down, and the press must not survive into the new
  // game.
  p.startOver();
  p.frame(0);
  EXPECT_FALSE(p.pointer.held());

  hand.send({.kind = InputEvent::press, .at = {500, 300}});
  hand.send({.kind = InputEvent::pause, .on = true});  // a minimised window isn't told of the rest
  EXPECT_FALSE(p.pointer.held());
}

TEST(Typing, HoldsLettersOfEveryScript) {
  TestPlatform p;
  Hand hand(p);
  auto& name = p.game.make<InputField>("Name", Box{10, 10, 200, 40});
  name.limit = 4;
  hand.press("Name");
  hand.type("日本語名前");
  // The limit counts letters and not bytes: four of the five are kept, though each takes three
  // bytes in UTF-8.
  EXPECT_EQ(name.value(), "日本語名");
  hand.key(Key::backspace);
  EXPECT_EQ(name.value(), "日本語");
  name.hiddenLetters = true;
  // One star stands for each letter, again not for each byte.
  EXPECT_EQ(name.caption(), "***");

  auto& amount = p.game.make<InputField>("Amount", Box{10, 60, 200, 40});
  amount.digitsOnly = true;
  hand.press("Amount");
  // Digits of other scripts become plain ones: the wide 1, the Arabic 3 and the Persian 4. The
  // comma and the last letter are dropped.
  hand.type("１2、٣۴人");
  EXPECT_EQ(amount.value(), "1234");
}

TEST(Typing, GoesUpAndDownInATextOfSeveralLines) {
  TestPlatform p;
  Hand hand(p);
  auto& text = p.game.make<InputField>("Text", Box{10, 10, 300, 200});
  text.manyLines = true;
  hand.press("Text");
  hand.type("one");
  // In a field of many lines Enter adds a line and does not end the editing.
  hand.key(Key::enter);
  hand.type("three");
  // The caret stands behind the fifth letter of "three", but the line above has only three, so it
  // stops at that line's end.
  hand.key(Key::up);
  hand.type("!");
  EXPECT_EQ(text.value(), "one!\nthree");
  hand.key(Key::down);
  hand.key(Key::end);
  hand.key(Key::up);
  // Up in the first line goes to the very start of the text, where "<" is then typed.
  hand.key(Key::up);
  hand.type("<");
  hand.key(Key::down);
  hand.type(">");
  // The "t" still follows the line break directly, so ">" went in behind it and not at the start
  // of the line.
  EXPECT_EQ(text.value().find("<one!\nt"), 0u) << text.value();
  EXPECT_EQ(std::ranges::count(text.value(), '>'), 1);

  // Too long for a line: the caret finds its way into the second one.
  text.set("a few words that are far too long for one line");
  hand.key(Key::end);
  hand.key(Key::up);
  hand.type("|");
  size_t at = text.value().find('|');
  // Beyond 10 the caret has not jumped to the start, and below 40 it has really left the end of
  // the text.
  EXPECT_GT(at, 10u);
  EXPECT_LT(at, 40u);
}

TEST(BackKey, GoesToTheTopmostThatUsesIt) {
  struct Dialog : Node {
    using Node::Node;
    // Returning true uses the key up, so the dialog below is not asked.
    bool onBack() override {
      hide();
      return true;
    }
  };
  TestPlatform p;
  Hand hand(p);
  auto &below = p.game.make<Dialog>(), &above = p.game.make<Dialog>();
  hand.key(Key::escape);
  EXPECT_TRUE(below.shown());
  EXPECT_FALSE(above.shown());
}

TEST(World, CameraMapsBothWaysAndThingsArePressedWhereTheyAreSeen) {
  TestPlatform p;
  Hand hand(p);
  // The view reaches 10 units up and down from the centre. On a stage 640 high that makes 32
  // pixels a unit, so {3, 14} lies at the upper edge.
  Camera camera(10);
  camera.centre = {3, 4};
  auto& layer = p.game.make<Layer>(camera);
  EXPECT_EQ(layer.toScreen({3, 4}), (Point{480, 320}));
  EXPECT_EQ(layer.toScreen({3, 14}), (Point{480, 0}));  // y points up
  Point there = layer.toWorld(layer.toScreen({-5, 7.5f}));
  EXPECT_NEAR(there.x, -5, 1e-4f);
  EXPECT_NEAR(there.y, 7.5f, 1e-4f);
  // View coordinates run from 0 to 1 with y up: the middle across, and the top.
  EXPECT_EQ(camera.toView({3, 14}, layer.rect()), (Point{0.5f, 1}));

  std::string pressed;
  // Puts things of different depth in the same spot, so that the depth alone decides who is
  // pressed.
  auto thing = [&](char name, float depth) -> Thing& {
    auto& made = layer.make<Thing>("none", Size{2, 2});
    made.pressed = [&pressed, name](Touch&) { pressed += name; };
    made.depth = depth;
    made.at = {10, 4};
    return made;
  };
  Thing& near = thing('n', 0);
  thing('f', 5);
  hand.advance(0.1);
  // Seven units right of the centre is 480 + 7 * 32 = 704. A size of 2 is 64 pixels, so the box
  // begins at 704 - 32 = 672.
  EXPECT_EQ(near.rect(), (Box{672, 288, 64, 64}));
  auto click = [&] {
    hand.send({.kind = InputEvent::press, .at = layer.toScreen({10, 4})});
    hand.send({.kind = InputEvent::release, .at = layer.toScreen({10, 4})});
  };
  click();
  // The near thing was made first and still wins over the later one, as a smaller depth lies in
  // front.
  EXPECT_EQ(pressed, "n");
  camera.centre.x += 4;  // the picture moves at once
  // The click works out its place anew and finds the thing at once, without a frame in between.
  click();
  EXPECT_EQ(pressed, "nn");
  p.game.make<Cover>();  // panels lie above the world
  click();
  EXPECT_EQ(pressed, "nn");

  Thing& carried = near.make<Thing>("none", Size{1, 1});
  carried.at = {1, 1};
  near.at = {0, 0};
  // A thing inside another counts its place from that one, and moving it to the layer must not
  // shift it in the world.
  EXPECT_EQ(carried.inWorld(), (Point{1, 1}));
  carried.moveTo(layer);
  EXPECT_EQ(carried.inWorld(), (Point{1, 1}));
}

}  // namespace
