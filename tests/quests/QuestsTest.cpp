// When quests open and are reached, and that none pays twice.
#include "core/Format.h"
#include "core/Goods.h"
#include "engine/Look.h"
#include "quests/QuestRules.h"
#include "storage/Languages.h"
#include "tests/core/RulesGame.h"
#include "tests/shared/Tables.h"

namespace {

using State = Tasks::State;

// Only these quests, whatever the server's table holds.
struct Quests : RulesGame {
  // The player comes from the server's examples, and the table is replaced before start(), so that
  // the quests are built from the given definitions alone.
  explicit Quests(std::string_view definitions, std::string_view example = {})
      : RulesGame(serverPlayer(example).Print()) {
    i.d.db["Tasks"] = XSONObject(definitions);
    i.quests.start();
  }
  // Until a check has nothing more to say.
  void pass(double seconds = 30) {
    // Asks for a check and then runs frames of half a second: 60 of them for the usual 30 seconds,
    // 4 for a pass of 2.
    i.quests.tasks.checkSoon();
    for (; seconds > 0; seconds -= 0.5) i.quests.tasks.frame(0.5);
  }
  // Writes straight into the data. A quest notices it only at a check, so pass() has to follow
  // before its state is asked.
  void set(std::string_view path, const FieldContent& value) { putAt(i.d.db, path, value); }
  State state(std::string_view key = "task1000") { return i.quests.tasks.stateOf(key); }
};

// Each row leads one quest from closed to open to done by writing numbers just below and just at
// its limits, and then tries two other orders with fresh games.
TEST(Quest, OpensAndIsReachedByTheRuleOfItsKind) {
  struct Case {
    const char* category;
    const char* what;  // the definition's other members
    // The path whose number opens the quest: with before it stays closed, with at it opens.
    const char* opens;
    Value before, at;
    State past;  // of one that sees a higher number first
    // The path whose number finishes it: almost leaves it open, enough makes it done.
    const char* reaches;
    Value almost, enough;
  };
  // For scrolls the definition names a level while the data holds power: level 2 is not reached
  // with 10 but with 11, and level 3 of a compound scroll not with 25 but with 26. Spearman in a
  // definition is heavyInfantry in the data, and its phase 2 opens the quest.
  const Case cases[] = {
      {"buildings", R"("unlockObj":"barrackLv","unlockLv":3,"targetObj":"barrackLv","targetLv":5)",
       "buildings.barrackLv", 2, 3, State::closed, "buildings.barrackLv", 4, 5},
      {"battles", R"("unlockObj":"wonCount","unlockLv":1,"targetObj":"matchBattleCount","targetLv":5)",
       "battles.wonCount", 0, 1, State::closed, "playerInfo.matchBattleCount", 4, 5},
      {"gloryMedals", R"("unlockObj":"gloryMedals","unlockLv":10,"targetObj":"gloryMedals","targetLv":300)",
       "battles.gloryMedals", 9, 10, State::open, "battles.gloryMedals", 299, 300},
      {"strategy", R"("unlockObj":"intelligenceLv","unlockLv":2,"targetObj":"WaterFlank","targetLv":100)",
       "buildings.intelligenceLv", 1, 2, State::closed, "strategies.WaterFlank.strength", 99, 100},
      {"civilizations", R"("unlockLv":5,"targetObj":"5")", "civilizations.civilization5.unlocked", 0, 1,
       State::closed, "civilizations.civilization5.curStat", 0, 1},
      {"interact", R"("unlockObj":"foreignMinistryLv","unlockLv":1,"targetObj":"broDonation","targetLv":10)",
       "buildings.foreignMinistryLv", 0, 1, State::open, "playerInfo.broDonation", 9, 10},
      {"scrolls", R"("unlockObj":"Spearman","targetObj":"28","targetLv":2)", "units.heavyInfantry.unitPhase",
       1, 2, State::closed, "scrolls.scroll28.power", 10, 11},
      {"compoundScrolls", R"("unlockObj":"Spearman","targetObj":"6","targetLv":3)",
       "units.heavyInfantry.unitPhase", 1, 2, State::closed, "compoundScrolls.compoundScroll6.power", 25, 26},
  };
  for (const Case& one : cases) {
    SCOPED_TRACE(one.category);
    std::string definition =
        R"({"task1000":{"category":")" + std::string(one.category) + "\"," + one.what + R"(,"gem":1}})";
    Quests game(definition);
    game.set(one.opens, one.before);
    game.pass();
    EXPECT_EQ(game.state(), State::closed);
    game.set(one.opens, one.at);
    game.pass();
    EXPECT_EQ(game.state(), State::open);
    game.set(one.reaches, one.almost);
    game.pass();
    EXPECT_EQ(game.state(), State::open);
    game.set(one.reaches, one.enough);
    game.pass();
    EXPECT_EQ(game.state(), State::done);
    // Back to 0, far below the goal, to show that done is remembered and not worked out again from
    // the number.
    game.set(one.reaches, 0);
    game.pass();
    EXPECT_EQ(game.state(), State::done) << "what was reached stays so";

    // A fresh game that sees the number only when it is already past. Barracks at 4 don't open a
    // quest for level 3, while 11 medals do open one for 10.
    Quests late(definition);
    late.set(one.opens, one.at + 1);
    late.pass();
    EXPECT_EQ(late.state(), one.past);

    // Here both numbers stand before the first check, and one pass has to carry the quest from
    // closed to done.
    Quests reached(definition);
    reached.set(one.reaches, one.enough);
    reached.set(one.opens, one.at);
    reached.pass();
    // With medals both paths are the same, so the second write replaced 300 by 10 and the quest is
    // merely open. The string_view makes this a comparison of text and not of addresses.
    EXPECT_EQ(reached.state(), std::string_view(one.opens) == one.reaches ? State::open : State::done);
  }
}

