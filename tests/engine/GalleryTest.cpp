// One panel with every widget and container. Its picture lies in the build folder, to be looked at.
#include "engine/Cover.h"
#include "engine/Motion.h"
#include "engine/RowList.h"
#include "engine/World.h"
#include "tests/shared/Audit.h"
#include "tests/shared/TestPlatform.h"

namespace {

const TextStyle kSmall{.size = 15, .colour = look::ink};
const TextStyle kHeading{.size = 17, .colour = look::plain, .bold = true};

class MemberRow : public Node {
 public:
  explicit MemberRow(Parent parent) : Node(parent, {0, 0, 0, 46}) { name.setStyle(kSmall); }
  // Sets the button both ways, so a row that is bound again doesn't keep the state of the player
  // before. Index 2, "Player 3", gets a button that can't be used.
  void bind(int i) {
    name.set("Player " + std::to_string(i + 1));
    invite.setInteractable(i != 2);
  }

 protected:
  void draw(Canvas& canvas) override { canvas.box({0, 0, box().w, box().h}, look::row, 8); }

 private:
  Text name{this, "", {12, 0, 110, 46}};
  Button invite{this, "Invite", {}, {128, 4, 96, 38}};
};

// Members are built in the order in which they are declared, so one that others hang on must stand
// before them: heart before beating and pulse, across before yes and no, story before words, view
// and camera before land, cover before covered.
class Gallery : public Node {
 public:
  explicit Gallery(Parent parent) : Node(parent) {
    heading.setStyle({.size = 30, .colour = look::inkOnDark, .bold = true, .align = Align::centre});
    for (Text* text : {&texts, &inputs, &pictures, &lists, &world}) text->setStyle(kHeading);
    sentence.setStyle(kSmall);
    arabic.setStyle({.size = 15, .colour = look::ink, .align = Align::start});
    secret.hiddenLetters = true;
    secret.set("secret");
    off.setInteractable(false);
    amount.set(0.6f);
    health.tint = Colour{0.6f, 1, 0.65f};
    health.setFill(0.7f);
    round.way = Fill::round;
    round.setFill(0.35f);
    turned.pose = {.scale = 0.9f, .turn = 12};
    for (const char* item : {"Sword", "Shield", "Bow", "Horse", "Helmet", "Boots"}) items.make<Button>(item);
    members.fill(9, [](MemberRow& row, int i) { row.bind(i); });
    // The scale swings around 1: about 1.1 at t = 0.25 and about 0.9 at t = 0.75. As 6.28 is
    // nearly a full turn, the end of a round meets its beginning without a jump.
    pulse.addEndless("pulse", 1, [](float t) { return Pose{.scale = 1 + 0.1f * std::sin(6.28f * t)}; });
    pulse.play("pulse");
    for (int i = 0; i < 5; ++i) {
      auto& house = land.make<Thing>("House " + std::to_string(i), Size{2.2f, 2.2f});
      // Five houses stand 2.6 apart, from x = -5.2 to 5.2 and so evenly around 0. Odd ones are at
      // y = 0.6, even ones at -0.6.
      house.at = {static_cast<float>(i) * 2.6f - 5.2f, i % 2 ? 0.6f : -0.6f};
      house.tint = Colour{1, 1, 1, 0.95f};
    }
  }

  // Gives the test a way to the beating heart, which is the parent of this motion.
  Motion* motion() { return &pulse; }

 protected:
  void draw(Canvas& canvas) override {
    canvas.shade({0, 0, box().w, box().h}, look::nightLight, look::night);
    for (Box sheet :
         {Box{16, 64, 300, 270}, Box{330, 64, 300, 270}, Box{644, 64, 300, 560}, Box{16, 348, 614, 276}}) {
      // The sheets are paint and no nodes, so widgets must be moved by hand if a sheet moves. The
      // texts, for example, run from x = 32 to 300 on a sheet from 16 to 316, which leaves 16 on
      // both sides. The shadow is drawn first so that the sheet covers its middle.
      canvas.shadow(sheet, 14, 12);
      canvas.box(sheet, look::paper, 14);
    }
  }

 private:
  Text heading{this, "Every widget of the game", {16, 10, 928, 44}};

