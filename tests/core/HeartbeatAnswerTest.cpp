/*
 * Feeds made-up server answers to applyHeartbeat and compares the player's data afterwards. An
 * answer can bring records, a brotherhood, battles and messages, and each part has its own rule
 * for what the player's data keeps and what the server replaces. Battles and messages are applied
 * twice, because the same answer content may come again and must not count again. The last test
 * goes the other way, from the marks collected in Sync to the upload for the brotherhood.
 */
#include "core/HeartbeatAnswer.h"

#include "core/Sync.h"
#include "core/Upload.h"
#include "tests/core/RulesGame.h"

namespace {

// The odd values are there for a purpose: gold above its cap, material and cavalry below zero, and
// "gone" fields that the server doesn't send. The key "old" is exactly one day older than the
// answer's server time, "stored" only a millisecond.
constexpr const char* kPlayer = R"({
  "playerInfo": {"uuid": "me", "gem": 100, "syncKeys": {"stored": 1799999999999, "old": 1799913600000},
                 "money": {"curPoints": 500, "maxPoints": 300}, "material": {"curPoints": -20}, "civilizationRes": {"curPoints": 9}},
  "interact": {"friendRequests": {"Bo": "first"}},
  "units": {"cavalry": {"own": -3, "unitPhase": 1}, "navy": {"own": 20, "unitPhase": 1}, "broArmy": {"own": 5}},
  "Units": {"Galley": {"population": 4}},
  "gameSettings": {}, "councils": {}, "brotherhood": {"Barrack": 1, "gone": 1},
  "battles": {"attackReports": [1], "battleCount": 4, "gone": 1, "gloryMedals": 3}})";

// Starts from an answer that has the basic fields, then puts update into playerUpdate and more
// beside it. Fields of the same name are replaced, so a test only writes what it is about.
BSONObject answerWith(const char* update, const char* more = "{}") {
  BSONObject answer(
      R"({"request":"success","playerUpdate":{"serverTime":1800000000000,"battles":{},"newBattles":[],
                        "newFriendRequest":false,"newFriendGift":false,"newMsg":false}})");
  for (auto [name, content] : BSONObject(update)) answer["playerUpdate"][name] = content;
  for (auto [name, content] : BSONObject(more)) answer[name] = content;
  return answer;
}

TEST(HeartbeatAnswer, TheServersRecordsComeInAndOwnOnesStay) {
  RulesGame game(kPlayer);
  const XSONObject before = game.i.d.db;
  // newMsg promises messages that the answer doesn't contain. The error must leave the data
  // untouched, with no part of the answer already applied.
  EXPECT_THROW(applyHeartbeat(game.i, answerWith(R"({"newMsg":true})")), DataTreeError);
  EXPECT_EQ(game.i.d.db, before);

  applyHeartbeat(
      game.i,
      answerWith(
          R"({"battles":{"attackReports":[{"urid":"its own copy"}],"battleCount":1,"aiBattleCount":2,"season":7},
                                        "gloryMedals":12, "ubid":"b1", "invited":2, "newFriendRequest":true,
                                        "friendRequests":{"Bo":"second","Cy":"new"},
                                        "newWorldWarSettings":{"worldWarVersion":5}})",
          R"({"councilUpdate":{"FR":1}, "brotherhoodUpdate":{"request":"success",
                                        "brotherhood":{"Barrack":2,"applicants":{"Ed":1},"stamp":"s"}}})"));
  // Own reports and the own battleCount of 4 stay against the server's 1, and Bo's first request
  // stays too. New fields come in, while the "gone" fields and the day-old sync key disappear.
  const std::map<const char*, const char*> after = {
      {"battles", R"({"attackReports":[1],"battleCount":4,"gloryMedals":12,"aiBattleCount":2,"season":7})"},
      {"interact", R"({"friendRequests":{"Bo":"first","Cy":"new"},"ubid":"b1","invited":2})"},
      {"gameSettings", R"({"worldWarSettings":{"worldWarVersion":5}})"},
      {"councils", R"({"FR":1})"},
      {"brotherhood", R"({"Barrack":1,"applicants":{"Ed":1},"stamp":"s"})"},
      {"playerInfo.syncKeys", R"({"stored":1799999999999})"},
  };
  for (auto [path, content] : after) EXPECT_EQ(game.at(path).Print(), content);
  EXPECT_TRUE(game.i.badges.newBroApplicant);

  const std::string brotherhood = game.at("brotherhood").Print();
  applyHeartbeat(game.i, answerWith("{}", R"({"brotherhoodUpdate":{"request":"success"}})"));
  EXPECT_EQ(game.at("brotherhood").Print(), brotherhood) << "no record, no change";
}