TEST(Quest, ThatNamesSomethingUnknownIsLeftOutAndTheOthersGoOn) {
  // The last quest has a goal of 0 and is done at once, which shows that the entries before it,
  // and an _id that is no definition, don't stop the reading.
  Quests game(R"({
    "task1000": {"category":"buildings","unlockObj":"castleLv","unlockLv":1,"targetObj":"palaceLv"},
    "task1001": {"category":"scrolls","unlockObj":"Dragon","targetObj":"28","targetLv":2},
    "task1002": {"category":"scrolls","unlockObj":"Spearman","targetObj":"999","targetLv":2},
    "task1003": {"category":"dreams"}, "_id": "x",
    "task1004": {"category":"gloryMedals","unlockObj":"gloryMedals","unlockLv":0,"targetObj":"gloryMedals","targetLv":0}})");
  game.pass();
  EXPECT_EQ(game.state("task1004"), State::done);
  std::string log;
  for (auto& line : game.platform.log.lines())
    if (line.text.find("is left out") != std::string::npos) log += line.text + '\n';
  // One line break was added for each message found, so this counts messages; the log itself is
  // printed on failure.
  EXPECT_EQ(std::ranges::count(log, '\n'), 3) << log;
}

TEST(Quest, OfEachKindAFewOpenOnesAreSeenBehindTheFinished) {
  std::string definitions;
  // The first entry opens the object and later ones put a comma before them. The closing brace is
  // added where the game is made.
  auto add = [&](int number, const char* category, const char* rest) {
    definitions += (definitions.empty() ? "{" : ",") + ("\"task" + std::to_string(number)) +
                   R"(":{"category":")" + category + "\"," + rest + "}";
  };
  // With "any" the scroll quests open without a unit, but nobody has the level yet. The battles
  // open from 0 and lack their 9, and the medals with a goal of 0 are done.
  const char* scroll = R"("unlockObj":"any","targetObj":"28","targetLv":2)";
  const char* battle =
      R"("unlockObj":"matchBattleCount","unlockLv":0,"targetObj":"matchBattleCount","targetLv":9)";
  const char* done = R"("unlockObj":"gloryMedals","unlockLv":0,"targetObj":"gloryMedals","targetLv":0)";
  for (int number : {45, 31, 20}) add(number, "scrolls", scroll);
  for (int number : {50, 51, 52}) add(number, "battles", battle);
  for (int number : {101, 102, 103}) add(number, "gloryMedals", done);
  Quests game(definitions + "}");
  game.pass();
  std::string seen;
  for (const Quest* quest : game.i.quests.tasks.getAvaiableQuests()) seen += quest->key + ' ';
  // All three finished ones come first. Of the three open scroll quests one is shown, task20,
  // though it was added last, and of the three open battle quests two.
  EXPECT_EQ(seen, "task101 task102 task103 task20 task50 task51 ");
}

TEST(Quest, PaysOnceAndAllTogetherInOneSum) {
  const char* definition =
      R"("category":"gloryMedals","unlockObj":"gloryMedals","unlockLv":0,"targetObj":"gloryMedals",
                              "targetLv":0,"expGained":7,"timeSand":20,"gem":10})";
  std::string all = "{";
  // The shared text already ends with the brace of its quest, so the last one only adds the brace
  // of the whole table.
  for (int n = 1; n <= 3; ++n)
    all += "\"task100" + std::to_string(n) + "\":{" + definition + (n < 3 ? "," : "}");
  Quests game(all);
  game.pass();
  // Called to clear what was said until now, so that the comparison at the end sees nothing but
  // the rewards.
  game.toasts();
  Value gem = game.i.goods.held(good::gem), exp = game.i.goods.held(good::exp),
        sand = game.i.goods.held(good::timeSand);
  EXPECT_TRUE(game.i.quests.tasks.getReward("task1001"));
  EXPECT_FALSE(game.i.quests.tasks.getReward("task1001"));
  // One of the three was paid singly, so two are left, and after them none.
  EXPECT_EQ(game.i.quests.tasks.getAllRewards(), 2);
  EXPECT_EQ(game.i.quests.tasks.getAllRewards(), 0);
  EXPECT_EQ(game.i.goods.held(good::gem), gem + 30);
  EXPECT_EQ(game.i.goods.held(good::exp), exp + 21);
  EXPECT_EQ(game.i.goods.held(good::timeSand), sand + 60);
  // The first quest is told by itself, the other two as one sum for each good: 2 times 7, 10 and
  // 20.
  EXPECT_EQ(game.toasts(),
            "You received Experience +7\nYou received Gems +10\nYou received Time sand +20\n"
            "You received Experience +14\nYou received Gems +20\nYou received Time sand +40\n");
}

