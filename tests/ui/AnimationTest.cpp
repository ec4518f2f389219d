// Plays what moves by itself. It ends as it should, and leaves nothing behind.
#include "core/Goods.h"
#include "engine/AnimColorSin.h"
#include "engine/AnimFadeOut.h"
#include "engine/AnimFlipEffect.h"
#include "engine/AnimFootprints.h"
#include "engine/Image.h"
#include "tests/ui/KitGame.h"
#include "ui/AnimGemBubble.h"
#include "ui/AnimWelcome.h"
#include "ui/Strike.h"

namespace {

// Two cameras, as a strike shakes both the ground's view and that of the houses.
class Field : public Layer {
 public:
  explicit Field(Parent parent) : Layer(parent, view) {}
  Camera view{480}, houses{480};
};

class FieldTest : public testing::Test {
 protected:
  Strike& strike(const char* explosion = "redBlast") {
    return field.make<Strike>(std::vector{&field.view, &field.houses}, Point{150, 80},
                              Strike::Arms{.explosion = explosion});
  }
  // Counts whole frames first, so rounding errors don't add up: 4.9 seconds at 30 frames each are
  // 147 frames.
  void advance(double seconds, int frameRate = 30) {
    for (auto frames = std::lround(seconds * frameRate); frames > 0; --frames) platform.frame(1. / frameRate);
  }
  bool isShaken() const { return field.view.shake != Point{} || field.houses.shake != Point{}; }
  bool isSlow() const { return platform.clock.scale != 1; }
  // Shake and clock scale live outside the strike, in the cameras and the platform, so a strike
  // that is gone could still leave them changed.
  void expectCalm() const {
    EXPECT_FALSE(isShaken());
    EXPECT_FALSE(isSlow());
  }