// With a record of its own, the server's tables replace the player's; an update leaves them alone.
TEST(HeartbeatAnswer, ABrotherhoodComesWholeOrAsAnUpdate) {
  // When both parts come, the whole record goes first and the update second: Barrack becomes 3
  // from the record and stays so, while lv and stamp end at the update's 3 and "t". An update
  // alone drops "gone" but keeps the player's Barrack at 1. A failed request changes nothing.
  const struct {
    const char *ubid, *more, *brotherhood;
  } cases[] = {
      {"b1", R"({"newBrotherhoodData":{"lv":2,"Barrack":3,"stamp":"s"}})",
       R"({"lv":2,"Barrack":3,"stamp":"s"})"},
      {"b1", R"({"brotherhoodUpdate":{"request":"success","brotherhood":{"lv":3,"stamp":"s"}}})",
       R"({"lv":3,"stamp":"s","Barrack":1})"},
      {"b1", R"({"newBrotherhoodData":{"lv":2,"Barrack":3,"stamp":"s"},
                 "brotherhoodUpdate":{"request":"success","brotherhood":{"lv":3,"stamp":"t"}}})",
       R"({"lv":3,"stamp":"t","Barrack":3})"},
      {"b1", R"({"brotherhoodUpdate":{"request":"failed","brotherhood":{"lv":3}}})",
       R"({"Barrack":1,"gone":1})"},
      {"b1", "{}", R"({"Barrack":1,"gone":1})"},
      {"", "{}", R"({"Barrack":1,"gone":1})"},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.more);
    RulesGame game(kPlayer);
    BSONObject update{{"ubid", one.ubid}};
    applyHeartbeat(game.i, answerWith(update.Print().c_str(), one.more));
    EXPECT_EQ(game.at("brotherhood").Print(), one.brotherhood);
    EXPECT_EQ(game.at("interact.ubid"), one.ubid);
  }
}

TEST(HeartbeatAnswer, AnAttackTakesWhatIsThere) {
  const struct {
    // The text filed lists gold, material and civilisation resources in this order, as the report
    // has to state them after it was handled.
    const char *report, *filed;
    Value money, navy, broArmy;
  } cases[] = {
      {R"("mode":"normal","oppLootMoney":800,"oppLootMaterial":5,"defenderUnitsLost":{"navy":3},"defenderBroUnitsLost":[2])",
       "500 0 0", 0, 17, 3},
      {R"("mode":"target","oppLootMoney":-800,"defenderUnitsLost":{"navy":30},"defenderBroUnitsLost":{"broArmy":9})",
       "0 0 0", 500, 0, 0},
      {R"("mode":"target","oppLootMoney":10,"oppLootCivRes":4)", "10 0 4", 490, 20, 5},
      {R"("mode":"broWar","oppLootMoney":800,"defenderUnitsLost":{"navy":3},"defenderBroUnitsLost":[2])",
       "0 0 0", 500, 17, 5},
      {R"("mode":"arena","oppLootMoney":800,"defenderUnitsLost":{"navy":3})", "800 0 0", 500, 20, 5},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.report);
    RulesGame game(kPlayer);
    // The first battle has no urid and must not be filed. The second is sent twice under r1, and
    // still there may be one report and one deduction.
    BSONObject update(R"({"newBattles":[{"handled":false}, {"urid":"r1","handled":false,)" +
                      std::string(one.report) + "}]}");
    for (int again = 0; again < 2; ++again) applyHeartbeat(game.i, answerWith(update.Print().c_str()));
    EXPECT_EQ(game.at("playerInfo.money.curPoints"), one.money);
    EXPECT_EQ(game.at("units.navy.own"), one.navy);
    EXPECT_EQ(game.at("units.broArmy.own"), one.broArmy);
    ASSERT_EQ(game.at("battles.defenseReports").Count(), 1);
    FieldView filed = game.at("battles.defenseReports")[0];
    EXPECT_TRUE(filed["handled"].b());
    std::string loot;
    for (const char* what : {"oppLootMoney", "oppLootMaterial", "oppLootCivRes"})
      loot += std::to_string(filed[what].GetNumber()) + ' ';
    EXPECT_EQ(loot, std::string(one.filed) + ' ');
    EXPECT_EQ(filed["defenderUnitsLost"]["navy"] > 0, one.navy < 20) << "it tells what was lost";
    EXPECT_EQ(filed["defenderBroUnitsLost"].Count() > 0, one.broArmy < 5);
  }
}

