/*
 * Checks the life of nodes and the layout of their children. Witness nodes write a letter when
 * shown, '-' when hidden and '~' when freed into one shared string, so a single comparison proves
 * both which calls came and in what order. Frames are run by hand through the platform, because
 * freeing a destroyed node waits for the end of a frame. The layout tests read rectangles without
 * running a frame after the change, apart from the one that first resizes the window.
 */
#include "engine/Node.h"

#include "engine/Stack.h"
#include "tests/shared/TestPlatform.h"

namespace {

// Writes its name when it is shown, and does what the test wants then.
class Witness : public Node {
 public:
  Witness(Parent parent, std::string& story, char name, bool hidden = false)
      : Node(parent), story_(story), name_(name) {
    // Hidden from its constructor on, the node has no onShown call before the test shows it.
    if (hidden) startHidden();
  }
  // Marks the real end of the object, which comes later than destroy().
  ~Witness() override { story_ += '~'; }
  // Both may stay empty; a test sets them after the node is made, so they miss a showing that
  // happened in the constructor call.
  std::function<void()> whenShown, eachFrame;

 protected:
  void onShown() override {
    story_ += name_;
    if (whenShown) whenShown();
  }
  void onHidden() override { story_ += '-'; }
  void onFrame(float) override {
    if (eachFrame) eachFrame();
  }

