// Which step a player is shown, by his city, his purse and what he has before him.
#include "battle/BattleRules.h"
#include "guide/GuideRules.h"
#include "guide/TrainingSlider.h"
#include "nation/NationRules.h"
#include "tests/city/TestCity.h"
#include "ui/UIEngine.h"

namespace {

// Sets up a city, a purse and a set of landmarks in view, then compares the step that the guide
// would show with a short text. shown() asks the guide through a Moment whose landmarks come from
// a plain set of names, so that no screen has to be drawn. City, goods and the guide's own state
// carry over from one expectation to the next, so the order of the lines within a test matters.
// The player is created at the present time, as the lessons of the first day end 86'400'000 ms
// later.
struct Lessons : testing::Test, TestCity {
  Lessons() {
    Field playerInfo = i.d.db["playerInfo"];
    playerInfo["createTime"] = now;
    playerInfo["notice"] = BSONObject::obj();
  }

  // Brings the building to level 1 at once, so that nothing is left to wait for; a test that wants
  // it unfinished calls build() instead. The city must have a free place for the kind, as the
  // result is dereferenced.
  void stand(const BuildingKind& kind) {
    Building made = city.create(kind, *freePlace(city, kind));
    made.reach(1);
  }
  // "task1 n6b Sure Camp", or for what there is to wait.
  std::string shown(std::set<std::string, std::less<>> seen) {
    // The set has std::less<> as its order, which lets it be asked with a string_view.
    Moment moment{i, [&](std::string_view landmark) { return seen.contains(landmark); }};
    GuideRules::Shown shown = i.guide.now(moment);
    // A need comes before the step: while something is waited for, the step is not looked at.
    if (shown.need.good) return "wait for " + std::string(shown.need.good->name);
    if (!shown.need.work.empty()) return "wait for " + std::string(shown.need.work);
    if (!shown.step) return "nothing";
    return std::string(shown.lesson->name) + ' ' + std::string(shown.step->index) + ' ' +
           shown.step->landmark(i);
  }
};

TEST_F(Lessons, AreAtTheStepThatFitsWhatIsSeen) {
  const std::set<std::string, std::less<>> main{"Ground",       "GuideLine",  "BtnBattle", "BtnMsg",
                                                "BtnInventory", "BtnMission", "Palace",    "Factory"};
  // Works on a copy, so that what one expectation adds is gone in the next.
  auto with = [&](std::initializer_list<std::string> more) {
    auto all = main;
    all.insert(more);
    return all;
  };
  auto lead = [&](std::string_view task) { EXPECT_TRUE(i.guide.lead(task)) << task; };

  lead("");
  EXPECT_EQ(shown(main), "firstBuilding n1 Ground");
  EXPECT_EQ(shown(with({"BtnBuild Barrack"})), "firstBuilding n2 BtnBuild Barrack");
  EXPECT_EQ(shown(with({"Barrack", "Sure Barrack"})), "firstBuilding n4 Barrack");
  // In this Moment everything but Astray is in view, which makes at() give n4; with that one
  // answered, n3 gets its turn.
  i.guide.answered(*findLesson(kFirstBuilding)->at({i, [](auto place) { return place != "Astray"; }}));
  EXPECT_EQ(shown(with({"Barrack", "Sure Barrack"})), "firstBuilding n3 Sure Barrack") << "it is said once";
  EXPECT_EQ(shown(with({"Barrack", "Sure Barrack", "Astray"})), "firstBuilding n3a Astray");
  EXPECT_EQ(shown(main), "firstBuilding n1 Ground") << "he has cancelled it";

  // Troops need a barrack, and room, and gold; and what is being built is waited for.
  lead("task2");
  // The lesson shown need not be the one led to: task2 falls back to firstBuilding without a
  // barrack, to task1 without room and to task6 without gold.
  EXPECT_EQ(shown(main), "firstBuilding n1 Ground");
  Building barrack = build(kind::barrack);
  // build() has only begun the barrack, so there is no step to show until reach(1).
  EXPECT_EQ(shown(main), "wait for Barrack");
  barrack.reach(1);
  EXPECT_EQ(shown(main), "task1 n6 Ground");
  EXPECT_EQ(shown(with({"BtnBuild Camp"})), "task1 n6a BtnBuild Camp");
  stand(kind::camp);
  EXPECT_EQ(shown(with({"Barrack"})), "task2 n7 Barrack");
  EXPECT_EQ(shown(with({"Barrack", "BtnTrain Barrack"})), "task2 n7a BtnTrain Barrack");
  own(good::money, 5);
  EXPECT_EQ(shown(main), "task6 n15 Ground") << "a bank brings gold";
  stand(kind::bank);
  EXPECT_EQ(shown(main), "wait for money");
  own(good::money, 5000);
  own(good::timeSand, 0);
  EXPECT_EQ(shown(main), "wait for timeSand");
  own(good::timeSand, 600);

  // A battle needs troops.
  lead("task4");
  EXPECT_EQ(shown(with({"Barrack"})), "task2 n7 Barrack");
  i.goods.inc(good::unit, "heavyInfantry", 5);
  EXPECT_EQ(shown(main), "task4 n11 BtnBattle");
  EXPECT_EQ(shown(with({"MatchBattle", "Campaign"})), "task4 n12 MatchBattle");
  EXPECT_EQ(shown(with({"Opponent", "Victory", "BtnAttack"})), "task4 n25 Opponent");

  // Without material the ground is of no use yet.
  lead("task9");
  own(good::material, 10);
  EXPECT_EQ(shown(main), "wait for material");
  own(good::material, 5000);
  EXPECT_EQ(shown(main), "task9 n18 Ground");
  stand(kind::warehouse);
  // The warehouse fulfils the task, yet its closing step is still shown until another lead is
  // tried.
  EXPECT_EQ(shown(main), "task9 n18c GuideLine");
  EXPECT_FALSE(i.guide.lead("task9")) << "it is reached";
  EXPECT_FALSE(i.guide.lead("task999")) << "nobody knows it";
  EXPECT_EQ(shown(main), "nothing");

  // The palace takes a level of its player.
  lead("task11");
  EXPECT_TRUE(shown(main).starts_with("task4 n11")) << "there is nothing to collect";
  // By the formula in DataFilesTest, the root of experience / 200, this is exactly level 1.
  own(good::exp, 200);
  EXPECT_EQ(shown(main), "task11 n20 Palace");
  EXPECT_EQ(shown(with({"BtnUpgrade Palace"})), "task11 n20a BtnUpgrade Palace");
  // Nothing comes back when the upgrade begins, as the wait for the palace shows.
  ASSERT_FALSE(city.find(kind::palace).upgrade());
  EXPECT_EQ(shown(main), "wait for Palace");
  city.find(kind::palace).complete();
  EXPECT_EQ(shown(main), "task12 n21 BtnMission") << "it goes on by itself";
}

TEST_F(Lessons, LastForADay) {
  Field playerInfo = i.d.db["playerInfo"];
  // One millisecond short of a day: the lessons can still be led to. At exactly 86'400'000 they
  // are over.
  playerInfo["createTime"] = now - 86'399'999;
  EXPECT_TRUE(i.guide.lead("task1"));
  events();
  playerInfo["createTime"] = now - 86'400'000;
  // The end of the day is noticed in frame(), not when createTime is written.
  for (int n = 0; n < 2; ++n) i.guide.frame(1);
  EXPECT_FALSE(i.guide.lesson()) << "it goes with the day";
  EXPECT_EQ(events(), "") << "he has done nothing";
  EXPECT_FALSE(i.guide.lead("task1"));
  // Steps that were never shown count as finished once the day is over, but n34 is not among them.
  for (const char* read : {"n3", "n24", "n31", "n33b"}) EXPECT_TRUE(i.guide.isFinished(read)) << read;
  EXPECT_FALSE(i.guide.isFinished("n34"));

  // The king comes when his palace does, to everybody.
  city.directUpgardePalaceToLv(4);
  EXPECT_FALSE(i.guide.lesson());
  city.directUpgardePalaceToLv(5);
  ASSERT_TRUE(i.guide.lesson());
  EXPECT_EQ(i.guide.lesson()->name, kKing);
}

TEST_F(Lessons, ExplainTheWorldWarOnce) {
  i.d.db["playerInfo"]["createTime"] = now - 864'000'000;
  // Having seen the news is what brings this lesson; the second call below must not bring it
  // again.
  i.nation.news.seen();
  EXPECT_EQ(shown({"WorldWarCities", "CityAtWar"}), "worldWar n38 WorldWarCities");
  i.guide.answered(i.guide.lesson()->steps[0]);
  EXPECT_EQ(shown({"WorldWarCities", "CityAtWar"}), "worldWar n39 CityAtWar");
  EXPECT_EQ(shown({"WorldWarCities"}), "nothing") << "there is no war now";
  i.nation.news.seen();
  EXPECT_FALSE(i.guide.lesson());
}

TEST_F(Lessons, BeginAnewWithoutARecord) {
  for (const char* broken : {"null", "7"}) {
    // For "null" this parses {"x": null} and takes the element x, so that the record is there but
    // is no object. start() has to put an object in its place.
    i.d.db["playerInfo"]["notice"] = BSONObject(std::string(R"({"x": )") + broken + "}")["x"];
    i.guide.start();
    EXPECT_TRUE(at("playerInfo.notice").IsObject()) << broken;
    EXPECT_TRUE(i.guide.lead(""));
  }
}

TEST_F(Lessons, OrderNoMoreSoldiersThanCanBePaid) {
  stand(kind::barrack);
  stand(kind::camp);
  auto& u = Hand(platform).find<UIEngine>();
  auto& picker = u.guidance.make<AmountPicker>(Box{100, 100, 400, 50});
  auto& slider = u.guidance.make<TrainingSlider>();
  picker.setRoom(100);
  own(good::timeSand, 600);
  // The end of the slider begins at 0.95, although the amount there is 13 and not yet 14. If 220
  // gold pay for 2 soldiers and no more, one costs at most 110 and 5000 gold would pay for at
  // least 45, so gold is not what limits the order to 14. With no gold the amount is still 1.
  struct {
    Value money;
    float value;
    Value amount;
    bool isAtEnd;
  } const cases[] = {
      {5000, 1, 14, true}, {5000, 0.95f, 13, true}, {5000, 0.949f, 13, false}, {5000, 0.05f, 1, false},
      {220, 1, 2, true},   {220, 0, 1, false},      {0, 1, 1, true},
  };
  for (const auto& [money, value, amount, isAtEnd] : cases) {
    own(good::money, money);
    slider.set(value);
    slider.follow(picker);
    EXPECT_EQ(picker.amount(), amount) << money << ' ' << value;
    EXPECT_EQ(slider.isAtEnd(), isAtEnd) << value;
  }
  // Relies on the number being the last child of the picker.
  const Node& number = *picker.children().back();
  EXPECT_TRUE(slider.rect().common(number.rect()).empty()) << "he can't see how many he orders";
}

}  // namespace