TEST(Quest, FitsTheLineThatLeadsToItInEveryLanguage) {
  constexpr Size kLine{184, 47};  // of the main screen
  Quests game(serverTable("Tasks").Print());
  for (const Language& language : kLanguages) {
    // The language is changed before the quests are read, as the title is put together from its
    // texts.
    game.i.lng.changeLngName(language.code);
    for (const Quest& quest : readQuests(game.i)) {
      std::string title = getQuestTitle(game.i, quest);
      // The text may shrink as far as look::smallest; it counts as cut if it doesn't fit even
      // then.
      EXPECT_FALSE(game.platform.fonts.fit(title, look::onDark, kLine, look::smallest).cut) << title;
    }
  }
}

TEST(Quest, ReadsAsTheServerPutsIt) {
  Quests game(R"({"task1000":{"category":"scrolls","unlockObj":"Spearman","targetObj":"28","targetLv":2}})");
  // The quests are read again at each call, so the second one uses the text that was changed in
  // between.
  auto desc = [&] { return getQuestDesc(game.i, readQuests(game.i).front()); };
  EXPECT_EQ(desc(), "Go on until it has this quality: " + getGreenText("Green") + ".");
  // [1] stands for the scroll that is the goal and [2] for the unit that opens the quest, both
  // shown in green.
  game.i.lng.updateLngData("EN", BSONObject(R"({"task1000Desc":"[1], for each [2]"})"));
  EXPECT_EQ(desc(), getGreenText("Spearman - Attack") + ", for each " + getGreenText("Spearman"));
}

// Steps that only a deed tells wait for it, or find it done.
TEST(Quest, StepsFollowEachOther) {
  Quests game(serverTable("Tasks").Print());
  // Lets a short check run and gives the key of the step the guide would show, or "none" when it
  // gets no quest.
  auto step = [&] {
    game.pass(2);
    const Quest* quest = game.i.quests.tasks.getAvaiableGuideTask();
    return quest ? quest->key : "none";
  };
  EXPECT_EQ(step(), "task1");
  // Trained too early, as the camp is still missing: the step stays, but the deed is remembered,
  // and once the camp stands task2 is passed over.
  game.i.deeds.did(deed::trainUnits, 5);
  EXPECT_EQ(step(), "task1");
  game.set("buildings.campNr", 1);
  EXPECT_EQ(step(), "task3");
  for (Deed deed : {deed::openBattles, deed::matchBattle, deed::openInventory}) game.i.deeds.did(deed);
  EXPECT_EQ(step(), "task6");
  // All four are built at once. The guide still stops at task8, which wants a second factory, and
  // with that one it goes straight on to task11.
  for (const char* kind : {"bank", "treasury", "warehouse", "evolutionLab"})
    game.set("buildings." + std::string(kind) + "Nr", 1);
  EXPECT_EQ(step(), "task8") << "one factory was there from the start";
  game.set("buildings.factoryNr", 2);
  EXPECT_EQ(step(), "task11");
  game.set("buildings.palaceLv", 2);
  game.i.deeds.did(deed::openMissions);
  EXPECT_EQ(step(), "none");
}

}  // namespace