// The server tells prices that it knows of. The device takes those that it does not know.
TEST(HeartbeatAnswer, APriceIsPaidOnceOnEachDevice) {
  RulesGame game(kPlayer);
  // This key is known in memory but is not in the stored syncKeys, and the two states are treated
  // differently below.
  game.i.ramSynckeys["unsaved"] = RulesGame::now;
  const char* update = R"({"newMsg":true,"messages":[
    {"umid":"1","hide":true,"syncKey":"unsaved","reduceData":{"usedGem":1},"rewards":{"gem":1000}},
    {"umid":"2","hide":true,"syncKey":"stored","reduceData":{"usedGem":2},"rewards":{"gem":5000}},
    {"umid":"3","hide":true,"syncKey":"unheard","reduceData":{"usedGem":3,"item":{"item1":4},"noSuch":{"a":1}}},
    {"hide":true,"rewards":{"gem":90000}}]})";
  for (int again = 0; again < 2; ++again) applyHeartbeat(game.i, answerWith(update));
  // Message 2 has a stored key, so its price of 2 is not taken again but its 5000 come in. Message
  // 3 has an unknown key and costs 3. Message 1, whose key is only in memory, brings neither price
  // nor reward, and the one without umid is ignored. The second round adds nothing.
  EXPECT_EQ(game.at("playerInfo.gem"), 100 + 5000 - 3);
  EXPECT_TRUE(game.i.ramSynckeys.HasField("unheard"));
}

TEST(Upload, OnlyThePresidentTellsOfHisBrotherhood) {
  RulesGame game(kPlayer);
  Sync& sync = game.i.sync;
  // Without a ubid there is nothing to send. With one, a player who isn't known as president only
  // asks for the record.
  EXPECT_EQ(brotherhoodUpload(game.i, sync.take()).Print(), "{}");
  game.i.d.db["interact"]["ubid"] = "b1";
  EXPECT_EQ(brotherhoodUpload(game.i, sync.take())["mode"], "get");

  game.i.d.db["brotherhood"] =
      BSONObject(R"({"members":{"me":{"president":1}},"units":{"navy":3},"buff":{"a":1}})");
  sync.setBrotherhoodUnits();
  // The arguments are the scroll's number, its level and the count, which gives lv3Count 2 under
  // scroll5. Only marked parts are uploaded, so the buff stays out although the record has one.
  sync.setBrotherhoodScroll(5, 3, 2);
  BSONObject upload = brotherhoodUpload(game.i, sync.take());
  EXPECT_EQ(upload["mode"], "upload");
  EXPECT_EQ(upload["units"], game.at("brotherhood.units"));
  EXPECT_EQ(upload["scrolls"].Print(), R"({"scroll5":{"lv3Count":2}})");
  EXPECT_TRUE(upload["withUnits"].b() && upload["withScroll"].b());
  EXPECT_FALSE(upload["withBuff"].b(true) || upload["withItem"].b(true) || upload.HasField("buff"));
}

}  // namespace