  TestPlatform platform;
  Field& field = platform.game.make<Field>();
};

TEST_F(FieldTest, AStrikeTakesTheSameTimeAtAnyFrameRateAndLeavesNothingBehind) {
  struct Course {
    double shaken = 0, slow = 0, all = 0;
  };
  auto play = [this](const char* explosion, int frameRate) {
    platform.random = Random(7);  // the same way through the air
    strike(explosion);
    Course course;
    // Adds up the length of the frames given, not the slowed time of the game. The limit of 60
    // seconds ends the loop if a strike never does.
    for (double frame = 1. / frameRate; !field.children().empty() && course.all < 60; course.all += frame) {
      platform.frame(frame);
      if (isShaken()) course.shaken += frame;
      if (isSlow()) course.slow += frame;
    }
    expectCalm();
    return course;
  };
  for (const char* explosion : {"redBlast", "greenAura"}) {
    SCOPED_TRACE(explosion);
    bool isAura = explosion == std::string_view("greenAura");
    Course at30 = play(explosion, 30), at60 = play(explosion, 60);
    EXPECT_NEAR(at30.all, at60.all, 0.1);
    // The aura neither shakes the cameras nor slows the clock, so its expected times are zero.
    EXPECT_NEAR(at30.shaken, isAura ? 0 : 5.1, 0.1);  // three seconds, and the slow ones between
    EXPECT_NEAR(at60.shaken, isAura ? 0 : 5.1, 0.1);
    EXPECT_NEAR(at30.slow, isAura ? 0 : 3, 0.1);
    EXPECT_NEAR(at60.slow, isAura ? 0 : 3, 0.1);
  }
}

TEST_F(FieldTest, AStrikeThatEndsEarlyTakesNothingFromAnother) {
  Strike& first = strike();
  strike();
  advance(5);  // both have hit, and time runs slowly
  ASSERT_TRUE(isShaken() && isSlow());
  // The second strike still needs the shake and the slow clock, so the first may only give back
  // its own share.
  first.destroy();
  advance(0.1);
  EXPECT_EQ(field.children().size(), 1u);
  EXPECT_TRUE(isShaken());
  EXPECT_TRUE(isSlow());

  // Hiding gives both back while the strike still exists; once shown again, it goes on from there
  // and ends by itself.
  field.hide();  // somebody leaves the map
  expectCalm();
  field.show();
  advance(0.1);
  EXPECT_TRUE(isShaken());
  advance(10);
  EXPECT_TRUE(field.children().empty());
  expectCalm();
}

TEST_F(FieldTest, FootprintsStayOnTheGroundAndFade) {
  platform.random = Random(1);  // some walks are as short as a step
  auto& walks = field.make<AnimFootprints>(Size{400, 300}, "footprint");
  // Keeps a second walk from starting within the minute watched, so the ground can be empty at the
  // end.
  walks.minInterval = 1000;
  advance(4.9);
  EXPECT_TRUE(walks.children().empty());
  size_t most = 0;
  for (int second = 0; second < 60; ++second) {
    advance(1);
    most = std::max(most, walks.children().size());
    for (Node* print : walks.children()) {
      // A child that is no Thing makes the cast throw, which fails the test.
      Point at = dynamic_cast<Thing&>(*print).at;
      // The area lies around the origin: 400 wide means from -200 to 200, 300 high from -150 to
      // 150.
      EXPECT_TRUE(Box(-200, -150, 400, 300).holds(at)) << at.x << ", " << at.y;
    }
  }
  EXPECT_GT(most, 2u);
  EXPECT_TRUE(walks.children().empty());
}

class AnimationTest : public KitGame {};

TEST_F(AnimationTest, ColoursFacesAndPicturesComeBack) {
  auto& strip = stage.make<Node>();
  strip.pose.tint = {0.3f, 0.6f, 0.9f, 0.8f};
  // Red is left out and must stay exactly as it was, while green moves.
  auto& pulse = strip.make<AnimColorSin>(AnimColorSin::Parts{.r = false});
  pulse.allowAnim = true;
  hand.advance(1);
  EXPECT_EQ(strip.pose.tint.r, 0.3f);
  EXPECT_NE(strip.pose.tint.g, 0.6f);
  pulse.allowAnim = false;
  hand.advance(0.1);
  // Compared exactly: the first colour has to be put back, not approached.
  EXPECT_EQ(strip.pose.tint, (Colour{0.3f, 0.6f, 0.9f, 0.8f}));

  auto& card = stage.make<Node>();
  auto &front = card.make<Image>("medal"), &back = card.make<Image>("lock");
  auto& flip = card.make<AnimFlipEffect>(front, back);
  flip.flipToBack();
  hand.advance(0.2);
  // The card narrows with its front still showing. The pictures change places on the way, and
  // after 0.8 seconds the back is at full width.
  EXPECT_TRUE(front.on() && !back.on() && card.pose.wide < 0.6f);
  hand.advance(0.6);
  EXPECT_TRUE(!front.on() && back.on() && card.pose.wide == 1);

  auto& badge = stage.make<Node>();
  badge.make<AnimFadeOut>();
  // The second round shows that showing the badge again restores its full alpha and starts the
  // wait anew.
  for (int time = 0; time < 2; ++time) {
    badge.show();
    hand.advance(1.9);
    EXPECT_EQ(badge.pose.tint.a, 1);
    hand.advance(0.9);
    EXPECT_FALSE(badge.on());
  }
}

TEST_F(AnimationTest, EachGemHasItsBubble) {
  i.d.db["playerInfo"] = BSONObject(R"({"gem":5})");
  auto& gems = stage.make<AnimGemBubble>();
  for (Value gem : {6, 7}) {
    gems.add1Gem();
    // The number rises at once, from 5 to 6 and then 7, without waiting for the bubble to go.
    EXPECT_EQ(i.d.db["playerInfo"]["gem"].GetNumber(), gem);
    EXPECT_EQ(gems.children().size(), 1u);
    hand.advance(2);
    EXPECT_TRUE(gems.children().empty());
  }
}

TEST_F(AnimationTest, TheWelcomeIsSeenOnceInThePlayersLanguage) {
  Ref welcome = stage.make<AnimWelcome>();
  hand.advance(3);
  EXPECT_EQ(hand.find<Image>().name(), "welcomeEN");
  hand.advance(3);
  // The Ref turns false once its node is gone, so it may be asked after the end.
  EXPECT_FALSE(welcome);
}

}  // namespace
