/*
 * Checks how long letters stay, what claiming and deleting them does, and who counts as a member
 * of a brotherhood. Letters are put in directly or through fileMessage, and trimMessages then
 * drops those whose time is over. What was claimed or deleted is remembered outside the list of
 * letters, so a device that gets the old list again drops them too.
 */
#include "core/Messages.h"

#include "core/Membership.h"
#include "core/Sync.h"
#include "tests/core/RulesGame.h"

namespace {

// Each limit is tried on both sides: plain news stays for 48 hours, a claimed letter for 60
// minutes and an unclaimed city reward for 12 hours, and a minute more removes it. The other
// unclaimed reward is still there after 40 hours.
TEST(Messages, OldOnesGoAndNoMoreStayThanAllowed) {
  RulesGame game(R"({"interact": {"messages": []}, "gameSettings": {}})");
  Field messages = game.i.d.db["interact"]["messages"];
  auto come = [&](const char* umid, Value minutesAgo, const char* more) {
    BSONObject message{{"umid", umid}, {"timeStamp", RulesGame::now - minutesAgo * 60'000}};
    message.Merge(BSONObject(more));
    messages.Add(message);
  };
  come("old", 2 * 24 * 60 + 1, "{}");
  come("news", 2 * 24 * 60, "{}");
  come("claimed", 61, R"({"rewardClaimed":true})");
  come("just claimed", 60, R"({"rewardClaimed":true})");
  come("to be claimed", 40 * 60, R"({"rewardClaimed":false})");
  come("a city's", 12 * 60 + 1, R"({"rewardClaimed":false,"msgType":"BroCityRewards"})");
  come("a new city's", 12 * 60, R"({"rewardClaimed":false,"msgType":"BroCityRewards"})");
  auto left = [&] {
    // Trimming comes before listing, so the second call starts from what the first has left.
    trimMessages(game.i);
    std::string all;
    for (FieldView message : messages) all += message["umid"].text() + ", ";
    return all;
  };
  EXPECT_EQ(left(), "news, just claimed, to be claimed, a new city's, ");
  // With room for two, the letters that can still be claimed stay, although "just claimed" is
  // newer than both.
  game.i.d.db["gameSettings"]["messageTrim"] = 2;
  EXPECT_EQ(left(), "to be claimed, a new city's, ");
}

TEST(Messages, WhoWasAwayFindsWhatHeCanCollect) {
  RulesGame game(R"({"interact": {"messages": []}, "gameSettings": {}})");
  DataEngine& i = game.i;
  // Sent 72 hours ago, which is past the 48 hours for news. The letter with a reward counts its 48
  // hours from its arrival instead of its timeStamp.
  const BSONObject news{{"umid", "news"}, {"timeStamp", i.d.serverTime - 72 * kHour}};
  BSONObject pay = news;
  pay["umid"] = "pay";
  pay["rewards"] = BSONObject{{"money", 10}};
  for (const BSONObject& letter : {news, pay}) fileMessage(i, letter);
  trimMessages(i);
  EXPECT_FALSE(getMessageByUMID(i, "news"));
  EXPECT_EQ(messageUntil(getMessageByUMID(i, "pay")), i.d.serverTime + 48 * kHour);
  pay["arrived"] = i.d.serverTime + 10;  // the server doesn't know yet that he has it
  fileMessage(i, pay);
  EXPECT_EQ(messageUntil(getMessageByUMID(i, "pay")), i.d.serverTime + 10 + 48 * kHour);
  // 49 hours are more than the 48 hours and 10 milliseconds that the letter had left.
  i.d.serverTime += 49 * kHour;
  trimMessages(i);
  EXPECT_FALSE(getMessageByUMID(i, "pay"));
}

TEST(Messages, ALetterIsDoneWithOnAllDevices) {
  RulesGame game(R"({
    "playerInfo": {"gem": 10, "syncKeys": {}, "nation": "FR"},
    "councils": {"current": {"policies": {"nationMission": {"FRToken": "token7"}}}},
    "interact": {"messages": [
      {"umid": "gems", "timeStamp": 1800000000000, "rewardClaimed": false, "rewards": {"gem": 5}},
      {"umid": "news", "timeStamp": 1800000000000},
      {"umid": "token7", "timeStamp": 1800000000000, "rewardClaimed": false, "rewards": {"gem": 1},
       "msgType": "NationMission"}]}})");
  DataEngine& i = game.i;
  auto gems = [&] { return game.at("playerInfo.gem").GetNumber(); };
  auto left = [](const DataEngine& device) {
    std::string all;
    for (FieldView letter : FieldView(device.d.db)["interact"]["messages"])
      all += letter["umid"].text() + ' ';
    return all;
  };
  // A copy, so that the letters can be put back below as they were before any claim or deletion.
  BSONObject before = i.d.db["interact"];
  EXPECT_FALSE(claimMessage(i, "news")) << "it brings nothing";
  EXPECT_TRUE(claimMessage(i, "gems"));
  // A second claim must fail and pay nothing: 10 gems and the letter's 5 make 15.
  EXPECT_FALSE(claimMessage(i, "gems"));
  EXPECT_EQ(gems(), 15);
  deleteMessageByUMID(i, "news");
  deleteMessageByUMID(i, "nobody's");
  EXPECT_FALSE(game.at("playerInfo.activeNationToken"));
  // The umid equals FRToken, the token of the player's own nation, so deleting this letter makes
  // the token the active one.
  deleteMessageByUMID(i, "token7");
  EXPECT_EQ(game.at("playerInfo.activeNationToken"), "token7");
  trimMessages(i);
  EXPECT_EQ(left(i), "gems ") << "here it can be read on";

  // Another device gets the letters as they were sent, and the keys.
  i.d.db["interact"] = before;
  trimMessages(i);
  EXPECT_EQ(left(i), "");
  fileMessage(i, before["messages"][1]);
  EXPECT_EQ(left(i), "") << "the server sends it again";
  // After 47 hours a plain letter would still be within its 48, so its key must not be gone yet.
  i.d.serverTime += 47 * 3'600'000;
  i.sync.trimSyncKeys();
  EXPECT_TRUE(game.at("playerInfo.syncKeys").HasField("news")) << "the key outlives the letter";
}

// Without a name the questions are about the player himself. A president is not an officer too,
// and with an empty ubid the old member list no longer counts for anyone.
TEST(Membership, OnlyTheBrotherhoodOfNowCounts) {
  RulesGame game(R"({"playerInfo": {"uuid": "me"}, "interact": {"ubid": "b1"},
                     "brotherhood": {"members": {"me": {"president": 1}, "Ann": {"officer": 1}, "Bo": {"officer": 0}}}})");
  DataEngine& i = game.i;
  EXPECT_TRUE(isPlayerInBrotherhood(i) && isPresident(i) && isOfficer(i, "Ann"));
  EXPECT_FALSE(isOfficer(i) || isPresident(i, "Ann") || isOfficer(i, "Bo") || isOfficer(i, "nobody"));
  i.d.db["interact"]["ubid"] = "";
  EXPECT_FALSE(isPlayerInBrotherhood(i) || isPresident(i) || isOfficer(i, "Ann"));
}

}  // namespace