 private:
  std::string& story_;
  char name_;
};

TEST(Node, ParentsAreShownFirstAndEachOnlyWhenItBecomesVisible) {
  TestPlatform p;
  std::string story;
  auto& a = p.game.make<Witness>(story, 'a', true);
  auto& b = a.make<Witness>(story, 'b');
  auto& c = b.make<Witness>(story, 'c', true);
  EXPECT_EQ(story, "");

  a.show();
  EXPECT_EQ(story, "ab");
  a.show();  // is shown already
  EXPECT_EQ(story, "ab");
  a.hide();
  // With its parents hidden, c is merely marked as wanting to be shown. It appears, last of the
  // three, when a comes back.
  c.show();
  EXPECT_FALSE(c.shown());
  EXPECT_EQ(story, "ab--");
  a.show();
  EXPECT_EQ(story, "ab--abc");
}

TEST(Node, WhatItsOwnShowingChangesHoldsAtOnce) {
  TestPlatform p;
  std::string story;
  auto& top = p.game.make<Witness>(story, 'a', true);
  auto& first = top.make<Witness>(story, 'b');
  auto& second = top.make<Witness>(story, 'c');
  auto& third = top.make<Witness>(story, 'd');
  // Runs while top is still going through its children, so the list of children changes under that
  // walk.
  first.whenShown = [&] {
    second.hide();                  // never seen
    third.destroy();                // nor this one
    top.make<Witness>(story, 'e');  // seen at once
  };
  top.show();
  EXPECT_EQ(story, "abe");
  p.frame(0);
  // The destroyed node adds '~' without a '-' before it, because it had not been shown.
  EXPECT_EQ(story, "abe~");
  second.show();
  EXPECT_EQ(story, "abe~c");

  // A node that hides itself while it is shown keeps its children out of it.
  top.hide();
  story.clear();
  top.whenShown = [&] { top.hide(); };
  top.show();
  // The single '-' belongs to top; no child was shown, so none has to be hidden.
  EXPECT_EQ(story, "a-");
}

TEST(Node, AnErrorEndsOnlyTheCallThatItLeft) {
  TestPlatform p;
  std::string story;
  int frames = 0;
  auto& bad = p.game.make<Witness>(story, 'a');
  bad.eachFrame = [] { throw std::runtime_error("broken"); };
  auto& child = bad.make<Witness>(story, 'b');
  auto& next = p.game.make<Witness>(story, 'c');
  // The child of the failing node and its sibling both count, so 2 means that the error skipped
  // neither of them in that frame.
  child.eachFrame = next.eachFrame = [&] { ++frames; };
  p.frame(0);
  EXPECT_EQ(frames, 2);
  // The log names the class and the call as well as the message, which is how a maintainer finds
  // the node at fault.
  EXPECT_NE(p.errors().find("Witness onFrame: broken\n"), std::string::npos) << p.errors();
}

TEST(Node, AnErrorInAnAnswerToTheDeviceStopsNoFrame) {
  TestPlatform p;
  int frames = 0;
  std::string story;
  p.game.make<Witness>(story, 'a').eachFrame = [&] { ++frames; };
  // The device's answer throws outside any node, so the frame itself must catch it and still reach
  // the nodes.
  p.device.onPause = [](bool) { throw std::runtime_error("broken"); };
  p.input({.kind = InputEvent::pause, .on = true});
  EXPECT_NO_THROW(p.frame(0));
  EXPECT_EQ(frames, 1);
  EXPECT_NE(p.errors().find("broken"), std::string::npos);
}

// Heartbeats are steps, and some desktops paint a hidden window once a second.
TEST(Node, MissesNoStepInLongFrames) {
  struct Counter : Node {
    using Node::Node;
    void onStep() override { ++steps; }
    int steps = 0;
  };
  TestPlatform p;
  auto& counter = p.game.make<Counter>();
  for (int second = 0; second < 3; ++second) p.frame(1);
  // Three frames of a whole second hold 90 steps, 30 for each second, though there were only three
  // onFrame rounds.
  EXPECT_EQ(counter.steps, 90);
}

TEST(Node, DestroyedInItsOwnCallItEndsAtOnceAndIsFreedAfterTheFrame) {
  TestPlatform p;
  std::string story;
  int frames = 0;
  auto& node = p.game.make<Witness>(story, 'a');
  // The parent has its frame first and destroys itself there, so this child's turn must not come.
  node.make<Witness>(story, 'b').eachFrame = [&] { ++frames; };
  Ref<Witness> ref = node;
  node.eachFrame = [&] {
    node.destroy();
    node.destroy();  // twice is once
    EXPECT_FALSE(ref);
    EXPECT_FALSE(node.shown());
    // One '-' for each of the two nodes: the second destroy() added nothing, and neither is freed
    // yet, as the lambda that is running belongs to the node.
    EXPECT_EQ(story, "ab--");
  };
  p.frame(0);
  EXPECT_EQ(frames, 0);
  EXPECT_EQ(story, "ab--~~");
}

TEST(Node, ChangesItsParentAndKeepsItsPlaceIfWanted) {
  TestPlatform p;
  auto& left = p.game.make<Node>(Box{100, 50, 200, 200});
  auto& right = p.game.make<Node>(Box{500, 0, 200, 200});
  // The new parent has another scale, so keeping the place on the screen takes a new pose and not
  // just an offset.
  right.pose.scale = 0.5f;
  auto& node = left.make<Node>(Box{10, 20, 40, 40});
  Point before = node.rect().at();
  node.moveTo(right);
  EXPECT_NEAR(node.toScreen({0, 0}).x, before.x, 0.01f);
  EXPECT_NEAR(node.toScreen({0, 0}).y, before.y, 0.01f);
  // With false the node keeps its place within the parent instead, and so jumps on the screen.
  node.moveTo(left, false);
  EXPECT_EQ(node.rect().at(), left.rect().at() + node.place().at());
  left.hide();
  EXPECT_FALSE(node.shown());
  node.moveTo(right, false);
  // Visibility follows the new parent: the node was hidden through left and not by itself.
  EXPECT_TRUE(node.shown());
}

TEST(Layout, HoldsFromTheMomentSomethingIsShown) {
  TestPlatform p;
  // The margins are left, top, right and bottom. A size of 0 means as much as there is: a is 300 -
  // 5 - 5 = 290 wide, b starts at 120 + 50 + 10 = 180, and rest reaches from 240 to the end at
  // 500.
  auto& stack = p.game.make<Stack>(Stack::down, Box{100, 100, 300, 400}, 10.f, Margins{5, 20, 5, 0});
  auto& a = stack.make<Node>(Box{0, 0, 0, 50});
  auto& b = stack.make<Node>(Box{0, 0, 100, 50});
  auto& rest = stack.make<Node>();
  EXPECT_EQ(a.rect(), (Box{105, 120, 290, 50}));
  EXPECT_EQ(b.rect(), (Box{105, 180, 100, 50}));
  EXPECT_EQ(rest.rect(), (Box{105, 240, 290, 260}));  // takes what is left
  a.hide();
  EXPECT_EQ(b.rect().y, 120);
  stack.place(0, 0, 300, 400);
  a.show();
  EXPECT_EQ(b.rect(), (Box{5, 80, 100, 50}));

  // Three cells fit, as 3 * 100 + 2 * 10 = 320. The 30 left over give each column 10 more, hence
  // 110.
  auto& grid = p.game.make<Grid>(Size{100, 40}, Box{0, 0, 350, 400}, Size{10, 10});
  std::vector<Node*> cells;
  for (int i = 0; i < 5; ++i) cells.push_back(&grid.make<Node>());
  cells[1]->hide();
  EXPECT_EQ(cells[2]->rect(), (Box{120, 0, 110, 40}));  // what is left over is theirs
  // With one cell hidden, the last is the fourth in sight and opens the second line.
  EXPECT_EQ(cells[4]->rect(), (Box{0, 50, 110, 40}));
}

TEST(Layout, OnAWideScreenIsWiderFromTheStart) {
  TestPlatform p;
  p.window->resize(1280, 640);  // a third wider
  p.frame(0);
  // Builds the same list twice, so that one made inside the widening layer can be compared with
  // one moved there later.
  auto fill = [](Node& layer) -> Node& {
    auto& list = layer.make<Stack>(Stack::down, Box{0, 0, 300, 0});
    auto& grid = list.make<Grid>(Size{84, 40}, Box{}, Size{8, 8});
    for (int i = 0; i < 4; ++i) grid.make<Node>();
    return list.make<Node>(Box{0, 0, 30, 10});
  };
  auto &layer = p.game.make<Node>(), &elsewhere = p.game.make<Node>();
  layer.widens = true;
  Node &made = fill(layer), &moved = fill(elsewhere);
  moved.parent()->moveTo(layer, false);
  for (Node* last : {&made, &moved}) {
    // Widths grow by 1280 / 960 = 4/3, which turns 30 into 40.
    EXPECT_NEAR(last->rect().w, 40, 0.1f);
    EXPECT_EQ(last->rect().y, 96) << "three cells have room side by side, the fourth stands below them";
  }
}

}  // namespace