  Text texts{this, "Texts", {32, 74, 268, 24}};
  Text sentence{
      this,
      "Attack <color=#c0452f>Mustafa</color> and take <color=#5d9c4d>1,200 gold</color>: a longer sentence "
      "breaks where its place ends.",
      {32, 102, 268, 84}};
  Text arabic{this, "هجوم على المدينة الكبيرة خلال 15 دقيقة ثم العودة إلى القلعة", {32, 190, 268, 48}};
  Text japanese{this, "日本語 简体中文 Русский", {32, 242, 268, 28}};
  Button buy{this, "Buy", {}, {32, 278, 124, 44}};
  Button off{this, "Not now", {}, {176, 278, 124, 44}};

  Text inputs{this, "Input", {346, 74, 268, 24}};
  InputField name{this, "Your name", {346, 106, 268, 42}};
  InputField secret{this, "Password", {346, 158, 268, 42}};
  Slider amount{this, {}, {346, 212, 268, 32}};
  Text pictures{this, "Pictures", {346, 250, 268, 24}};
  Image missing{this, "Castle", {346, 278, 46, 46}};
  Image turned{this, "Banner", {402, 278, 46, 46}};
  Image health{this, "Health", {458, 278, 46, 46}};
  Image round{this, "Clock", {514, 278, 46, 46}};
  // Motion changes the pose of this node, and the picture on it goes along.
  Node heart{this, {570, 282, 38, 38}};
  Image beating{&heart, "Heart"};
  Motion pulse{&heart};

  Text lists{this, "Lists", {660, 74, 268, 24}};
  // Nine rows of 46 need at least 414, so the list holds more than its 240 can show.
  RowList<MemberRow> members{this, {660, 104, 268, 240}};
  // Three columns of 84 with two gaps of 8 fill the 268 exactly. The six buttons make two rows, 96
  // high in a place of 100.
  Grid items{this, {84, 44}, {660, 360, 268, 100}, {8, 8}};
  Stack across{this, Stack::across, {660, 470, 268, 44}, 8};
  Button yes{&across, "Yes"}, no{&across, "No"};
  ScrollView story{this, {660, 526, 268, 84}};
  Text words{
      &story.content,
      "Long ago a wall of stakes stood on this hill. Nobody remembers who built it, but everybody knows who "
      "burnt it down, and nobody says the name aloud.",
      {},
      kSmall};

  Text world{this, "The world below the panels", {32, 358, 580, 24}};
  Node view{this, {32, 390, 582, 220}};
  Camera camera{3};
  Layer land{&view, camera};
  // Covers the right end of the view: both end at x = 614 and have the same top and height.
  Cover cover{this, look::veil, {462, 390, 152, 220}};
  Text covered{&cover, "Under a cover", {0, 8, 152, 28}, look::centred(look::onDark)};
};

TEST(Gallery, ShowsEveryWidgetWithNothingCutOffCoveredOrEmpty) {
  TestPlatform p;
  Hand hand(p);
  auto& gallery = p.game.make<Gallery>();
  // Time has to pass before the pulse can move the scale away from 1, which is checked below.
  hand.advance(0.5);
  EXPECT_EQ(Audit(p.game, 0).faults(), "") << hand.screen();
  // Pictures that aren't found are expected here; any other line in the errors fails the test.
  std::istringstream errors(p.errors());
  for (std::string line; std::getline(errors, line);)
    EXPECT_TRUE(line.starts_with("There is no picture ")) << line;  // their tiles are part of the show
  EXPECT_NE(gallery.motion()->parent()->pose.scale, 1);
  std::filesystem::path picture = PALISADE_ROOT "/build/gallery.png";
  // The old picture goes first, so the size measured below belongs to this run.
  std::filesystem::remove(picture);
  ASSERT_TRUE(p.savePng(picture));
  EXPECT_GT(std::filesystem::file_size(picture), 50000u);
}

// The counterpart of the test above: an empty list of faults means something only if the audit
// does report real ones. Left ends at x = 200 and Right begins at 150, so they share 50, and
// Outside runs on to 1000, past the edge.
TEST(Gallery, TheAuditFindsWhatIsWrong) {
  TestPlatform p;
  p.game.make<Text>("Much too long for such a small place", Box{0, 0, 40, 20});
  p.game.make<Button>("Left", Button::Action{}, Box{100, 0, 100, 40});
  p.game.make<Button>("Right", Button::Action{}, Box{150, 0, 100, 40});
  p.game.make<Button>("Outside", Button::Action{}, Box{900, 0, 100, 40});
  std::string faults = Audit(p.game, 0).faults();
  for (const char* fault :
       {"is cut off", "\"Right\" lies over Button \"Left\"", "\"Outside\" reaches beyond"})
    EXPECT_NE(faults.find(fault), std::string::npos) << faults;
}

}  // namespace
